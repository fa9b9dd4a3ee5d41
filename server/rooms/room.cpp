/*
 * Runs one match: it seats people and bots, plays the ticks and writes what each player is told.
 * Every seat has a hero in `field_`, tied to it by `ent`; AddSeat and RemoveSeat change both
 * together, so a seat's hero can be looked up without a null check. Inputs and commands wait in
 * the seat's queues until Advance takes them, and Snapshots then reports the outcome. Whatever
 * differs between kinds of match is asked of `mode_`, which the field reaches through callbacks
 * set in the constructor.
 */
#include "server/rooms/room.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The bot flag is left out for an awaited hero: he only stands there until his player returns, or
// takes home what he carries.
RoomEntity EntityOf(const RoomHero& hero) {
    return {.ent = hero.ent,
            .team = Fit<std::uint8_t>(hero.Team()),
            .x = hero.mover.x,
            .z = hero.mover.z,
            .hp = static_cast<std::int16_t>(hero.health),
            .fl = static_cast<std::uint8_t>((hero.IsDown() ? MpCodes::FL_DOWN : 0) |
                                            (hero.mover.carry ? MpCodes::FL_CARRIES : 0) |
                                            (hero.isBot && !hero.isAwaited ? MpCodes::FL_BOT : 0)),
            .act = Fit<std::uint8_t>(hero.act),
            .age = Fit<std::uint8_t>(hero.actAge)};
}

// The four skills travel as one text. An empty slot keeps its separator, so the positions hold:
// "a", none, "c", none becomes "a||c|".
RoomName NamePlateOf(const RoomHero& hero) {
    const auto& skills = hero.who.skills;
    return {.ent = hero.ent,
            .account = hero.who.account,
            .sect = hero.who.model,
            .skills =
                fmt::format("{}|{}|{}|{}", skills[0].id, skills[1].id, skills[2].id, skills[3].id),
            .name = hero.who.name};
}

/// A slot without a skill has no button on the client either.
std::uint8_t WithoutEmptySlots(std::uint8_t buttons, const HeroIdentity& who) {
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        if (who.skills[slot].id.empty()) {
            // Clears the bit whatever the client has sent, so a press for a missing skill never
            // reaches the field.
            buttons &= ~ZarnMpCore::Button::Skill(slot);
        }
    }
    return buttons;
}

}  // namespace

// Repeated or late inputs are ignored, and counting starts above 0. An input refused because the
// queue is full does not move `lastSeen_`, so the same one can be sent again.
void InputQueue::Take(const RoomInput& input) {
    if (input.seq > lastSeen_ && waiting_.size() < kMostWaiting) {
        lastSeen_ = input.seq;
        waiting_.push_back(input);
    }
}

void InputQueue::EarnStep() {
    steps_ = std::min(steps_ + 1, kMostSteps);
}

std::optional<RoomInput> InputQueue::Next() {
    // Saved steps are used up before anything is skipped. With one step and inputs 1 to 20
    // waiting, the first call returns 1; the second drops the other 19, sets `lastApplied_` to 20
    // and returns nothing.
    if (steps_ == 0 && waiting_.size() > kLongBacklog) {
        lastApplied_ = waiting_.back().seq;
        waiting_.clear();
    }
    if (waiting_.empty() || steps_ == 0) {
        return std::nullopt;
    }
    --steps_;
    const RoomInput input = waiting_.front();
    waiting_.pop_front();
    lastApplied_ = input.seq;
    return input;
}

void CommandQueue::Take(const RoomCommand& command) {
    if (waiting_.size() < kMostWaiting) {
        waiting_.push_back(command);
    }
}

std::optional<RoomCommand> CommandQueue::Next() {
    if (waiting_.empty()) {
        return std::nullopt;
    }
    const RoomCommand command = waiting_.front();
    waiting_.pop_front();
    return command;
}

// The field takes its seed from `settings_`, which is declared, and so initialised, before it. The
// callbacks hold `this`, so a room must stay where it was built. `opened.mode` must not be null.
Room::Room(NewRoom opened, RoomSettings settings)
    : settings_(std::move(settings)),
      teams_(std::move(opened.teams)),
      weight_(opened.weight),
      field_(std::move(opened.arena), settings_.seed),
      mode_(std::move(opened.mode)) {
    field_.onFallen = [this](RoomHero& victim) { mode_->Fell(field_, victim); };
    field_.otherFoes = [this](const RoomHero& hero) { return mode_->OtherFoes(field_, hero); };
    field_.onStruck = [this](RoomHero& source, const RoomTarget& target, const RoomHarm& harm) {
        mode_->Struck(field_, source, target, harm);
    };
    field_.heal = [this](RoomHero& hero, float share) { return mode_->Heal(field_, hero, share); };
    field_.usesOwnStrength = mode_->UsesOwnStrength();
}

void Room::Command(const Seat& sender, const RoomCommand& command) {
    RoomHero& hero = *field_.Find(sender.ent);
    // Locking a target means the same in every mode, so it is settled here and the mode never sees
    // it.
    if (command.operation == MpCodes::CMD_LOCK) {
        hero.lock = command.value;
    } else {
        mode_->Command(field_, hero, command);
    }
}

void Room::Advance() {
    // Events are cleared at the start of a tick, not at its end, because Snapshots sends them
    // after Advance has returned.
    field_.events.clear();
    for (Seat& seat : seats_) {
        Obey(seat);
        Move(seat);
    }
    // Everybody has moved before the field goes on, and the mode judges the result. Seats are
    // given up and filled last, so nobody vanishes in the middle of a tick.
    field_.Advance();
    mode_->Advance(field_);
    SeeOffTheLost();
    FillUpWithBots();
}

void Room::Obey(Seat& seat) {
    if (!seat.IsPlayed()) {
        // Orders left from before the player went are thrown away, or they would be carried out on
        // his return.
        seat.commands = {};
        return;
    }
    for (int obeyed = 0; obeyed < CommandQueue::kMostATick; ++obeyed) {
        const std::optional<RoomCommand> command = seat.commands.Next();
        if (!command) {
            break;
        }
        Command(seat, *command);
    }
}

void Room::Move(Seat& seat) {
    RoomHero& hero = *field_.Find(seat.ent);
    hero.isBot = !seat.IsPlayed();
    seat.awayTicks = hero.isBot ? seat.awayTicks + 1 : 0;
    hero.isLongAway = seat.awayTicks > settings_.mostAwayTicks;
    // Such a seat has no connection, as StepOut clears `peer` when it sets `hasLeft`. While the
    // hero carries something, he passes this branch and is played by the bot below.
    hero.isAwaited = IsAwaited(seat);
    if (hero.isAwaited && !hero.mover.carry) {
        constexpr int kUntilNextTick = 2;
        // Renewed in each tick, so the shield ends soon after the waiting does. The maximum keeps
        // a longer shield from being cut short.
        hero.shieldedTicks = std::max(hero.shieldedTicks, kUntilNextTick);
        field_.Step(hero, {});
        return;
    }
    if (hero.isBot) {
        const ZarnMpCore::Input input = mode_->PlayBot(field_, hero, seat.bot);
        field_.Step(hero, {.dx = input.dx, .dz = input.dz, .btn = input.btn});
        return;
    }
    constexpr int kMostInputs = 3;
    // One step is earned but up to three inputs are played, so a player catches up after a delay:
    // with 5 steps saved and 6 inputs waiting, this tick plays 3 and leaves 3 of each. Without an
    // input the hero takes no step at all.
    seat.inputs.EarnStep();
    for (int played = 0; played < kMostInputs; ++played) {
        std::optional<RoomInput> input = seat.inputs.Next();
        if (!input) {
            break;
        }
        input->btn = WithoutEmptySlots(input->btn, hero.who);
        field_.Step(hero, *input);
    }
}

void Room::SeeOffTheLost() {
    // Collected first, because Leave erases from the list that the loop walks.
    std::vector<AccountId> gone;
    for (Seat& seat : seats_) {
        const bool isAway = seat.account != 0 && !seat.IsPlayed();
        // The order matters: `absentTicks` grows only while the mode does not keep the seat. With
        // a grace of 300 ticks, the seat goes at the 301st.
        if (isAway && !mode_->KeepsSeat(seat.hasLeft) &&
            ++seat.absentTicks > settings_.graceTicks) {
            gone.push_back(seat.account);
        }
    }
    for (const AccountId account : gone) {
        Leave(account);
    }
}

void Room::FillUpWithBots() {
    const auto [teamSize, patience] = mode_->SeatRules();
    const int places = 2 * teamSize;
    // The wait counts only while a place is free, and AddSeat sets it back to 0, so each newcomer
    // gives others time to follow. A patience of 0 brings the bots in the first tick.
    if (Count(seats_) >= places || ++waitedTicks_ < ToTicks(patience)) {
        return;
    }
    while (Count(seats_) < places) {
        // Bots count here, so the teams fill evenly: in a match of two a side with one person in
        // team 0, the bots go to teams 1, 0 and 1.
        AddSeat(ChooseBot(), SmallerTeam(/*onlyPeople=*/false));
    }
}

/// One whose name nobody has here, while there are any.
const HeroIdentity& Room::ChooseBot() {
    const std::vector<HeroIdentity>& bots = settings_.bots;
    // The search starts at a random bot and wraps around: of five, from 3, it tries 3, 4, 0, 1, 2.
    // If all the names are taken, the first one tried is used again. The room's own generator
    // keeps a replay exact.
    const int first = field_.random.Range(0, Count(bots));
    for (int i = 0; i < Count(bots); ++i) {
        const HeroIdentity& bot = bots[(first + i) % bots.size()];
        if (!Includes(field_.heroes, bot.name,
                      [](const RoomHero& hero) { return hero.who.name; })) {
            return bot;
        }
    }
    return bots.at(first);
}

// ---- What the players are told

Packet Room::Joined(const Seat& seat) const {
    // `lastSeq` is 0 for a new connection, since Join restarts the queue. If the same connection
    // asks again, it learns how far its inputs have come.
    Packet message =
        MakeMessage(RequestsID::ROOM_JOINED, RoomJoined{.room = settings_.number,
                                                        .ent = seat.ent,
                                                        .team = Fit<std::uint8_t>(TeamOf(seat)),
                                                        .lastSeq = seat.inputs.LastSeen(),
                                                        .resumed = seat.resumed});
    if (field_.arena) {
        WriteRoomArena(message, *field_.arena);
        mode_->WriteMap(field_, message);
    }
    return message;
}

std::vector<Room::Letter> Room::Snapshots(const Ticker::Tick& tick) {
    std::vector<Letter> letters;
    for (Seat& seat : seats_) {
        if (seat.IsPlayed()) {
            letters.push_back({.peer = seat.peer, .message = SnapshotFor(seat, tick)});
        }
    }
    return letters;
}

// `ack` also covers inputs that were skipped in a backlog, so the client need not wait for them.
// The method is const for the room, but changes the seat: it clears `namesAreDue`.
Packet Room::SnapshotFor(Seat& seat, const Ticker::Tick& tick) const {
    const RoomHero& viewer = *field_.Find(seat.ent);
    RoomSnapshot snapshot{.own = {.tick = static_cast<std::int32_t>(tick.number),
                                  .serverMs = static_cast<std::int32_t>(tick.ms),
                                  .ack = seat.inputs.LastApplied(),
                                  .mover = viewer.mover,
                                  .dead = viewer.IsDown()},
                          .objective = mode_->Objective(),
                          .events = field_.events};
    std::ranges::transform(field_.heroes, std::back_inserter(snapshot.entities), EntityOf);
    // Names go out once after each change; in the other snapshots `names` stays empty.
    if (std::exchange(seat.namesAreDue, false)) {
        std::ranges::transform(field_.heroes, std::back_inserter(snapshot.names.emplace()),
                               NamePlateOf);
    }
    Packet message(RequestsID::ROOM_SNAP);
    WriteSnapshot(message, snapshot);

    message.Write(static_cast<std::uint8_t>(MpCodes::TAIL_OWN_STATUS));
    WriteLayout(message, RoomOwnStatus{.slow = Fit<std::uint8_t>(viewer.mover.slw)});
    mode_->WriteTails(field_, viewer, message);
    return message;
}

// ---- Who sits where

Seat* Room::SeatOf(AccountId account) {
    const auto found = std::ranges::find(seats_, account, &Seat::account);
    // Bots' seats all have account 0, so asking for 0 must give null and not the first bot.
    return account != 0 && found != seats_.end() ? &*found : nullptr;
}

bool Room::HasPlaceFor(AccountId account) {
    // Fixed teams decide alone: a listed player gets in even if the mode is over, and nobody else
    // does.
    if (teams_) {
        return teams_->contains(account);
    }
    // Only people count, since a bot makes way. With teams of two, a side of one person and one
    // bot still has a place.
    const int people = CountIn(SmallerTeam(/*onlyPeople=*/true), /*onlyPeople=*/true);
    return SeatOf(account) != nullptr || (people < mode_->SeatRules().teamSize && !mode_->IsOver());
}

Seat& Room::Join(const HeroIdentity& player, int peer) {
    Seat* seat = SeatOf(player.account);
    // Nothing is reset for the same connection, or inputs that it has already sent would be lost.
    if (seat != nullptr && seat->peer == peer) {
        return *seat;  // it asks again because the answer is late
    }
    if (seat != nullptr) {
        constexpr int kUntilHeSees = 150;  // ticks: his scene still loads
        RoomHero& hero = *field_.Find(seat->ent);
        // Nobody gains by a short absence, or brings a chest home unharmed.
        const bool wasAway = seat->awayTicks > kUntilHeSees && !hero.mover.carry;
        // IsAwaited reads `hasLeft`, so this must come before the seat is marked as present again
        // below.
        if (IsAwaited(*seat) || wasAway) {
            hero.shieldedTicks = kUntilHeSees;
        }
        seat->resumed = true;
        // A new connection numbers its inputs from the start: after 500 had been seen, its input 1
        // would be ignored without this.
        seat->inputs.Restart();
        seat->commands = {};
    } else {
        const int team = TeamFor(player.account);
        const auto isBotOfTeam = [&](const Seat& other) {
            return other.account == 0 && TeamOf(other) == team;
        };
        // The bot goes before the player comes, so the team never exceeds its size. Where teams
        // are not fixed, HasPlaceFor must have agreed first: fewer people than places means that a
        // full team has a bot to remove.
        if (CountIn(team, /*onlyPeople=*/false) >= mode_->SeatRules().teamSize) {
            RemoveSeat(*std::ranges::find_if(seats_, isBotOfTeam));
        }
        seat = &AddSeat(player, team);
    }
    seat->peer = peer;
    seat->hasLeft = false;
    seat->absentTicks = 0;
    seat->namesAreDue = true;
    return *seat;
}

void Room::Leave(AccountId account) {
    if (const Seat* seat = SeatOf(account)) {
        RemoveSeat(*seat);
    }
}

// A kept seat loses its connection but stays in the list. If the mode merely forgives leaving,
// SeeOffTheLost removes it once the grace is over. The account must have a seat here if the mode
// keeps seats.
void Room::StepOut(AccountId account, bool elsewhere) {
    if (mode_->KeepsSeat(/*hasLeft=*/true) || (mode_->ForgivesLeaving() && !elsewhere)) {
        Seat& seat = *SeatOf(account);
        seat.peer = 0;
        seat.hasLeft = true;
    } else {
        Leave(account);
    }
}

// Wider than IsAwaited: it also holds for a lost link, and for modes in which a bot plays on.
bool Room::WaitsFor(AccountId account) {
    const Seat* seat = SeatOf(account);
    return seat != nullptr && !seat->IsPlayed() &&
           (mode_->KeepsSeat(seat->hasLeft) || mode_->ForgivesLeaving());
}

bool Room::IsAwaited(const Seat& seat) const {
    // Where the mode keeps the seat after leaving, a bot fights on, so the hero neither stands
    // still nor is shielded.
    return seat.hasLeft && mode_->ForgivesLeaving() && !mode_->KeepsSeat(/*hasLeft=*/true);
}

// `hasLeft` stays as it was, which tells a broken link from leaving on purpose: a bot takes over
// the hero instead of a shield.
void Room::LinkLost(int peer) {
    for (Seat& seat : seats_) {
        if (seat.peer == peer) {
            seat.peer = 0;
        }
    }
}

bool Room::IsAbandoned() const {
    return std::ranges::none_of(seats_, [](const Seat& seat) { return seat.account != 0; });
}

// The field comes first because it gives the hero its `ent`. The seats are a list, so the
// reference returned stays good while others come and go.
Seat& Room::AddSeat(const HeroIdentity& who, int team) {
    const RoomHero& hero = field_.Add(who, team);
    MakeNamesDue();
    waitedTicks_ = 0;
    return seats_.emplace_back(Seat{.ent = hero.ent, .account = who.account});
}

void Room::RemoveSeat(const Seat& seat) {
    // The hero goes first, since `seat` refers to the very element that the next line destroys.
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

int Room::TeamFor(AccountId account) const {
    // With fixed teams, `at` throws for an account that is not listed, so HasPlaceFor has to be
    // asked before.
    return teams_ ? teams_->at(account) : SmallerTeam(/*onlyPeople=*/true);
}

int Room::SmallerTeam(bool onlyPeople) const {
    // Team 0 wins a tie, so the first player of an empty room sits there.
    return CountIn(1, onlyPeople) < CountIn(0, onlyPeople) ? 1 : 0;
}

}  // namespace Orvessa::Keepwright::Server
