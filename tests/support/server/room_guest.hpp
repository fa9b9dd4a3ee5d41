// How tests come into real-time rooms: as a scripted client, or as bots that play without one.
#pragma once

#include <map>

#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/rooms/tower.hpp"
#include "server/rooms/room.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Testing {

/// Asks for a seat in the room of that key. Without one, the answer names no room.
Keepwright::RoomJoined JoinRoom(TestClient& client, std::string_view key,
                                std::string_view place = "world");

/// The next message of that kind about parties and queues, past its operation.
Keepwright::Packet NextOfParty(TestClient& client, Keepwright::PartyAnswer::Operation operation);

inline constexpr int kTicksAMinute = 60 * 1000 / Keepwright::ZarnMpCore::TICK_MS;

/// With skills that stun and slow.
Keepwright::Server::HeroIdentity RoomBot();

/// Seats a seasoned player whom a bot stands in for, as after a lost link.
void JoinAbsent(Keepwright::Server::Room& room, Keepwright::Server::AccountId account = 1);

/// What happens in so many ticks, by kind.
std::map<int, int> PlayOn(Keepwright::Server::Room& room, int ticks);

/// Runs to the nearest living monster of a floor and strikes it, as the button for it does. Without
/// a grid he knows no way round obstacles.
Keepwright::ZarnMpCore::Input AttackNearest(const Keepwright::TowerTail& floor,
                                            Keepwright::MpPoint hero,
                                            const Keepwright::ZarnMpGrid* grid = nullptr);

}  // namespace Orvessa::Testing
