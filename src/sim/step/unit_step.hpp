// The step of a living unit: walk, attack, and find something new to attack.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// The unit's damage with what spells and skills add. Rage reaches the whole field.
float GetUnitDamage(const BattleState& battle, const Unit& unit);
/// The unit's speed with what spells and skills add, in cells a second. Rage and haste reach the
/// whole field.
float GetUnitMoveSpeed(const BattleState& battle, const Unit& unit);

void HandleUnit(BattleState& battle, int unit, double dt);

}  // namespace Orvessa::Keepwright::Sim
