/*
 * Keeps the list of running rooms, seats players in them and drives them tick by tick. A join goes
 * through `Find`, which picks a room or prepares a new one, and then `Admit`, which lists the
 * room, seats the player and answers him. `Advance` later plays the listed rooms and drops those
 * that are abandoned or throw. A room from `Find` that is not admitted is neither advanced nor
 * counted in the budget.
 */
#include "server/rooms/rooms.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/lookup.hpp"
#include "server/rooms/field.hpp"
#include "server/rooms/identity.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The deeds of a tick are carried out before its snapshots go out, so an exception in a deed keeps
// that tick's snapshots from being sent. Without deeds no transaction is opened.
void Play(Realm& realm, Room& room, const Ticker::Tick& tick) {
    room.Advance();
    if (const auto deeds = room.TakeDeeds(); !deeds.empty()) {
        realm.Transact([&] {
            for (const auto& deed : deeds) {
                deed(realm);
            }
        });
    }
    for (Room::Letter& letter : room.Snapshots(tick)) {
        realm.peers.Send(letter.peer, std::move(letter.message));
    }
}

/// The players' clients connect again by themselves, and join anew.
void CutOff(Realm& realm, const Room& room) {
    for (const Seat& seat : room.Seats()) {
        if (seat.IsPlayed()) {
            realm.peers.Dismiss(seat.peer);
        }
    }
}

}  // namespace

std::optional<Rooms::Place> Rooms::PlaceOf(AccountId account) {
    std::optional<Place> kept;
    for (const auto& room : rooms_) {
        if (Seat* seat = room->SeatOf(account)) {
            kept = Place{.room = room.get(), .seat = seat};
            // A played seat ends the search. Of several waiting seats, the one in the latest
            // listed room is returned.
            if (seat->IsPlayed()) {
                break;
            }
        }
    }
    return kept;
}

// The new weight is added to that of all listed rooms. With a limit of 3 and rooms weighing 2.5,
// another of 0.5 fits and one of 1 does not. A weight of 0 passes even when the budget is used up.
bool Rooms::HasRoomFor(Realm& realm, double weight) const {
    double sum = weight;
    for (const auto& room : rooms_) {
        sum += room->Weight();
    }
    return weight == 0.0 || sum <= RoomRulesOf(realm).mostUnofficialWars;
}

std::shared_ptr<Room> Rooms::Find(Realm& realm, const RoomKey& key, AccountId account) {
    const auto hasSeat = [&](const auto& room) {
        return room->Key() == key && room->SeatOf(account) != nullptr;
    };
    const auto hasPlace = [&](const auto& room) {
        return room->Key() == key && room->HasPlaceFor(account);
    };
    // All rooms are searched for the player's own seat before any is searched for a free place. In
    // a single pass, an earlier room with a gap would win over the one where his seat waits.
    auto running = std::ranges::find_if(rooms_, hasSeat);
    running = running != rooms_.end() ? running : std::ranges::find_if(rooms_, hasPlace);
    if (running != rooms_.end()) {
        return *running;
    }
    const auto& modes = realm.State<RoomModes>().byName;
    const auto mode = modes.find(key.mode);
    if (mode == modes.end()) {
        return nullptr;
    }
    NewRoom opened = mode->second(realm, key);
    // The maker of the mode may refuse the key by leaving `mode` empty.
    if (!opened.mode || !HasRoomFor(realm, opened.weight)) {
        return nullptr;
    }
    // The number also serves as the seed, so rooms opened one after another get different ones. It
    // is used up even if the room is turned down below.
    const int number = ++lastNumber_;
    const RoomRules& rules = RoomRulesOf(realm);
    auto room = std::make_shared<Room>(std::move(opened),
                                       RoomSettings{.number = number,
                                                    .key = key,
                                                    .seed = static_cast<std::uint64_t>(number),
                                                    .graceTicks = ToTicks(rules.linkGraceSeconds),
                                                    .mostAwayTicks = ToTicks(rules.mostAwaySeconds),
                                                    .bots = BotIdentities(realm)});
    // Even a new room can refuse: one with fixed teams has no place for an account that is not on
    // its list.
    return room->HasPlaceFor(account) ? room : nullptr;
}

void Rooms::Admit(Realm& realm, const std::shared_ptr<Room>& room, const HeroIdentity& player,
                  int peer) {
    for (const auto& other : rooms_) {
        if (other == room || other->SeatOf(player.account) == nullptr) {
            continue;
        }
        // Between two unofficial wars the old seat is given up at once, without asking the mode
        // whether it keeps seats.
        if (room->IsUnofficialWar() && other->IsUnofficialWar()) {
            other->Leave(player.account);
        } else {
            other->StepOut(player.account, /*elsewhere=*/true);
        }
    }
    // A new room has no seats yet, and `Advance` would drop it as abandoned, so the join has to
    // follow before the next tick.
    if (!Includes(rooms_, room)) {
        rooms_.push_back(room);
    }
    realm.peers.Send(peer, room->Joined(room->Join(player, peer)));
}

void Rooms::Leave(AccountId account) {
    if (const auto place = PlaceOf(account)) {
        place->room->StepOut(account);
    }
}

void Rooms::LinkLost(int peer) {
    for (const auto& room : rooms_) {
        room->LinkLost(peer);
    }
}

void Rooms::Advance(Realm& realm, const Ticker::Tick& tick) {
    std::erase_if(rooms_, [&](const std::shared_ptr<Room>& room) {
        if (room->IsAbandoned()) {
            return true;
        }
        // The exception is caught inside the predicate, so the remaining rooms still get their
        // tick. The players are cut off before the room goes, because its seats hold their peers.
        try {
            Play(realm, *room, tick);
            return false;
        } catch (const std::exception& error) {
            Log::Error("room {} closed: {}", room->Key().instance, error.what());
            CutOff(realm, *room);
            return true;
        }
    });
}

// A seat that merely waits for the player does not make him busy.
bool IsBusy(Realm& realm, AccountId player) {
    const auto place = realm.State<Rooms>().PlaceOf(player);
    return (place && place->seat->IsPlayed()) || realm.isFighting(player);
}

}  // namespace Orvessa::Keepwright::Server
