// A unit's damage and speed, with what spells and skills add. Rage and haste reach the whole field.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

float GetUnitDamage(const BattleState& battle, const Unit& unit);
/// Cells a second.
float GetUnitMoveSpeed(const BattleState& battle, const Unit& unit);

}  // namespace Orvessa::Keepwright::Sim
