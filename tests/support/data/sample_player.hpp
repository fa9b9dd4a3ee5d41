// A player record of realistic size and variety.
#pragma once

#include "data/player.hpp"

namespace Orvessa::Keepwright::Data {

/// Two thirds of the buildings are walls. They do not make a playable town.
Player SamplePlayer(int buildingCount);

}  // namespace Orvessa::Keepwright::Data
