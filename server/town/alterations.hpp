// Changes that need no builder. Each gives the words for the player.
#pragma once

#include <string>

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// How many walls a hall of this level allows.
int WallCap(int hallLevel);

/// Makes a wall a gate, as far as the hall allows, or a gate a wall.
std::string ToggleGate(Town& town, std::int64_t id);

/// Nothing is paid back.
std::string RemoveWall(Town& town, std::int64_t id, bool confirmed);

std::string TurnDoor(Town& town, std::int64_t id, int doorSide);

}  // namespace Orvessa::Keepwright::Server
