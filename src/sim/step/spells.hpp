// What spells do. Rage and haste are in unit_powers.hpp; jump, recall, earthquake, skeleton and bat
// do nothing.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// One frame of a spell, with at most one pulse; true when it ends.
bool HandleSpell(BattleState& battle, Spell& spell, double dt);

/// 1 for a building that the spell covers, 0 for one that it misses. In between the share *rises*
/// as the overlap shrinks; stored battles rely on that.
double GetBuildingInSpellRangePercentage(const Spell& spell, const Building& building);

bool IsFrozen(const BattleState& battle, const Building& building);

/// False inside an invisibility spell.
bool IsUnitCanBeSeen(const BattleState& battle, const Unit& unit);

}  // namespace Orvessa::Keepwright::Sim
