// The order of work inside one frame.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

void ExecuteFrame(BattleState& battle);

}  // namespace Orvessa::Keepwright::Sim
