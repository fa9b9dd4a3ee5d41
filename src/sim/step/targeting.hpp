// How a unit without a target picks a building.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Assigns the nearest building of the unit's preferred group, or else of any, and the way there.
void FindTargets(BattleState& battle, int unit);

}  // namespace Orvessa::Keepwright::Sim
