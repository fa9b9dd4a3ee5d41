/*
 * Holds the heroes of a room and settles their fights. Step turns one input into a move and
 * perhaps an action, which Pace gives its cooldown and Begin announces and queues as a Blow.
 * Advance passes one tick for everybody, then lands the blows that are due: Land picks the
 * targets, and Strike deals with dodges, shields, damage and what comes back. Foes that are not
 * heroes belong to the mode, and are reached through otherFoes and onStruck. Whatever clients
 * should see goes into `events`, stamped in order.
 */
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

/// Of a status that both ends count down: a byte tells how many are left.
int TicksOnWire(float seconds) {
    constexpr int kMost = 255;
    // Rounds up, so that even a status shorter than a tick lasts for one.
    return std::min(CeilToInt(seconds / DT), kMost);
}

/// What a blow does where heroes are equal.
int DamageNow(const RoomHero& source, int fired) {
    return RoundToInt(static_cast<float>(DamageOf(fired)) * source.help.Strength());
}

/// What kept a hero from harm of whom a blow took nothing, or less.
MpCodes::Status Saviour(int taken) {
    return taken < 0 ? MpCodes::ST_IMMORTAL : MpCodes::ST_SHIELD;
}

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

// Only works out the loss, and leaves hero.health to the caller. The result may be 0 or negative
// when the hero's help saves him.
int Take(RoomHero& hero, float damage) {
    return RoundToInt(hero.help.Take(damage, static_cast<float>(hero.health),
                                     static_cast<float>(hero.maxHealth)));
}

int Withstand(RoomHero& hero, int damage) {
    return Take(hero, static_cast<float>(damage) * hero.help.ShareFelt());
}

// Gives no more than is missing: a share of 0.3 of 500 is 150 points, but a hero at 460 gets 40,
// and 40 is returned.
int HealInPoints(RoomHero& hero, float share) {
    const int points = RoundToInt(share * static_cast<float>(hero.maxHealth));
    const int given = std::min(points, hero.maxHealth - hero.health);
    hero.health += given;
    return given;
}

// Null for an attack, for a dash and for a slot without a skill, so callers have to check.
const RoomSkill* RoomHero::SkillOf(int fired) const {
    const RoomSkill* skill = Fired::IsSkill(fired) ? &who.skills[Fired::SlotOf(fired)] : nullptr;
    return skill != nullptr && !skill->id.empty() ? skill : nullptr;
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
    // Number and team must be set before Revive, which finds the hero's place among his mates by
    // them.
    hero.ent = ent;
    hero.who = std::move(who);
    hero.mover.team = team;
    Revive(hero);
    return hero;
}

/// The number of one who has left is taken again as late as possible.
std::uint8_t Field::FreeEntity() {
    do {
        // The byte wraps from 255 to 0, and 0 is skipped because it stands for nobody. At least
        // one of the other 255 numbers must be free, or the loop does not end.
        ++lastEntity_;
    } while (lastEntity_ == 0 || Find(lastEntity_) != nullptr);
    return lastEntity_;
}

void Field::Remove(int ent) {
    // Whoever still keeps the number, as a chest does with its carrier, notices by Find giving
    // null.
    std::erase_if(heroes, [ent](const RoomHero& hero) { return hero.ent == ent; });
}

const RoomHero* Field::Find(int ent) const {
    return FindIn(heroes, ent, &RoomHero::ent);
}

RoomHero* Field::Find(int ent) {
    return const_cast<RoomHero*>(std::as_const(*this).Find(ent));
}

// Looks at heroes only, not at the mode's own foes, and leaves out those who cannot be hurt just
// now. Null if nobody is left.
const RoomHero* Field::NearestFoe(const RoomHero& hero) const {
    const RoomHero* nearest = nullptr;
    float distance = std::numeric_limits<float>::max();
    for (const RoomHero& other : heroes) {
        const float away = Distance(hero.Place(), other.Place());
        if (other.Team() != hero.Team() && other.CanBeHurt() && away < distance) {
            nearest = &other;
            distance = away;
        }
    }
    return nearest;
}

void Field::Step(RoomHero& hero, const RoomInput& input) {
    // Input of a fallen hero is dropped, so he neither moves nor acts until Revive.
    if (hero.IsDown()) {
        return;
    }
    const int fired =
        ZarnMpCore::Step(hero.mover, {.dx = input.dx, .dz = input.dz, .btn = input.btn}, Grid());
    if (fired != Fired::kNothing) {
        Pace(hero, fired);
        Begin(hero, fired, input.seq);
    }
}

/// The next snapshot tells the client, which has foretold the slot's.
void Field::Pace(RoomHero& hero, int fired) const {
    if (fired == Fired::kAttack) {
        hero.mover.atkCd = hero.help.Quickened(hero.mover.atkCd);
    } else if (const RoomSkill* skill = hero.SkillOf(fired);
               skill != nullptr && (usesOwnStrength || skill->Helps())) {
        // Replaces the cooldown that the sim's Step has set for the slot. Other skills keep that
        // one, and so does a dash, for which SkillOf gives null.
        SetCd(hero.mover, Fired::SlotOf(fired), ToTicks(skill->cast.cooldown));
    }
}

void Field::Revive(RoomHero& hero) {
    const int team = hero.Team();
    int mates = 0;
    for (const RoomHero& other : heroes) {
        // Counts the mates with lower numbers, which gives each hero of a team a place of his own.
        mates += other.Team() == team && other.ent < hero.ent ? 1 : 0;
    }
    const MpPoint home = HomeOf(team);
    const int row = mates / kMatesInRow;
    const float behind = kGapAtHome * static_cast<float>(row);
    const float aside = kGapAtHome * static_cast<float>(Alternating(mates % kMatesInRow));
    // Rows stand behind each other, away from the centre. A hero with 7 mates before him is in row
    // 1 at index 2: 1.4 behind the home and, as Alternating(2) is -1, 1.4 to the negative side.
    const MpPoint place = home + MpPoint{home.x < Centre().x ? -behind : behind, aside};
    const MpPoint way = Direction(Centre() - place);
    // Replaces the whole mover: only team, pot and scr outlive it. Cooldowns, locks, slowness and
    // the carry flag go back to their defaults.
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
    hero.help = {};
    hero.blows.clear();
    hero.busyTicks = 0;
}

bool Field::IsPlayed() const {
    // An account alone is not enough: a hero with one does not count while he is a bot.
    return std::ranges::any_of(
        heroes, [](const RoomHero& hero) { return hero.who.account != 0 && !hero.isBot; });
}

void Field::ShieldEverybody() {
    // Advance takes one tick off before it lands any blow, so a shield of 1 would be gone too
    // early. Renewed in each tick, 2 lasts without a gap.
    constexpr int kUntilNextTick = 2;
    for (RoomHero& hero : heroes) {
        hero.shieldedTicks = std::max(hero.shieldedTicks, kUntilNextTick);
    }
}

void Field::Announce(RoomEvent event) {
    // The stamps rise by one with each event, in the order of the calls.
    event.stamp = ++lastStamp_;
    events.push_back(event);
}

void Field::TellStatus(int source, const RoomHero& hero, MpCodes::Status status, int extra) {
    Announce({.kind = MpCodes::EV_ST,
              .source = static_cast<std::uint8_t>(source),
              .target = hero.ent,
              .a = status,
              .b = Fit<std::int16_t>(extra)});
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
    // This target is for the event only. Whom the blow strikes is decided when it lands, by where
    // everybody stands then.
    const RoomSkill* skill = hero.SkillOf(fired);
    if (skill != nullptr && skill->Helps()) {
        event.target = hero.ent;
    } else if (const RoomHero* foe = NearestFoe(hero)) {
        event.target = foe->ent;
    }
    Announce(event);
    hero.act = fired;
    hero.actAge = 0;
    if (fired == Fired::kDash) {
        // A dash queues no blow; it only makes the hero dodge for a while.
        hero.dodgeTicks = std::max(hero.dodgeTicks, DASH_T);
    } else {
        // The tick of the press itself does not count.
        hero.blows.push_back(
            {.fired = fired, .degrees = degrees, .ticks = hero.busyTicks + HitTicksOf(fired) + 1});
        // The lock in the mover goes down with inputs, but blows go down with ticks, so inputs
        // that arrive in a bunch could land their blows too close together. busyTicks keeps them
        // apart: with a lock of 10 and a hit after 5, the first blow lands in 6 ticks, and one
        // begun at once after it in 11 + 5 + 1 = 17.
        hero.busyTicks += hero.mover.lck + 1;
    }
}

void Field::Advance() {
    // All counters pass before the first blow lands, so that shields and dodges do not depend on
    // the order of the list.
    for (RoomHero& hero : heroes) {
        ++hero.actAge;
        hero.shieldedTicks = std::max(hero.shieldedTicks - 1, 0);
        hero.dodgeTicks = std::max(hero.dodgeTicks - 1, 0);
        hero.busyTicks = std::max(hero.busyTicks - 1, 0);
        hero.help.Pass();
        if (hero.IsDown() && --hero.downTicks == 0) {
            Revive(hero);
            // Set apart from Revive, which leaves shieldedTicks as it is.
            hero.shieldedTicks = INVULN_TICKS;
            Announce({.kind = MpCodes::EV_RESPAWN, .source = hero.ent, .target = hero.ent});
        }
    }
    // Here the order does matter: if two heroes would fell each other in the same tick, the one
    // earlier in the list strikes, and the other's blows are cleared.
    for (RoomHero& hero : heroes) {
        std::vector<Blow> landing;  // one of them may come back, and end all that the hero does
        for (Blow& blow : hero.blows) {
            if (--blow.ticks == 0) {
                landing.push_back(blow);
            }
        }
        // Due blows leave the queue before they land, as landing may clear it.
        std::erase_if(hero.blows, [](const Blow& blow) { return blow.ticks <= 0; });
        for (const Blow& blow : landing) {
            if (!hero.IsDown()) {
                Land(hero, blow);
            }
        }
    }
}

/// A blow reaches a large foe at its edge.
std::vector<RoomTarget> Field::FoesWithin(const RoomHero& source, const Blow& blow) const {
    // Dodging and shielded heroes stay in the list; Strike deals with them. Only the fallen are
    // left out.
    std::vector<RoomTarget> foes = otherFoes(source);
    for (const RoomHero& other : heroes) {
        if (other.Team() != source.Team() && !other.IsDown()) {
            foes.push_back({.code = other.ent, .place = other.Place()});
        }
    }
    std::erase_if(foes, [&](const RoomTarget& foe) {
        // A foe of radius 1.5 whose centre is 4 away is tested at 2.5.
        const MpPoint edge = Toward(foe.place, source.Place(), foe.radius);
        return !Reaches(blow.fired, source.Place(), blow.degrees, edge);
    });
    return foes;
}

void Field::Land(RoomHero& source, const Blow& blow) {
    const RoomSkill* skill = source.SkillOf(blow.fired);
    if (skill != nullptr && skill->Helps()) {
        CastOnSelf(source, *skill);
        return;
    }
    std::vector<RoomTarget> struck = FoesWithin(source, blow);
    // A plain attack and a skill of the shape Target strike one foe; other shapes strike all
    // within reach.
    const bool strikesOne =
        !Fired::IsSkill(blow.fired) || ShapeOf(Fired::SlotOf(blow.fired)) == Shape::Target;
    if (strikesOne && struck.size() > 1) {
        // The smallest tuple wins, and false comes before true: first those who can be hurt, then
        // the one the striker has locked, then the lower order, and only then the nearer edge.
        struck = {*std::ranges::min_element(struck, {}, [&](const RoomTarget& foe) {
            const float edge = Distance(source.Place(), foe.place) - foe.radius;
            const RoomHero* hero = Find(foe.code);
            const bool isInVain = hero != nullptr && !hero->CanBeHurt();
            return std::tuple(isInVain, foe.code != source.lock, foe.order, edge);
        })};
    }
    if (struck.empty()) {
        Announce({.kind = MpCodes::EV_MISS, .source = source.ent});
    }
    for (const RoomTarget& target : struck) {
        // Heroes go by their entity, so the code of a mode's foe must not equal the number of a
        // hero in the field.
        if (RoomHero* victim = Find(target.code)) {
            Strike(source, blow, *victim);
        } else {
            onStruck(source, target,
                     {.damage = DamageNow(source, blow.fired),
                      .strength = source.help.Strength(),
                      .skill = skill});
        }
    }
}

void Field::CastOnSelf(RoomHero& hero, const RoomSkill& skill) {
    constexpr float kPercent = 100.0f;
    const Data::ZarnHeroSlot& cast = skill.cast;
    hero.help.Begin(cast);
    // The caster gets the share for allies as well as his own: 30 and 10 percent give 0.4 of his
    // full health.
    if (const int healed = heal(hero, (cast.healPct + cast.allyHealPct) / kPercent); healed > 0) {
        TellStatus(hero.ent, hero, MpCodes::ST_HEAL, healed);
    }
    if (cast.shieldPct > 0.0f) {
        TellStatus(hero.ent, hero, MpCodes::ST_SHIELD);
    }
    if (cast.reviveSec > 0.0f) {
        TellStatus(hero.ent, hero, MpCodes::ST_IMMORTAL);
    }
    if (cast.evadeSec > 0.0f) {
        hero.dodgeTicks = std::max(hero.dodgeTicks, ToTicks(cast.evadeSec));
    }
    if (cast.cleanse > 0.0f || cast.evadeSec > 0.0f) {
        hero.mover.slw = 0;
    }
    // Shortens the wait of the other slots: with manaPct at 25, 80 ticks left become 60. The skill
    // just cast is left out, or it would shorten its own.
    for (int slot = 0; cast.manaPct > 0.0f && slot < kSlots; ++slot) {
        if (hero.who.skills[slot].id != skill.id) {
            const auto left = static_cast<float>(Cd(hero.mover, slot));
            SetCd(hero.mover, slot, RoundToInt(left * (1.0f - cast.manaPct / kPercent)));
        }
    }
}

void Field::Strike(RoomHero& source, const Blow& blow, RoomHero& victim) {
    // A dodge is asked first because it is announced, while a shield after a respawn or from
    // ShieldEverybody stops the blow silently.
    if (victim.IsDodging()) {
        Announce({.kind = MpCodes::EV_DODGE, .source = source.ent, .target = victim.ent});
        return;
    }
    if (victim.shieldedTicks > 0) {
        return;
    }
    const int damage = DamageNow(source, blow.fired);
    // Asked before the blow changes the victim, so that one that fells him still comes back.
    const bool isReturned = victim.help.Reflects();
    const int taken = Take(victim, static_cast<float>(damage));
    if (taken > 0) {
        Hurt(victim, source.ent, taken);
    } else {
        // A negative loss adds health here. No EV_HIT is sent; the status tells what saved him.
        HurtQuietly(victim, source.ent, taken);
        TellStatus(source.ent, victim, Saviour(taken));
    }
    // A skill stuns and slows even if a shield took all its damage, but not a hero whom it has
    // just felled.
    if (const RoomSkill* skill = source.SkillOf(blow.fired); skill != nullptr && !victim.IsDown()) {
        Afflict(source, *skill, victim);
    }
    // Another foe may have returned the same blow, and felled the striker.
    if (isReturned && !source.IsDown() && source.shieldedTicks == 0) {
        // A share of the full damage, not of what the victim lost, and the striker's own help may
        // soften it. It goes straight to HurtQuietly, so it is not returned a second time.
        const int returned = Withstand(source, RoundToInt(static_cast<float>(damage) * kReflected));
        TellStatus(victim.ent, source, returned > 0 ? MpCodes::ST_REFLECT : Saviour(returned),
                   std::max(returned, 0));
        HurtQuietly(source, victim.ent, returned);
    }
}

/// Both counters go down with the victim's own inputs, and so the victim's client foretells them.
void Field::Afflict(const RoomHero& source, const RoomSkill& skill, RoomHero& victim) {
    if (const int ticks = TicksOnWire(skill.cast.stunSec); ticks > 0) {
        // The longer of the two counts, so a short stun does not cut a long one.
        victim.mover.lck = std::max(victim.mover.lck, ticks);
        TellStatus(source.ent, victim, MpCodes::ST_STUN);
    }
    if (const int ticks = TicksOnWire(skill.cast.slowSec); ticks > 0) {
        victim.mover.slw = std::max(victim.mover.slw, ticks);
        TellStatus(source.ent, victim, MpCodes::ST_SLOW);
    }
}

void Field::Hurt(RoomHero& victim, int source, int damage) {
    Announce({.kind = MpCodes::EV_HIT,
              .source = static_cast<std::uint8_t>(source),
              .target = victim.ent,
              .a = static_cast<std::int16_t>(damage)});
    HurtQuietly(victim, source, damage);
}

// Takes the health without an EV_HIT, and fells the hero at 0. He must not be down already, or his
// death would be announced again and his wait would start anew.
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
    // Comes last, so that the listener finds him down, at 0 health and without blows.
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
    // Goes no further than the target: with 0.1 of the way left, the step is at most 0.1.
    const float length = std::min(speed * ZarnMpCore::DT, way.Length());
    // A Mover for this one step, so that creatures meet the grid just as heroes do.
    ZarnMpCore::Mover body{.x = from.x, .z = from.z, .team = team};
    ZarnMpCore::Move(body, Direction(way), length, field.Grid());
    return body.Place();
}

}  // namespace Orvessa::Keepwright::Server
