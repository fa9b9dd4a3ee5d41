#include "server/rooms/mode.hpp"

#include "net/wire/rooms/requests.hpp"

namespace Orvessa::Keepwright::Server {

RoomKey RoomKey::Parse(const RoomJoin& join) {
    const std::size_t at = join.key.rfind('@');
    return {.instance = join.key.substr(0, at),
            .mode = at == std::string::npos ? "" : join.key.substr(at + 1),
            .inWorld = join.mode == "world"};
}

}  // namespace Orvessa::Keepwright::Server
