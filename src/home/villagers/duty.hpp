// What soldiers do in the town.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// Guards patrol between the gate and the hall, and hold the gate in danger. Archers keep to their
/// towers.
void Guard(Crowd& crowd, Civ& civ);

/// Pairs spar before the army camp, and leave for it in danger.
void Spar(Crowd& crowd, Civ& civ);

}  // namespace Orvessa::Keepwright
