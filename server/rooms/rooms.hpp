// All running rooms.
#pragma once

#include "server/rooms/room.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<Rooms>()`. An account plays in one room at most, and seats may wait for it
/// in others. Rooms that nobody registered for share a budget, or a few players who open and leave
/// them would hold up everybody. Wars are the dearest of them, so only one waits for an account.
class Rooms {
public:
    /// Where a player sits, until the next tick.
    struct Place {
        Room* room = nullptr;
        Seat* seat = nullptr;
    };

    const std::list<std::shared_ptr<Room>>& All() const { return rooms_; }
    /// Where the account plays, or else a seat that a bot holds for it.
    std::optional<Place> PlaceOf(AccountId account);

    /// Whether the budget allows another room of that weight.
    bool HasRoomFor(Realm& realm, double weight) const;

    /// A running room of that key with a place for the player, or a new one. Null when there can be
    /// none. It counts as running only once somebody is seated.
    std::shared_ptr<Room> Find(Realm& realm, const RoomKey& key, AccountId account);
    /// Takes the player out of all other rooms, and sends `ROOM_JOINED`.
    void Admit(Realm& realm, const std::shared_ptr<Room>& room, const HeroIdentity& player,
               int peer);
    void Leave(AccountId account);
    void LinkLost(int peer);

    /// One tick of every room, and its snapshots. A room that fails is closed, alone.
    void Advance(Realm& realm, const Ticker::Tick& tick);

private:
    std::list<std::shared_ptr<Room>> rooms_;
    int lastNumber_ = 0;
};

/// He plays in a room, or fights a raid.
bool IsBusy(Realm& realm, AccountId player);

}  // namespace Orvessa::Keepwright::Server
