// Turns the player's orders to the hero into movement, ahead of the ordinary unit step.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// True when the hero's step is done; false lets the ordinary step walk its path and attack.
bool ZarnHeroControl(BattleState& battle, int hero, double dt);

}  // namespace Orvessa::Keepwright::Sim
