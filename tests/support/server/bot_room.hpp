// Rooms played out without a client, by bots.
#pragma once

#include <map>

#include "server/rooms/room.hpp"

namespace Orvessa::Testing {

inline constexpr int kTicksAMinute = 60 * 1000 / Keepwright::ZarnMpCore::TICK_MS;

/// With skills that stun and slow.
Keepwright::Server::HeroIdentity RoomBot();

/// Seats a seasoned player whom a bot stands in for, as after a lost link.
void JoinAbsent(Keepwright::Server::Room& room, Keepwright::Server::AccountId account = 1);

/// What happens in so many ticks, by kind.
std::map<int, int> PlayOn(Keepwright::Server::Room& room, int ticks);

}  // namespace Orvessa::Testing
