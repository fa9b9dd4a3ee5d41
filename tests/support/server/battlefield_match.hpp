// A battlefield without a server around it.
#pragma once

#include "server/battlefield/battlefield.hpp"
#include "server/rooms/room.hpp"

namespace Orvessa::Testing {

/// The shipped rules and ground, to be changed before the room opens.
struct BattlefieldTables {
    BattlefieldTables();
    /// The fight begins at once. There are only the heroes who join; no soldier sets out, and
    /// nothing shoots.
    static BattlefieldTables Quiet();

    Keepwright::Server::BattlefieldRules rules;
    Keepwright::Server::BattlefieldPlan plan;
};

/// A room whose seats are all played by bots, until somebody joins.
class BattlefieldMatch {
public:
    explicit BattlefieldMatch(std::uint64_t seed, BattlefieldTables tables = {});

    /// One tick.
    void Advance() { room->Advance(); }

    BattlefieldTables tables;
    Keepwright::Server::BattlefieldGround ground;
    Keepwright::Server::Battlefield* mode = nullptr;
    std::unique_ptr<Keepwright::Server::Room> room;
    /// Called at the end of each tick.
    std::function<void(Keepwright::Server::Field&)> happens = [](Keepwright::Server::Field&) {};
};

}  // namespace Orvessa::Testing
