// Who lives in a town.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

struct CrowdSize {
    int villagers = 10;
    // Only the player's own town has soldiers.
    int guards = 2;
    int archers = 2;
    bool sparrers = true;
    std::string womanBody = "FEMALE";
};

/// Everyone at their door or post. Nobody without a house or a hall to live in.
Crowd Populate(TownMap town, const CrowdSize& size, float now);

}  // namespace Orvessa::Keepwright
