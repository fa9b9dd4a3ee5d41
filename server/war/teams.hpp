// Who fights on which side of the wars that people have registered for.
#pragma once

#include <vector>

#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

struct Registered {
    AccountId account = 0;
    std::int64_t clan = 0;  ///< 0 without one
    int strength = 0;
};

/// As few wars as hold them all. Clan mates stay together as far as a side has room, and the sides
/// come out about as strong.
std::vector<RoomTeams> DrawSides(const std::vector<Registered>& players, int teamSize);

}  // namespace Orvessa::Keepwright::Server
