// How villagers get through a raid.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// One step of someone who has heard the alarm: takes fright, runs, hides, and comes out again.
void StepShelter(Crowd& crowd, Civ& civ);

/// Sends a villager to a shelter away from the enemy; without one, to the far side of the town.
void PickShelter(const Crowd& crowd, Civ& civ);

}  // namespace Orvessa::Keepwright
