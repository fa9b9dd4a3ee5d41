// The hero layer's share of a frame, before anything moves.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Timers, statuses, the queued commands, the casts that are due, and then automatic casting.
void ZarnBeginFrame(BattleState& battle);

}  // namespace Orvessa::Keepwright::Sim
