// The step of an ordinary defence: choosing a unit and firing at it.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

void HandleBuilding(BattleState& battle, int building, double dt);

}  // namespace Orvessa::Keepwright::Sim
