// What a town does by itself: builders finish and mines produce.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Brings the town from its own time to `now`. One long step gives what many short ones do.
void PassTime(Town& town, DateTime now);

/// Ends the work on a building: it gains its level, or is gone if it is an obstacle.
void FinishWork(Town& town, TownBuilding& building);

}  // namespace Orvessa::Keepwright::Server
