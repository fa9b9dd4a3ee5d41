// How a scripted client comes into a real-time room.
#pragma once

#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Testing {

/// Asks for a seat in the room of that key. Without one, the answer names no room.
Keepwright::RoomJoined JoinRoom(TestClient& client, std::string_view key,
                                std::string_view place = "world");

/// The next message of that kind about parties and queues, past its operation.
Keepwright::Packet NextOfParty(TestClient& client, Keepwright::PartyAnswer::Operation operation);

}  // namespace Orvessa::Testing
