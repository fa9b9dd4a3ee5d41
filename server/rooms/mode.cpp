/*
 * Splits a join's key at its last '@'; a key without one is the instance as a whole.
 */
#include "server/rooms/mode.hpp"

#include "net/wire/rooms/requests.hpp"

namespace Orvessa::Keepwright::Server {

RoomKey RoomKey::Parse(const RoomJoin& join) {
    return {.instance = join.key.substr(0, join.key.rfind('@')),
            .mode = std::string(GameMode::KeyIn(join.key)),
            .inWorld = join.mode == "world"};
}

}  // namespace Orvessa::Keepwright::Server
