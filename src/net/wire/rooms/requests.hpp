// What the client of a room sends, and the server's short answers.
#pragma once

#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// `ROOM_JOIN`. The server believes the key and the mode; the rest it knows better.
struct RoomJoin {
    std::string mode;  ///< "world" inside the town's 3D scene, else "lab"
    std::string sect;
    std::string key;
    std::string skills;  ///< the ids of the four slots, with "|" between them
    std::string name;
    std::int32_t isIosWeb = 0;

    static auto Fields(auto& join) {
        return std::tie(join.mode, join.sect, join.key, join.skills, join.name, join.isIosWeb);
    }
};

/// `ROOM_INPUT`: one tick of the controls. See `ZarnMpCore::Input`.
struct RoomInput {
    std::int32_t seq = 0;
    std::int8_t dx = 0;
    std::int8_t dz = 0;
    std::uint8_t btn = 0;

    static auto Fields(auto& input) { return std::tie(input.seq, input.dx, input.dz, input.btn); }
};

/// `ROOM_PING`, from the client.
struct RoomPing {
    std::int32_t clientMs = 0;
    std::int32_t roundTripMs = 0;  ///< the last one; 0 before the first answer

    static auto Fields(auto& ping) { return std::tie(ping.clientMs, ping.roundTripMs); }
};

/// `ROOM_PING`, from the server.
struct RoomPong {
    std::int32_t clientMs = 0;  ///< of the ping
    std::int32_t serverMs = 0;

    static auto Fields(auto& pong) { return std::tie(pong.clientMs, pong.serverMs); }
};

/// `TCHAT`, from the client.
struct RoomChat {
    std::int32_t kind = 0;     ///< an `MpCodes::Chat`
    std::int32_t phrase = -1;  ///< -1 for free text
    std::string text;

    static auto Fields(auto& chat) { return std::tie(chat.kind, chat.phrase, chat.text); }
};

/// `TCHAT`, from the server.
struct RoomHeard {
    std::int32_t sender = 0;  ///< an entity
    RoomChat chat;

    static auto Fields(auto& heard) {
        return std::tuple_cat(std::tie(heard.sender), RoomChat::Fields(heard.chat));
    }
};

}  // namespace Orvessa::Keepwright
