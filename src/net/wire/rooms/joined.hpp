// `ROOM_JOINED`: the player's place in a room, and the arena when it is not the open one.
#pragma once

#include <optional>

#include "net/wire/message.hpp"
#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright {

struct RoomJoined {
    static constexpr std::int32_t OVER = -1;  ///< in `room`: he will never be let in

    std::int32_t room = 0;  ///< below 1 when the player was not let in
    std::uint8_t ent = 0;
    std::uint8_t team = 0;
    std::int32_t unused = 0;
    std::int32_t lastSeq = 0;  ///< the last input that the server has seen
    bool resumed = false;      ///< the player had this place before

    static auto Fields(auto& joined) {
        return std::tie(joined.room, joined.ent, joined.team, joined.unused, joined.lastSeq,
                        joined.resumed);
    }
};

/// In cells of the home grid.
struct RoomObstacle {
    std::int32_t x = 0;
    std::int32_t y = 0;
    std::int32_t columns = 0;
    std::int32_t rows = 0;

    static auto Fields(auto& obstacle) {
        return std::tie(obstacle.x, obstacle.y, obstacle.columns, obstacle.rows);
    }
};

struct RoomArena {
    std::int64_t account = 0;  ///< whose town it is; 0 when the obstacles tell all
    ZarnMpGrid grid;           ///< without gates, which a mode's own section brings
    std::optional<std::vector<RoomObstacle>> obstacles;
};

/// `packet` must be past its `RoomJoined`.
std::optional<RoomArena> ReadRoomArena(Packet& packet);
void WriteRoomArena(Packet& packet, const RoomArena& arena);

}  // namespace Orvessa::Keepwright
