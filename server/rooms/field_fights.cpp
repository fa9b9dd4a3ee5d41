// How the heroes of a room strike each other.
#include <algorithm>

#include "server/rooms/field.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

using namespace ZarnMpCore;

// The event goes out at once, but the blow waits in `blows` until `Advance` counts it down. Its
// direction is fixed here, so turning afterwards doesn't steer it. A dash queues no blow and only
// opens the dodge.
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
    // Only the event uses this foe. `Land` looks for its targets anew, so the hero struck may be
    // another, or none.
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
        hero.blows.push_back({.fired = fired, .degrees = degrees, .ticks = HitTicksOf(fired) + 1});
    }
}

// The first loop is done with all heroes before any blow lands, so one who stands up in this tick
// is already shielded against this tick's blows.
void Field::Advance() {
    for (RoomHero& hero : heroes) {
        ++hero.actAge;
        hero.shieldedTicks = std::max(hero.shieldedTicks - 1, 0);
        hero.dodgeTicks = std::max(hero.dodgeTicks - 1, 0);
        if (hero.IsDown() && --hero.downTicks == 0) {
            Revive(hero);
            hero.shieldedTicks = INVULN_TICKS;
            Announce({.kind = MpCodes::EV_RESPAWN, .source = hero.ent, .target = hero.ent});
        }
    }
    // Heroes strike in list order: one felled here loses its waiting blows, even one due in this
    // same tick, if its turn is still to come. While a hero's blows are walked, neither `Land` nor
    // a hook it calls may add to or clear that hero's own list.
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
    // Shielded and dodging heroes stay in the list. They can use up a blow that strikes only one,
    // and `Strike` then decides what becomes of it.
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
        // False sorts before true, so the locked target wins, then the lowest `order`, then the
        // nearest edge. With equal orders and no lock, a foe of radius 2 at distance 5 (edge at 3)
        // is taken before one of radius 0 at distance 4.
        struck = {*std::ranges::min_element(struck, {}, [&](const RoomTarget& foe) {
            const float edge = Distance(source.Place(), foe.place) - foe.radius;
            return std::tuple(foe.code != source.lock, foe.order, edge);
        })};
    }
    if (struck.empty()) {
        Announce({.kind = MpCodes::EV_MISS, .source = source.ent});
    }
    for (const RoomTarget& target : struck) {
        // Codes that belong to no hero go to the mode, so its numbers must not overlap the heroes'
        // entities.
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
    // Checked after `Hurt`, since that may have felled the victim.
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
        // The longer time stays and the two don't add up: with 10 ticks left, a stun of 6 leaves
        // 10.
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

// `onFallen` comes last, so the hook finds the victim already at 0 health, down and without blows.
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

}  // namespace Orvessa::Keepwright::Server
