/*
 * Supplies heroes for a room and plays it for a number of ticks, adding up the events found after
 * each tick by their kind.
 */
#include "tests/support/server/bot_room.hpp"

namespace Orvessa::Testing {

using namespace Keepwright::Server;

HeroIdentity RoomBot() {
    HeroIdentity who{.name = "Bạch Hạc"};
    who.skills.fill({.id = "SKILL", .stunTicks = 30, .slowTicks = 60});
    return who;
}

void JoinAbsent(Room& room, AccountId account) {
    constexpr int kPeer = 99;
    HeroIdentity player{.account = account, .level = 15};
    player.skills.fill({.id = "SKILL"});
    room.Join(player, kPeer);
    // The same peer joins and is lost at once, so the player has joined but no client steers the
    // hero.
    room.LinkLost(kPeer);
}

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

}  // namespace Orvessa::Testing
