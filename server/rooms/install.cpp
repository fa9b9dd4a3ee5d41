/*
 * Turns packets and connection events into calls on the rooms and their seats. InstallRooms
 * registers it all at the start: the modes, the packet handlers, what happens when a connection
 * ends or signs out, and the tick that advances the rooms. Join finds a room by its key, lets the
 * mode prepare, and seats the player only after the commit. Input, commands and chat then pass
 * through PlaceOfSender, which ties a packet to the seat of its own connection; inputs and
 * commands only queue up there until the room's tick.
 */
#include <algorithm>

#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "server/frame/request.hpp"
#include "server/frame/wording.hpp"
#include "server/rooms/chest_match.hpp"
#include "server/rooms/client_logs.hpp"
#include "server/rooms/duel.hpp"
#include "server/rooms/identity.hpp"
#include "server/rooms/rooms.hpp"
#include "server/rooms/rules.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Letters from '!' to '~' pass, so a blank, a control character or any byte beyond ASCII fails the
// key. An empty key passes.
bool IsPlain(std::string_view key, int longest) {
    const auto isPlain = [](char letter) { return letter > ' ' && letter <= '~'; };
    return std::cmp_less_equal(key.size(), longest) && std::ranges::all_of(key, isPlain);
}

void Join(Request& request) {
    Realm& realm = request.realm;
    const auto join = ReadLayout<RoomJoin>(request.packet);
    const RoomKey key = RoomKey::Parse(join);
    std::shared_ptr<Room> room;
    if (IsPlain(join.key, RoomRulesOf(realm).longestKey)) {
        room = realm.State<Rooms>().Find(realm, key, request.account);
    }
    if (!room) {
        const bool isOver = GameModes::IsArranged(join.key);  // such a match never opens again
        request.Send(MakeMessage(RequestsID::ROOM_JOINED,
                                 RoomJoined{.room = isOver ? RoomJoined::OVER : 0}));
        return;
    }
    // Asked before anyone is seated: a player who comes back to his seat does not enter a second
    // time, so listeners hear nothing.
    if (room->SeatOf(request.account) == nullptr) {
        realm.State<MatchEvents>().entering.Raise(realm, request.account, key);
    }
    room->Expect(realm, request.account);
    const HeroStrength strength =
        room->TheField().usesOwnStrength ? HeroStrength::Own : HeroStrength::Equal;
    // The identity is read here, while the request is handled, and kept by value; the lambda runs
    // only after the commit. Its copy of `room` keeps the room alive until then.
    const auto admit = [&realm, room, player = IdentityOf(realm, request.account, strength),
                        peer = request.peer] {
        realm.State<Rooms>().Admit(realm, room, player, peer);
    };
    realm.db.AfterCommit(admit);
}

/// Nothing unless the sender sits in a room, and at this connection.
std::optional<Rooms::Place> PlaceOfSender(const Request& request) {
    auto place = request.realm.State<Rooms>().PlaceOf(request.account);
    // Room::Join gives a seat to the newest connection, so packets that still arrive from an older
    // one of the same account find no place here.
    return place && place->seat->peer == request.peer ? place : std::nullopt;
}

void Leave(Request& request) {
    Realm& realm = request.realm;
    const auto place = realm.State<Rooms>().PlaceOf(request.account);
    realm.State<Rooms>().Leave(request.account);
    // The seat is looked up again because leaving may have removed it, and the pointer in `place`
    // would then dangle. No seat now means the player is out for good, and no event is raised.
    const Seat* seat = place ? place->room->SeatOf(request.account) : nullptr;
    if (seat != nullptr && place->room->Mode().ForgivesLeaving()) {
        // A time is given only if the match waits for him briefly. Where the mode keeps the seat
        // of a player who has left, there is no limit to tell, hence nullopt.
        const std::optional<double> seconds =
            place->room->IsAwaited(*seat) ? std::optional(RoomRulesOf(realm).linkGraceSeconds)
                                          : std::nullopt;
        realm.State<MatchEvents>().left.Raise(realm, request.account, place->room->Key(), seconds);
    }
}

void TakeInput(Request& request) {
    const auto input = ReadLayout<RoomInput>(request.packet);
    if (const auto place = PlaceOfSender(request)) {
        place->seat->inputs.Take(input);
    }
}

void AnswerPing(Request& request) {
    const auto ping = ReadLayout<RoomPing>(request.packet);
    // The client's own time goes back unchanged, so it can work out the round trip without the
    // server remembering anything. No seat is needed.
    request.Send(MakeMessage(RequestsID::ROOM_PING, RoomPong{.clientMs = ping.clientMs,
                                                             .serverMs = static_cast<std::int32_t>(
                                                                 TickerMilliseconds())}));
}

void TakeCommand(Request& request) {
    RoomCommand command{.operation = request.packet.ReadInt()};
    // The value is optional on the wire: an order of a single number keeps `value` at 0.
    if (request.packet.UnreadLength() > 0) {
        command.value = request.packet.ReadInt();
    }
    if (const auto place = PlaceOfSender(request)) {
        place->seat->commands.Take(command);
    }
}

void PassOnChat(Request& request) {
    auto chat = ReadLayout<RoomChat>(request.packet);
    const auto place = PlaceOfSender(request);
    const std::int64_t now = TickerMilliseconds();
    // A message that comes too early is dropped without an answer, and does not lengthen the wait.
    if (!place || now < place->seat->mayChatMs) {
        return;
    }
    const RoomRules& rules = RoomRulesOf(request.realm);
    // With a gap of 1.5 seconds, a message at 10000 ms blocks the next until 11500 ms. The time is
    // kept in the seat, so reconnecting to it does not shorten the gap.
    place->seat->mayChatMs = now + ToInt(rules.chatGapSeconds * 1000.0);
    chat.text = Unicode::Truncate(OneLine(chat.text), rules.longestChat);
    const Packet heard =
        MakeMessage(RequestsID::TCHAT, RoomHeard{.sender = place->seat->ent, .chat = chat});
    for (const Seat& seat : place->room->Seats()) {
        // Only the sender's own team hears it, himself included. Seats without a connection are
        // skipped.
        if (seat.IsPlayed() && place->room->TeamOf(seat) == place->room->TeamOf(*place->seat)) {
            request.realm.peers.Send(seat.peer, heard);
        }
    }
}

NewRoom OpenDuel(Realm& realm, const RoomKey& key) {
    const RoomRules& rules = RoomRulesOf(realm);
    NewRoom opened;
    // Only a duel within the town has an arena with a grid; any other is centred on a default
    // MpPoint.
    if (key.inWorld) {
        opened.arena = ArenaOf(rules.townArena);
    }
    const MpPoint centre =
        opened.arena ? MpPoint{opened.arena->grid.CX, opened.arena->grid.CZ} : MpPoint();
    opened.mode = std::make_unique<Duel>(
        centre, RoomMode::Seats{.teamSize = 1, .botAfterSeconds = rules.duel.botAfterSeconds});
    return opened;
}

}  // namespace

void InstallRooms(Realm& realm) {
    RoomRulesOf(realm);  // a damaged table stops the start
    // The duel has the empty name, so it answers for keys that name no mode.
    realm.State<RoomModes>().byName[""] = OpenDuel;
    realm.State<RoomModes>().byName[GameModes::kPassDefence.key] = ChestMatch::Open;
    realm.seeds.Add("brisk", [](Realm&) {}, Seeds::Of::World);

    realm.router.On(RequestsID::ROOM_JOIN, Join);
    realm.router.On(RequestsID::ROOM_LEAVE, Leave);
    realm.router.OnLive(RequestsID::ROOM_INPUT, TakeInput);
    realm.router.OnLive(RequestsID::ROOM_PING, AnswerPing);
    realm.router.OnLive(RequestsID::ROOM_CMD, TakeCommand);
    realm.router.OnLive(RequestsID::TCHAT, PassOnChat);
    realm.router.OnLive(RequestsID::ROOM_LOG, KeepClientLog);

    // A lost link frees only the controls, not the seat: the player may come back to it.
    realm.peerLeft.Add(
        [](Realm& realm, const Peer& peer) { realm.State<Rooms>().LinkLost(peer.id); });
    realm.signedOut.Add([](Realm& realm, const Peer& peer) {
        const auto place = realm.State<Rooms>().PlaceOf(peer.signIn.account);
        // The account may meanwhile play at another connection; signing out at the old one must
        // not take him from his room.
        if (place && place->seat->peer == peer.id) {
            realm.State<Rooms>().Leave(peer.signIn.account);
        }
    });
    realm.ticker.Add(
        [](Realm& realm, const Ticker::Tick& tick) { realm.State<Rooms>().Advance(realm, tick); });
}

}  // namespace Orvessa::Keepwright::Server
