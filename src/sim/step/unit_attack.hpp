// One attack of a unit on its target building.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Runs the unit's attack timer for `dt`, and strikes or shoots at most once.
void AttackTarget(BattleState& battle, int unit, double dt);

}  // namespace Orvessa::Keepwright::Sim
