// Who lives in a town, who works where, and where they stand.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// Gives a villager the nearest standing building of the trade, and one to carry goods to. Either
/// may be missing.
void AssignJob(const TownMap& town, Civ& civ);

/// Where the villager stands to work; somewhere on the plaza without a workplace.
Vec2 WorkSpot(Crowd& crowd, const Civ& civ);
/// A free spot around the middle of the town.
Vec2 Plaza(Crowd& crowd, const Civ& civ);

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

/// Guards patrol between the gate and the hall, and hold the gate in danger. Archers keep to their
/// towers.
void Guard(Crowd& crowd, Civ& civ);

/// Pairs spar before the army camp, and leave for it in danger.
void Spar(Crowd& crowd, Civ& civ);

}  // namespace Orvessa::Keepwright
