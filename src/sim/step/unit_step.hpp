// The step of a living unit: walk, attack, and find something new to attack.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

void HandleUnit(BattleState& battle, int unit, double dt);

}  // namespace Orvessa::Keepwright::Sim
