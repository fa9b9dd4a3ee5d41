/*
 * Brings players into rooms in two ways and plays for them. JoinRoom and NextOfParty talk to a
 * server through a client, while JoinAbsent and PlayOn work on a Room directly. AttackNearest only
 * computes an input, which the caller has to pass on.
 */
#include "tests/support/server/room_guest.hpp"

#include "net/wire/battlefield/tail.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Testing {
using namespace Keepwright::Server;
using namespace Keepwright;

RoomJoined JoinRoom(TestClient& client, std::string_view key, std::string_view place) {
    client.Send(RequestsID::ROOM_JOIN, place, "", key, "|||", "", 0);
    Packet answer = client.Receive(RequestsID::ROOM_JOINED);
    return ReadLayout<RoomJoined>(answer);
}

// Party messages of other operations that come first are taken out and lost. The loop ends by an
// exception when no more come.
Packet NextOfParty(TestClient& client, PartyAnswer::Operation operation) {
    while (true) {
        Packet packet = client.Receive(RequestsID::PARTY);
        if (packet.ReadInt() == operation) {
            return packet;
        }
    }
}

HeroIdentity RoomBot() {
    HeroIdentity who{.name = "Bạch Hạc"};
    who.skills.fill({.id = "SKILL", .cast = {.slowSec = 2, .stunSec = 1}});
    return who;
}

void JoinAbsent(Room& room, AccountId account) {
    constexpr int kPeer = 99;
    HeroIdentity player{.account = account, .level = 15};
    player.skills.fill({.id = "SKILL"});
    room.Join(player, kPeer);
    room.LinkLost(kPeer);
}

// A kind that does not occur has no entry in the map.
std::map<int, int> PlayOn(Room& room, int ticks) {
    std::map<int, int> events;
    for (int i = 0; i < ticks; ++i) {
        room.Advance();
        for (const Keepwright::RoomEvent& event : room.TheField().events) {
            ++events[event.kind];
        }
    }
    return events;
}

ZarnMpCore::Input AttackNearest(const TowerTail& floor, MpPoint hero, const ZarnMpGrid* grid) {
    constexpr float kNear = 1.5f;
    // Farther than any real monster. With none alive it stays, and he runs along x without
    // striking.
    MpPoint way{1e6f, 0.0f};
    for (const TowerMonster& monster : floor.monsters) {
        const MpPoint apart = MpPoint{FromBfUnits(monster.x), FromBfUnits(monster.z)} - hero;
        if (monster.health > 0 && apart.SquaredLength() < way.SquaredLength()) {
            way = apart;
        }
    }
    // Decided before the detour, since `way` may then lead to a near step of the path rather than
    // to the monster.
    const std::uint8_t buttons = way.Length() < kNear ? ZarnMpCore::Button::kAttack : 0;
    if (grid != nullptr && !grid->Clear(hero, hero + way, 0)) {
        way = grid->PathStep(hero, hero + way, 0).value_or(hero + way) - hero;
    }
    return ZarnMpCore::PushStick(Direction(way), buttons);
}

}  // namespace Orvessa::Testing
