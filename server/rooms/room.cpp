#include "server/rooms/room.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "server/rooms/ticks.hpp"

namespace Orvessa::Keepwright::Server {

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

Room::Room(NewRoom opened, RoomSettings settings)
    : settings_(std::move(settings)),
      teams_(std::move(opened.teams)),
      isUnofficialWar_(opened.isUnofficialWar),
      field_(std::move(opened.arena), settings_.seed),
      mode_(std::move(opened.mode)) {
    field_.onFallen = [this](RoomHero& victim) { mode_->Fell(field_, victim); };
    field_.otherFoes = [this](const RoomHero& hero) { return mode_->OtherFoes(field_, hero); };
    field_.onStruck = [this](RoomHero& source, const RoomTarget& target, int damage) {
        mode_->Struck(field_, source, target, damage);
    };
}

void Room::Command(const Seat& sender, Packet& packet) {
    const int operation = packet.ReadInt();
    RoomHero& hero = *field_.Find(sender.ent);
    if (operation == MpCodes::CMD_LOCK) {
        hero.lock = packet.ReadInt();
    } else {
        mode_->Command(field_, hero, operation, packet);
    }
}

void Room::Advance() {
    field_.events.clear();
    for (Seat& seat : seats_) {
        Move(seat);
    }
    field_.Advance();
    mode_->Advance(field_);
    SeeOffTheLost();
    FillUpWithBots();
}

void Room::Move(Seat& seat) {
    RoomHero& hero = *field_.Find(seat.ent);
    hero.isBot = !seat.IsPlayed();
    if (hero.isBot) {
        const ZarnMpCore::Input input = mode_->PlayBot(field_, hero, seat.bot);
        field_.Step(hero, {.dx = input.dx, .dz = input.dz, .btn = input.btn});
        return;
    }
    seat.inputs.EarnStep();
    while (const std::optional<RoomInput> input = seat.inputs.Next()) {
        field_.Step(hero, *input);
    }
}

void Room::SeeOffTheLost() {
    if (mode_->KeepsSeat(/*hasLeft=*/false)) {
        return;
    }
    std::vector<AccountId> gone;
    for (Seat& seat : seats_) {
        if (seat.account != 0 && !seat.IsPlayed() && ++seat.absentTicks > settings_.graceTicks) {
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
    if (Count(seats_) >= places || ++waitedTicks_ < ToTicks(patience)) {
        return;
    }
    while (Count(seats_) < places) {
        AddSeat(ChooseBot(), SmallerTeam(/*onlyPeople=*/false));
    }
}

/// One whose name nobody has here, while there are any.
const HeroIdentity& Room::ChooseBot() {
    const std::vector<HeroIdentity>& bots = settings_.bots;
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

}  // namespace Orvessa::Keepwright::Server
