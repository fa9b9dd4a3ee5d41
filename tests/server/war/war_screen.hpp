// What the client of a war knows from its messages.
#pragma once

#include <map>
#include <set>

#include "net/wire/battlefield/tail.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "net/wire/rooms/war.hpp"

namespace Orvessa::Keepwright::Server {

struct WarScreen {
    /// Reads a `ROOM_SNAP` from behind its id, and throws for one that no client could read.
    void Read(Packet packet);

    RoomOwnState own;
    std::vector<RoomEntity> entities;
    BfTail field;
    std::vector<BfEvent> events;  ///< all so far
    WarOverviewTail squads;
    WarOwnersTail owners;
    WarCartsTail carts;
    std::optional<WarArmyTail> army;
    // By plot.
    std::map<int, WarPlotTail> villages;
    std::map<int, std::set<int>> fallenWalls;
    std::map<int, std::vector<std::uint8_t>> health;
};

}  // namespace Orvessa::Keepwright::Server
