// The step of a hero building: it guards its home, chases within a leash, and fights.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

void ZarnHandleMaster(BattleState& battle, int building, double dt);

}  // namespace Orvessa::Keepwright::Sim
