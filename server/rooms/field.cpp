#include "server/rooms/field.hpp"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/lookup.hpp"
#include "sim/rooms/mp_core.hpp"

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
    hero.busyTicks = 0;
}

void Field::Announce(RoomEvent event) {
    event.stamp = ++lastStamp_;
    events.push_back(event);
}

// ---- How the heroes strike each other

void Field::Begin(RoomHero& hero, int fired, int seq) {
    const int degrees = FacingOf(hero.mover);
    RoomEvent event{.source = hero.ent, .b = static_cast<std::int16_t>(degrees), .c = seq};
    if (fired == Fired::kDash) {
        event.kind = MpCodes::EV_DASH;
    } else if (Fired::IsSkill(fired)) {
        event.kind = MpCodes::EV_SKILL;
        event.a = static_cast<std::int16_t>(Fired::SlotOf(fired));
    } else {
        event.kind = MpCodes::EV_ATK;
    }
    if (const RoomHero* foe = NearestFoe(hero)) {
        event.target = foe->ent;
    }
    Announce(event);
    hero.act = fired;
    hero.actAge = 0;
    if (fired == Fired::kDash) {
        hero.dodgeTicks = DASH_T;
    } else {
        // The tick of the press itself does not count.
        hero.blows.push_back(
            {.fired = fired, .degrees = degrees, .ticks = hero.busyTicks + HitTicksOf(fired) + 1});
        hero.busyTicks += hero.mover.lck + 1;
    }
}

void Field::Advance() {
    for (RoomHero& hero : heroes) {
        ++hero.actAge;
        hero.shieldedTicks = std::max(hero.shieldedTicks - 1, 0);
        hero.dodgeTicks = std::max(hero.dodgeTicks - 1, 0);
        hero.busyTicks = std::max(hero.busyTicks - 1, 0);
        if (hero.IsDown() && --hero.downTicks == 0) {
            Revive(hero);
            hero.shieldedTicks = INVULN_TICKS;
            Announce({.kind = MpCodes::EV_RESPAWN, .source = hero.ent, .target = hero.ent});
        }
    }
    for (RoomHero& hero : heroes) {
        for (Blow& blow : hero.blows) {
            if (--blow.ticks == 0) {
                Land(hero, blow);
            }
        }
        std::erase_if(hero.blows, [](const Blow& blow) { return blow.ticks <= 0; });
    }
}

/// A blow reaches a large foe at its edge.
std::vector<RoomTarget> Field::FoesWithin(const RoomHero& source, const Blow& blow) const {
    std::vector<RoomTarget> foes = otherFoes(source);
    for (const RoomHero& other : heroes) {
        if (other.Team() != source.Team() && !other.IsDown()) {
            foes.push_back({.code = other.ent, .place = other.Place()});
        }
    }
    std::erase_if(foes, [&](const RoomTarget& foe) {
        const MpPoint edge = Toward(foe.place, source.Place(), foe.radius);
        return !Reaches(blow.fired, source.Place(), blow.degrees, edge);
    });
    return foes;
}

void Field::Land(RoomHero& source, const Blow& blow) {
    std::vector<RoomTarget> struck = FoesWithin(source, blow);
    const bool strikesOne =
        !Fired::IsSkill(blow.fired) || ShapeOf(Fired::SlotOf(blow.fired)) == Shape::Target;
    if (strikesOne && struck.size() > 1) {
        struck = {*std::ranges::min_element(struck, {}, [&](const RoomTarget& foe) {
            const float edge = Distance(source.Place(), foe.place) - foe.radius;
            return std::tuple(foe.code != source.lock, foe.order, edge);
        })};
    }
    if (struck.empty()) {
        Announce({.kind = MpCodes::EV_MISS, .source = source.ent});
    }
    for (const RoomTarget& target : struck) {
        if (RoomHero* victim = Find(target.code)) {
            Strike(source, blow, *victim);
        } else {
            onStruck(source, target, DamageOf(blow.fired));
        }
    }
}

void Field::Strike(const RoomHero& source, const Blow& blow, RoomHero& victim) {
    if (victim.IsDodging()) {
        Announce({.kind = MpCodes::EV_DODGE, .source = source.ent, .target = victim.ent});
        return;
    }
    if (victim.shieldedTicks > 0) {
        return;
    }
    Hurt(victim, source.ent, DamageOf(blow.fired));
    if (Fired::IsSkill(blow.fired) && !victim.IsDown()) {
        Afflict(source, source.who.skills[Fired::SlotOf(blow.fired)], victim);
    }
}

/// Both counters go down with the victim's own inputs, and so the victim's client foretells them.
void Field::Afflict(const RoomHero& source, const RoomSkill& skill, RoomHero& victim) {
    const auto announce = [&](MpCodes::Status status) {
        Announce({.kind = MpCodes::EV_ST, .source = source.ent, .target = victim.ent, .a = status});
    };
    if (skill.stunTicks > 0) {
        victim.mover.lck = std::max(victim.mover.lck, skill.stunTicks);
        announce(MpCodes::ST_STUN);
    }
    if (skill.slowTicks > 0) {
        victim.mover.slw = std::max(victim.mover.slw, skill.slowTicks);
        announce(MpCodes::ST_SLOW);
    }
}

void Field::Hurt(RoomHero& victim, int source, int damage) {
    Announce({.kind = MpCodes::EV_HIT,
              .source = static_cast<std::uint8_t>(source),
              .target = victim.ent,
              .a = static_cast<std::int16_t>(damage)});
    HurtQuietly(victim, source, damage);
}

void Field::HurtQuietly(RoomHero& victim, int source, int damage) {
    victim.health -= damage;
    if (victim.health > 0) {
        return;
    }
    victim.health = 0;
    victim.downTicks = RESPAWN_TICKS;
    victim.blows.clear();
    Announce({.kind = MpCodes::EV_DEATH,
              .source = static_cast<std::uint8_t>(source),
              .target = victim.ent});
    onFallen(victim);
}

// ---- What the soldiers and monsters of all modes have in common

std::uint8_t ToYaw(MpPoint way) {
    constexpr float kTurn = 256.0f;
    const float turn = std::atan2(way.x, way.z) / (2.0f * kPi);
    return static_cast<std::uint8_t>(RoundToInt(turn * kTurn) & 0xFF);
}

MpPoint WalkToward(const Field& field, int team, MpPoint from, MpPoint target, float speed) {
    const MpPoint way = target - from;
    const float length = std::min(speed * ZarnMpCore::DT, way.Length());
    ZarnMpCore::Mover body{.x = from.x, .z = from.z, .team = team};
    ZarnMpCore::Move(body, Direction(way), length, field.Grid());
    return body.Place();
}

}  // namespace Orvessa::Keepwright::Server
