// Who sits where.
#include <algorithm>

#include "server/rooms/room.hpp"

namespace Orvessa::Keepwright::Server {

// Bots have the account 0. Without the check for it, a search for 0 would find the first bot's
// seat as if it were a player's.
Seat* Room::SeatOf(AccountId account) {
    const auto found = std::ranges::find(seats_, account, &Seat::account);
    return account != 0 && found != seats_.end() ? &*found : nullptr;
}

// With fixed teams the list alone decides. Otherwise a seat already held is enough, even after the
// match is over; newcomers need a running match and a team short of people. Bots do not count, as
// `Join` replaces them: with a team size of 3, people at 3 to 2 leave a place, and 3 to 3 leaves
// none.
bool Room::HasPlaceFor(AccountId account) {
    if (teams_) {
        return teams_->contains(account);
    }
    const int people = CountIn(SmallerTeam(/*onlyPeople=*/true), /*onlyPeople=*/true);
    return SeatOf(account) != nullptr || (people < mode_->SeatRules().teamSize && !mode_->IsOver());
}

// Handles a repeated request, a return to a kept seat, and a newcomer. `HasPlaceFor` must have
// agreed before a newcomer is seated.
Seat& Room::Join(const HeroIdentity& player, int peer) {
    Seat* seat = SeatOf(player.account);
    if (seat != nullptr && seat->peer == peer) {
        return *seat;  // it asks again because the answer is late
    }
    if (seat != nullptr) {
        seat->resumed = true;
        seat->inputs.Restart();
    } else {
        const int team = TeamFor(player.account);
        const auto isBotOfTeam = [&](const Seat& other) {
            return other.account == 0 && TeamOf(other) == team;
        };
        if (CountIn(team, /*onlyPeople=*/false) >= mode_->SeatRules().teamSize) {
            // The team is full when bots are counted, but has fewer people than places, so one of
            // its seats must be a bot's. That is why the search result is used unchecked.
            RemoveSeat(*std::ranges::find_if(seats_, isBotOfTeam));
        }
        seat = &AddSeat(player, team);
    }
    seat->peer = peer;
    seat->absentTicks = 0;
    // A returning client needs all names again, though the heroes have not changed.
    seat->namesAreDue = true;
    return *seat;
}

void Room::Leave(AccountId account) {
    if (const Seat* seat = SeatOf(account)) {
        RemoveSeat(*seat);
    }
}

// The account must have a seat here, as its pointer is used unchecked; the callers look for it
// first. A mode that keeps seats loses just the connection, and the hero stays in the field.
void Room::StepOut(AccountId account) {
    if (mode_->KeepsSeat(/*hasLeft=*/true)) {
        SeatOf(account)->peer = 0;
    } else {
        Leave(account);
    }
}

void Room::LinkLost(int peer) {
    for (Seat& seat : seats_) {
        if (seat.peer == peer) {
            seat.peer = 0;
        }
    }
}

// A seat whose player lost the link still has its account and keeps the room alive. A room with
// bots alone, or with no seats, is abandoned.
bool Room::IsAbandoned() const {
    return std::ranges::none_of(seats_, [](const Seat& seat) { return seat.account != 0; });
}

Seat& Room::AddSeat(const HeroIdentity& who, int team) {
    const RoomHero& hero = field_.Add(who, team);
    // Runs before the new seat exists and so marks the others. `Join` marks the seat of a new
    // player itself.
    MakeNamesDue();
    waitedTicks_ = 0;
    return seats_.emplace_back(Seat{.ent = hero.ent, .account = who.account});
}

void Room::RemoveSeat(const Seat& seat) {
    // The hero goes first, since `seat` refers into the list and is gone after the next statement.
    // The seat is matched by address because bots share one account number.
    field_.Remove(seat.ent);
    seats_.remove_if([&](const Seat& other) { return &other == &seat; });
    MakeNamesDue();
}

/// Clients forget a hero only when they are told the names of all.
void Room::MakeNamesDue() {
    for (Seat& seat : seats_) {
        seat.namesAreDue = true;
    }
}

int Room::CountIn(int team, bool onlyPeople) const {
    return static_cast<int>(std::ranges::count_if(seats_, [&](const Seat& seat) {
        return TeamOf(seat) == team && (!onlyPeople || seat.account != 0);
    }));
}

// `at` throws for an account that is not on the fixed list.
int Room::TeamFor(AccountId account) const {
    return teams_ ? teams_->at(account) : SmallerTeam(/*onlyPeople=*/true);
}

// Equal teams give 0, so the first player of an empty room joins team 0.
int Room::SmallerTeam(bool onlyPeople) const {
    return CountIn(1, onlyPeople) < CountIn(0, onlyPeople) ? 1 : 0;
}

}  // namespace Orvessa::Keepwright::Server
