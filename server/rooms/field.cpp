#include "server/rooms/field.hpp"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/lookup.hpp"

namespace Orvessa::Keepwright::Server {

using namespace ZarnMpCore;

namespace {

constexpr float kGapAtHome = 1.4f;  ///< between team mates
constexpr int kMatesInRow = 5;

/// 0, 1, -1, 2, -2 ...
int Alternating(int index) {
    return index % 2 == 1 ? (index + 1) / 2 : -index / 2;
}

}  // namespace

void HalveCooldowns(RoomHero& hero) {
    for (int slot = 0; slot < kSlots; ++slot) {
        SetCd(hero.mover, slot, Cd(hero.mover, slot) / 2);
    }
}

int HeroIdentity::KnownSkills() const {
    return static_cast<int>(
        std::ranges::count_if(skills, [](const RoomSkill& skill) { return !skill.id.empty(); }));
}

MpPoint Field::HomeOf(int team) const {
    return arena ? arena->grid.SpawnOf(team) : MpPoint{SpawnX(team), 0.0f};
}

MpPoint Field::Centre() const {
    return arena ? MpPoint{arena->grid.CX, arena->grid.CZ} : MpPoint();
}

RoomHero& Field::Add(HeroIdentity who, int team) {
    const std::uint8_t ent = FreeEntity();
    RoomHero& hero = heroes.emplace_back();
    hero.ent = ent;
    hero.who = std::move(who);
    hero.mover.team = team;
    Revive(hero);
    return hero;
}

/// The number of one who has left is taken again as late as possible.
std::uint8_t Field::FreeEntity() {
    do {
        ++lastEntity_;
    } while (lastEntity_ == 0 || Find(lastEntity_) != nullptr);
    return lastEntity_;
}

void Field::Remove(int ent) {
    std::erase_if(heroes, [ent](const RoomHero& hero) { return hero.ent == ent; });
}

const RoomHero* Field::Find(int ent) const {
    return FindIn(heroes, ent, &RoomHero::ent);
}

RoomHero* Field::Find(int ent) {
    return const_cast<RoomHero*>(std::as_const(*this).Find(ent));
}

const RoomHero* Field::NearestFoe(const RoomHero& hero) const {
    const RoomHero* nearest = nullptr;
    float distance = std::numeric_limits<float>::max();
    for (const RoomHero& other : heroes) {
        const float away = Distance(hero.Place(), other.Place());
        if (other.Team() != hero.Team() && !other.IsDown() && away < distance) {
            nearest = &other;
            distance = away;
        }
    }
    return nearest;
}

void Field::Step(RoomHero& hero, const RoomInput& input) {
    if (hero.IsDown()) {
        return;
    }
    const int fired =
        ZarnMpCore::Step(hero.mover, {.dx = input.dx, .dz = input.dz, .btn = input.btn}, Grid());
    if (fired != Fired::kNothing) {
        Begin(hero, fired, input.seq);
    }
}

void Field::Revive(RoomHero& hero) {
    const int team = hero.Team();
    int mates = 0;
    for (const RoomHero& other : heroes) {
        mates += other.Team() == team && other.ent < hero.ent ? 1 : 0;
    }
    const MpPoint home = HomeOf(team);
    const int row = mates / kMatesInRow;
    const float behind = kGapAtHome * static_cast<float>(row);
    const float aside = kGapAtHome * static_cast<float>(Alternating(mates % kMatesInRow));
    const MpPoint place = home + MpPoint{home.x < Centre().x ? -behind : behind, aside};
    const MpPoint way = Direction(Centre() - place);
    hero.mover = {.x = place.x,
                  .z = place.z,
                  .fx = way.x,
                  .fz = way.z,
                  .team = team,
                  .pot = hero.mover.pot,
                  .scr = hero.mover.scr};
    hero.health = hero.maxHealth;
    hero.downTicks = 0;
    hero.dodgeTicks = 0;
    hero.blows.clear();
}

void Field::Announce(RoomEvent event) {
    event.stamp = ++lastStamp_;
    events.push_back(event);
}

}  // namespace Orvessa::Keepwright::Server
