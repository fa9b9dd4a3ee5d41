/*
 * Plays a hero in place of a person, one input per tick. `Think` first decides on a button from
 * the distance to the nearest foe, then on a target, either that foe or the place it was given,
 * and last on a way there that avoids obstacles and mates. How often it presses and how many
 * skills it uses follow from the people in the field, so bots grow with them. Counters for mood,
 * waypoint and detour live on between ticks, so each bot needs its own object.
 */
#include "server/rooms/bot.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/rooms/self_help.hpp"

namespace Orvessa::Keepwright::Server {
using namespace ZarnMpCore;
namespace {

constexpr float kAttackDistance = 2.0f;
constexpr float kChaseDistance = 6.0f;  ///< beyond the reach of a skill that strikes along a line
constexpr int kWaypointTicks = 10;
constexpr int kMoodTicks = 45;

/// The chances of a press in one tick, which make a bot as slow as a person.
constexpr float kAttackChance = 0.5f;
constexpr float kSkillChance = 0.05f;
constexpr float kDashChance = 0.02f;

/// Bots are this quick among heroes of the first level. They get quicker slowly at first, because
/// newcomers rise faster than they learn.
constexpr float kFirstHaste = 0.1f;
constexpr float kSeasonedLevel = 30.0f;  ///< from which they are as quick as they can be

// Squaring the share keeps the early rise slow: level 1 gives 0.1, level 15.5 gives 0.1 + 0.9 *
// 0.25 = 0.325, and level 30 or more gives 1.
float HasteAt(float level) {
    const float share = Clamp((level - 1.0f) / (kSeasonedLevel - 1.0f), 0.0f, 1.0f);
    return kFirstHaste + (1.0f - kFirstHaste) * share * share;
}

}  // namespace

// Frees a bot that is stuck. Every 45th call compares the place with that of the last check; less
// than half a metre of progress starts 15 calls in a random direction. Gives nothing while the
// normal way will do.
std::optional<MpPoint> Detour::Way(Random& random, MpPoint place) {
    constexpr int kCheckTicks = 45;
    constexpr int kTicks = 15;
    constexpr float kLeastProgress = 0.5f;
    if (++checkTicks_ >= kCheckTicks) {
        checkTicks_ = 0;
        // The exchange stores the new place and compares with the old one in one step, so each
        // check measures from the one before.
        if (Distance(std::exchange(checkedPlace_, place), place) < kLeastProgress) {
            way_ = ZarnMpCore::DirectionOf(random.Range(0, 360));
            ticks_ = kTicks;
        }
    }
    if (ticks_ == 0) {
        return std::nullopt;
    }
    --ticks_;
    return way_;
}

namespace {

constexpr float kRoom = 0.9f;  ///< between two who do not stand in each other

/// The nearest mate who leaves that hero no room.
const RoomHero* MateWithin(const Field& field, const RoomHero& hero) {
    const RoomHero* mate = nullptr;
    float gap = kRoom;
    for (const RoomHero& other : field.heroes) {
        const float away = Distance(other.Place(), hero.Place());
        // `gap` starts at `kRoom` and shrinks with every find, so mates farther off never count.
        // The fallen take up no room.
        if (other.ent != hero.ent && other.Team() == hero.Team() && !other.IsDown() && away < gap) {
            mate = &other;
            gap = away;
        }
    }
    return mate;
}

/// Two who stand in the same place go to different sides.
float SideOf(const RoomHero& hero, const RoomHero& mate) {
    return hero.ent < mate.ent ? 1.0f : -1.0f;
}

}  // namespace

// How hard to push the stick to stop near a place, from 0 to 1. With `near` at 1.0, `left` is the
// distance less 0.4: full push from 1.4 metres, half at 0.9, and none below 0.6, which is well
// inside the range and not on its edge.
float PushTo(const RoomHero& hero, MpPoint place, float near) {
    constexpr float kSlowsDown = 1.0f;  // over so many metres
    constexpr float kInside = 0.6f;     // of them at most; the others lie before `near`
    constexpr float kLeast = 0.2f;      // nobody walks so slowly, and he would never stand still
    const float left = Distance(hero.Place(), place) - near + std::min(kInside, near);
    const float push = std::min(left / kSlowsDown, 1.0f);
    return push < kLeast ? 0.0f : push;
}

// A step that makes room for a mate while the hero stands at or near his target; zero when nobody
// is too close.
MpPoint AsideOfMate(const Field& field, const RoomHero& hero, MpPoint place) {
    constexpr float kBesidePlace = 0.4f;
    const RoomHero* mate = MateWithin(field, hero);
    if (mate == nullptr) {
        return {};
    }
    constexpr float kSlowsDown = 0.25f;  // over the last share of the room
    const float side = SideOf(hero, *mate);
    const float gap = Distance(hero.Place(), mate->Place());
    // Full push up to a gap of 0.675 metres, half at about 0.79, and none at 0.9, so two mates
    // drift apart without a jerk.
    const float push = std::min(1.0f, (1.0f - gap / kRoom) / kSlowsDown);
    const MpPoint fromMate = Direction(hero.Place() - mate->Place());
    if (Distance(hero.Place(), place) < kBesidePlace) {
        // At the place itself he backs straight away from the mate. Two on the very same spot have
        // no such direction, and `side` sends them opposite ways.
        return (fromMate == MpPoint() ? MpPoint{side, 0.0f} : fromMate) * push;
    }
    const MpPoint outward = Direction(hero.Place() - place);
    // At right angles to the line from the target, so he circles it and keeps his distance.
    const MpPoint round{outward.z, -outward.x};
    const float along = Dot(fromMate, round);
    constexpr float kInLine = 0.1f;
    // He goes round on the side where he already stands. Almost in line with the mate, that sign
    // would be chance, so the entity numbers decide and the two choose differently.
    return round * std::copysign(push, std::abs(along) < kInLine ? side : along);
}

MpPoint PastMate(const Field& field, const RoomHero& hero, MpPoint way) {
    const RoomHero* mate = MateWithin(field, hero);
    if (mate == nullptr) {
        return way;
    }
    constexpr float kInLine = 0.1f;
    const MpPoint fromMate = hero.Place() - mate->Place();
    const MpPoint across{way.z, -way.x};
    const float along = Dot(fromMate, across);
    const float side = std::abs(along) < kInLine ? SideOf(hero, *mate) : std::copysign(1.0f, along);
    // Bends the way more the closer the mate is: at no distance the sideways part weighs as much
    // as the way itself, at 0.45 metres half as much.
    return Direction(way + across * (side * (1.0f - fromMate.Length() / kRoom)));
}

// Takes the measure of the people in the field: with levels 1 and 30 the average is 15.5, and bots
// get a haste of 0.325. With nobody there, the defaults apply.
BotPractice PracticeOf(const Field& field, const RoomHero& bot) {
    int people = 0;
    int skills = 0;
    int levels = 0;
    for (const RoomHero& hero : field.heroes) {
        if (hero.who.IsPerson()) {
            ++people;
            skills += hero.who.KnownSkills();
            levels += hero.who.level;
        }
    }
    if (people == 0) {
        return {};
    }
    const auto average = [people](int sum) {
        return static_cast<float>(sum) / static_cast<float>(people);
    };
    // A person's hero keeps the number of skills that person knows; a real bot gets the rounded
    // average.
    return {.skills = bot.who.IsPerson() ? bot.who.KnownSkills() : RoundToInt(average(skills)),
            .haste = HasteAt(average(levels))};
}

namespace {

bool IsWorthCasting(const RoomHero& hero, int slot, float foeDistance) {
    constexpr float kEngaged = 3.5f;
    constexpr float kInDanger = 8.0f;
    const RoomSkill& skill = hero.who.skills[slot];
    if (!skill.Helps()) {
        return foeDistance < SafeReachOf(slot);
    }
    const MpSelf self{
        .health = static_cast<float>(hero.health) / static_cast<float>(hero.maxHealth),
        .isEngaged = foeDistance < kEngaged,
        .isSpent = CoolingSkills(hero.mover) >= hero.who.KnownSkills() - 1};
    return foeDistance < kInDanger && IsWorthCastingOnSelf(self, skill.cast);
}

}  // namespace

// At most one button comes out. Lower slots are asked first, and an attack is considered only when
// no skill was pressed. Carrying rules out skills but not attacks.
std::uint8_t PressForFoe(Random& random, const RoomHero& hero, float foeDistance,
                         const BotPractice& practice) {
    if (!hero.mover.carry) {
        for (int slot = 0; slot < practice.skills; ++slot) {
            if (Cd(hero.mover, slot) == 0 && IsWorthCasting(hero, slot, foeDistance) &&
                random.Chance(kSkillChance * practice.haste)) {
                return Button::Skill(slot);
            }
        }
    }
    const bool attacks =
        foeDistance < kAttackDistance && random.Chance(kAttackChance * practice.haste);
    return attacks ? Button::kAttack : 0;
}

Input Bot::Think(Field& field, const RoomHero& hero, const BotAim& aim) {
    if (hero.IsDown()) {
        return {};
    }
    const RoomHero* foe = field.NearestFoe(hero);
    // Without a foe the distance is too large for any reach, which is why `foe` can be used below
    // wherever a distance test has passed.
    const float foeDistance = foe != nullptr ? Distance(hero.Place(), foe->Place()) : 1e9f;
    const BotPractice practice = PracticeOf(field, hero);
    const std::uint8_t buttons = PressForFoe(field.random, hero, foeDistance, practice);
    // A skill goes out with the stick towards the foe, and walking waits for the next tick.
    if (buttons != 0 && buttons != Button::kAttack) {
        return PushStick(Direction(foe->Place() - hero.Place()), buttons);
    }

    // The mood is asked first so that its counter runs on every call that gets here, even when
    // chasing is not allowed.
    const bool chases =
        FeelsLikeChasing(field.random) && aim.mayChase && foeDistance < kChaseDistance;
    const MpPoint target = chases ? foe->Place() : aim.place;
    // In a chase this makes 1.2, and 1.4 with the margin below: he slows from 1.8 metres and
    // stands at 1.0, inside the attack distance of 2.
    const float near = chases ? kAttackDistance * 0.6f : aim.near;
    const float push = PushTo(hero, target, near + 0.2f);
    // A bot that stands does not steer, so standing still on purpose is not counted as being
    // stuck.
    const MpPoint way = push > 0.0f ? Steer(field, hero, target) : MpPoint();
    if (push < 1.0f) {
        const MpPoint aside = buttons == 0 ? AsideOfMate(field, hero, target) : MpPoint();
        return PushStick(way * push + aside, buttons);
    }
    // Dashes only when the target lies farther off than a dash carries, so as not to overshoot it.
    const bool dashes = !hero.mover.carry && field.random.Chance(kDashChance * practice.haste) &&
                        Distance(hero.Place(), target) > DASH_T * DASH_STEP;
    return PushStick(PastMate(field, hero, way),
                     dashes ? static_cast<std::uint8_t>(buttons | Button::kDash) : buttons);
}

// Draws a new mood at even odds every 45 calls and keeps it in between, so he does not waver from
// tick to tick.
bool Bot::FeelsLikeChasing(Random& random) {
    if (--moodTicks_ <= 0) {
        moodTicks_ = kMoodTicks;
        chases_ = random.Chance(0.5f);
    }
    return chases_;
}

// A detour goes before everything else. Without a grid he only avoids rocks; with one he follows
// waypoints.
MpPoint Bot::Steer(Field& field, const RoomHero& hero, MpPoint target) {
    if (const std::optional<MpPoint> away = detour_.Way(field.random, hero.Place())) {
        return *away;
    }
    if (field.Grid() == nullptr) {
        return Direction(AvoidRocks(hero.Place(), target - hero.Place()));
    }
    constexpr float kThere = 0.1f;  // metres
    // The path is searched again every 10 calls, or sooner on arrival, which spares a search per
    // tick. Without a path step he heads straight for the target.
    if (--waypointTicks_ <= 0 || Distance(hero.Place(), waypoint_) < kThere) {
        waypointTicks_ = kWaypointTicks;
        waypoint_ = field.Grid()->PathStep(hero.Place(), target, hero.Team()).value_or(target);
    }
    const MpPoint way = waypoint_ - hero.Place();
    // Half a tick's walk from the waypoint, the stick is pushed half.
    return Direction(way) * std::min(1.0f, way.Length() / (SPEED * DT));  // and not past it
}

}  // namespace Orvessa::Keepwright::Server
