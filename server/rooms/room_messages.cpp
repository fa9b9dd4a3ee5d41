// What the players of a room are told.
#include <algorithm>

#include <fmt/format.h>

#include "server/rooms/room.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Makes the entry by which one hero appears in a snapshot. `Fit` narrows the team, the act and its
// age to their byte fields. The flags share one byte: a downed bot has `FL_DOWN` and `FL_BOT` set,
// and `FL_CARRIES` left out.
RoomEntity EntityOf(const RoomHero& hero) {
    return {.ent = hero.ent,
            .team = Fit<std::uint8_t>(hero.Team()),
            .x = hero.mover.x,
            .z = hero.mover.z,
            .hp = static_cast<std::int16_t>(hero.health),
            .fl = static_cast<std::uint8_t>((hero.IsDown() ? MpCodes::FL_DOWN : 0) |
                                            (hero.mover.carry ? MpCodes::FL_CARRIES : 0) |
                                            (hero.isBot ? MpCodes::FL_BOT : 0)),
            .act = Fit<std::uint8_t>(hero.act),
            .age = Fit<std::uint8_t>(hero.actAge)};
}

// Reads four skills by index, so the identity must hold at least four. Their ids travel as one
// text, such as "3|7|1|12".
RoomName NamePlateOf(const RoomHero& hero) {
    const auto& skills = hero.who.skills;
    return {.ent = hero.ent,
            .account = hero.who.account,
            .sect = hero.who.model,
            .skills =
                fmt::format("{}|{}|{}|{}", skills[0].id, skills[1].id, skills[2].id, skills[3].id),
            .name = hero.who.name};
}

}  // namespace

Packet Room::Joined(const Seat& seat) const {
    Packet message =
        LayoutMessage(RequestsID::ROOM_JOINED, RoomJoined{.room = settings_.number,
                                                          .ent = seat.ent,
                                                          .team = Fit<std::uint8_t>(TeamOf(seat)),
                                                          .lastSeq = seat.inputs.LastSeen(),
                                                          .resumed = seat.resumed});
    // The mode's map follows the arena's bytes, and neither is written in a room without an arena.
    if (field_.arena) {
        WriteRoomArena(message, *field_.arena);
        mode_->WriteMap(field_, message);
    }
    return message;
}

// Builds the letters without sending them: `Play` does that afterwards. A seat that nobody plays
// gets none.
std::vector<Room::Letter> Room::Snapshots(const Ticker::Tick& tick) {
    std::vector<Letter> letters;
    for (Seat& seat : seats_) {
        if (seat.IsPlayed()) {
            letters.push_back({.peer = seat.peer, .message = SnapshotFor(seat, tick)});
        }
    }
    return letters;
}

// The seat is not const, because building its snapshot uses up `namesAreDue`. Two calls for one
// tick would therefore not give the same message.
Packet Room::SnapshotFor(Seat& seat, const Ticker::Tick& tick) const {
    // The hero is there as long as the seat is: `AddSeat` creates both, and `RemoveSeat` removes
    // both.
    const RoomHero& viewer = *field_.Find(seat.ent);
    RoomSnapshot snapshot{.own = {.tick = tick.number,
                                  .serverMs = tick.ms,
                                  .ack = seat.inputs.LastApplied(),
                                  .mover = viewer.mover,
                                  .dead = viewer.IsDown()},
                          .objective = mode_->Objective(),
                          .events = field_.events};
    std::ranges::transform(field_.heroes, std::back_inserter(snapshot.entities), EntityOf);
    // Reading and clearing the flag in one step sends the name plates once after each change. In
    // other snapshots `names` stays without a value, which is different from an empty list.
    if (std::exchange(seat.namesAreDue, false)) {
        std::ranges::transform(field_.heroes, std::back_inserter(snapshot.names.emplace()),
                               NamePlateOf);
    }
    Packet message(RequestsID::ROOM_SNAP);
    WriteSnapshot(message, snapshot);

    // What follows the snapshot begins with a byte that tells its kind. The mode's own tails come
    // last, so a change of this order changes the message for its reader.
    message.Write(static_cast<std::uint8_t>(MpCodes::TAIL_OWN_STATUS));
    WriteLayout(message, RoomOwnStatus{.slow = Fit<std::uint8_t>(viewer.mover.slw)});
    mode_->WriteTails(field_, viewer, message);
    return message;
}

}  // namespace Orvessa::Keepwright::Server
