// Lands a cast at its hit frame, on whatever its target mode reaches.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Does nothing when the hero has died since.
void ZarnResolve(BattleState& battle, const ZarnPending& cast);

}  // namespace Orvessa::Keepwright::Sim
