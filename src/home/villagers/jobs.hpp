// Who works where, and where they stand.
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

/// A guard's post by the gate, or an archer's by a watchtower. `atHall` asks for the guard's second
/// one, which nobody keeps in danger.
Vec2 GuardPost(const Crowd& crowd, const Civ& civ, bool atHall);

}  // namespace Orvessa::Keepwright
