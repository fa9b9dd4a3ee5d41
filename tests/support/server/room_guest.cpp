#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

RoomJoined JoinRoom(TestClient& client, std::string_view key, std::string_view place) {
    client.Send(RequestsID::ROOM_JOIN, place, "", key, "|||", "", 0);
    Packet answer = client.Receive(RequestsID::ROOM_JOINED);
    return ReadLayout<RoomJoined>(answer);
}

Packet NextOfParty(TestClient& client, PartyAnswer::Operation operation) {
    while (true) {
        Packet packet = client.Receive(RequestsID::PARTY);
        if (packet.ReadInt() == operation) {
            return packet;
        }
    }
}

}  // namespace Orvessa::Testing
