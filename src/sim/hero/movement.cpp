/*
 * Decides, ahead of the ordinary unit step, whether the hero's step is already spent, and carries
 * out its dashes. ZarnHeroControl holds a stunned, cast-locked or dashing hero, and otherwise
 * hands a manual one to FollowOrders, which tries the joystick, then the walking goal, then the
 * ordered building. Both kinds of walking go through Walk and Stride, which slide along obstacles.
 * Orders and dash progress live on the unit, so they carry over from one step to the next.
 */
#include "sim/hero/movement.hpp"

#include <algorithm>

#include "sim/paths/routes.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// The least share of a direction along an axis for the hero to slide that way.
constexpr float kSlideShare = 0.2f;
// A waypoint this near counts as passed.
constexpr float kWaypointCells = 0.25f;
constexpr float kGoalCells = 0.2f;
// Below this distance the direction to the aim cannot be had by division.
constexpr float kNoDistance = 0.0001f;
/// How much of the attack interval has passed when an ordered attack begins.
constexpr float kOrderedHeadStart = 0.85f;

/// Where a stride ends, sliding along what blocks it; nothing when it cannot move at all.
/// From inside a blocked cell, every way is open.
std::optional<BattleVector2> Stride(const Terrain& terrain, BattleVector2 from,
                                    BattleVector2 direction, float length) {
    const BattleVector2 next = from + direction * length;
    if (terrain.ZarnWalkable(next) || !terrain.ZarnWalkable(from)) {
        return next;
    }
    // Sliding keeps only one axis of the stride: from (0, 0) along (0.6, 0.8) with length 1, the
    // hero ends at (0.6, 0). The x axis is tried first, even when y has the larger share.
    if (std::abs(direction.x) > kSlideShare && terrain.ZarnWalkable({next.x, from.y})) {
        return BattleVector2{next.x, from.y};
    }
    if (std::abs(direction.y) > kSlideShare && terrain.ZarnWalkable({from.x, next.y})) {
        return BattleVector2{from.x, next.y};
    }
    return std::nullopt;
}

/// False when the way is blocked.
bool Walk(BattleState& battle, Unit& hero, BattleVector2 direction, float length) {
    const std::optional<BattleVector2> next =
        Stride(battle.terrain, hero.position, direction, length);
    if (!next) {
        ++battle.stats.zarnBlockedSteps;
    }
    // Measured before the position is overwritten. A blocked stride falls back to the current
    // position and so counts as zero, which also leaves the hero marked as not moving.
    const float walked = hero.position.DistanceTo(next.value_or(hero.position));
    battle.stats.zarnManualDistance += walked;
    hero.position = next.value_or(hero.position);
    hero.Disengage();
    hero.moving = walked > 0.0f;
    return next.has_value();
}

void WalkByJoystick(BattleState& battle, Unit& hero, float length) {
    const BattleVector2 direction{hero.zarnDirX, hero.zarnDirY};
    const Terrain& terrain = battle.terrain;
    // Counts steps that begin and end on unwalkable ground. Stride lets them through, or a hero
    // caught inside an obstacle could never get out.
    if (!terrain.ZarnWalkable(hero.position) &&
        !terrain.ZarnWalkable(hero.position + direction * length)) {
        ++battle.stats.escapeSteps;
    }
    Walk(battle, hero, direction, length);
}

/// False when the hero has arrived, and still has its step to spend.
bool WalkToGoal(BattleState& battle, Unit& hero, float length) {
    std::vector<BattleVector2>& way = hero.zarnWay;
    // At most one waypoint is dropped per step.
    if (!way.empty() && hero.position.DistanceTo(way.front()) <= kCell * kWaypointCells) {
        way.erase(way.begin());
    }
    const BattleVector2 aim =
        way.empty() ? BattleVector2{hero.zarnGoalX, hero.zarnGoalY} : way.front();
    const float distance = hero.position.DistanceTo(aim);
    // Arrival counts only once the waypoints are used up, so a way that passes close to the goal
    // early does not end the walk.
    if (way.empty() && distance <= kCell * kGoalCells) {
        hero.zarnHasGoal = false;
        hero.moving = false;
        ++battle.stats.zarnIntentArrivals;
        return false;
    }
    if (distance < kNoDistance) {
        hero.moving = false;
    } else if (!Walk(battle, hero, (aim - hero.position) / distance, std::min(distance, length))) {
        // Not even a slide was possible, so the goal is given up instead of being tried again each
        // step. The stride was capped at the remaining distance, so the hero does not overshoot
        // its aim.
        hero.zarnHasGoal = false;
    }
    return true;
}

/// Makes for the building that the hero was told to attack. True when its step is done.
bool PursueIntent(BattleState& battle, int index) {
    Unit& hero = battle._units[index];
    const int intent = hero.zarnIntentB;
    if (ZarnReachTo(hero, battle._buildings[intent]) <= CloseRange(hero)) {
        hero.Halt();
        // The head start is given only when the target changes; giving it again each step would
        // keep resetting the timer. With an attackSpeed of 2 the timer starts at 1.7.
        if (hero.target != intent) {
            hero.target = intent;
            hero.attackTimer = hero.unit.attackSpeed * kOrderedHeadStart;
        }
        // The ordinary step does the attacking, so the hero's step is not yet spent.
        return false;
    }
    if (hero.zarnBodyLock > 0.0) {
        hero.moving = false;
        return true;
    }
    // A target is already being pursued, so the ordinary step carries on with it and no new route
    // is sought.
    if (battle.Stands(hero.target)) {
        return false;
    }
    // The route names its own target, which need not be the ordered building. Once that target has
    // fallen, the check above fails and a new route to the ordered building is sought from where
    // the hero stands.
    if (std::optional<Route> route = GetPathToBuilding(battle, intent, index)) {
        hero.AssignTarget(route->target, std::move(route->path));
    } else {
        hero.Disengage();
        // No route exists, so the order is dropped; otherwise the search would be repeated on each
        // step.
        hero.zarnIntentB = -1;
        ++battle.stats.zarnBlockedSteps;
    }
    return false;
}

bool FollowOrders(BattleState& battle, int index, double dt) {
    Unit& hero = battle._units[index];
    const bool mayWalk = hero.zarnBodyLock <= 0.0 && hero.zarnRoot <= 0.0;
    const float length = GetUnitMoveSpeed(battle, hero) * kCell * static_cast<float>(dt);
    // The joystick outranks a walking goal, and the goal stays stored meanwhile.
    if (mayWalk && (hero.zarnDirX != 0.0f || hero.zarnDirY != 0.0f)) {
        WalkByJoystick(battle, hero, length);
        return true;
    }
    if (mayWalk && hero.zarnHasGoal && WalkToGoal(battle, hero, length)) {
        return true;
    }
    // Reached only when no walking used up the step. The exchange clears the flag, so the attack
    // is broken off once.
    if (std::exchange(hero.zarnStopAfterHit, false)) {
        hero.Disengage();
        hero.attackTimer = 0.0;
    }
    if (battle.Stands(hero.zarnIntentB)) {
        return PursueIntent(battle, index);
    }
    // -1 stands for no order, also after the ordered building has fallen.
    hero.zarnIntentB = -1;
    if (hero.target >= 0) {
        hero.attackTimer = 0.0;
    }
    hero.Disengage();
    return false;
}

}  // namespace

bool ZarnHeroControl(BattleState& battle, int hero, double dt) {
    Unit& unit = battle._units[hero];
    const bool isHeld = unit.zarnStun > 0.0 || unit.zarnCastLock > 0.0 || unit.zarnDashDur > 0.0;
    // While the hero is held its orders are kept but not followed; they take effect once the hold
    // ends.
    if (!isHeld && unit.zarnManual) {
        return FollowOrders(battle, hero, dt);
    }
    const bool cannotWalk = unit.zarnBodyLock > 0.0 || unit.zarnRoot > 0.0;
    // A hero that cannot walk is stopped only if it has a path. Without one the ordinary step
    // still runs, so it can go on attacking from where it stands.
    if (isHeld || (cannotWalk && unit.path)) {
        unit.moving = false;
        return true;
    }
    return false;
}

namespace {

// How far a dash goes, and how long it takes.
constexpr double kStopShortCells = 1.2;
constexpr double kShortestCells = 0.3;
constexpr double kProbeCells = 0.25;
constexpr double kProbeSlack = 0.000001;
constexpr double kShortestSeconds = 0.2;

BattleVector2 LastFreePoint(const Terrain& terrain, BattleVector2 start, BattleVector2 direction,
                            double cells) {
    BattleVector2 end = start;
    // The end is the last free probe before the first blocked one. With 1.1 cells wanted and open
    // ground, the probes at 0.25, 0.5, 0.75 and 1.0 pass and the dash covers 1.0.
    for (double probe = kProbeCells; probe <= cells + kProbeSlack; probe += kProbeCells) {
        const BattleVector2 point = start + direction * (static_cast<float>(probe) * kCell);
        if (terrain.ZarnIsBlockedWorld(point) || !terrain.ZarnWalkable(point)) {
            break;
        }
        end = point;
    }
    return end;
}

}  // namespace

void ZarnStartDash(BattleState& battle, Unit& hero, BattleVector2 target,
                   const Data::ZarnHeroSlot& skill) {
    const BattleVector2 start = hero.position;
    const float distance = start.DistanceTo(target);
    const double wanted =
        std::min<double>(skill.dashCells, static_cast<double>(distance) / kCell - kStopShortCells);
    // Catches non-finite distances as well as targets too near: one 1.4 cells away leaves only 0.2
    // to glide.
    if (!std::isfinite(distance) || wanted < kShortestCells) {
        return;
    }
    const BattleVector2 end =
        LastFreePoint(battle.terrain, start, (target - start) / distance, wanted);
    const double cells = start.DistanceTo(end) / kCell;
    if (cells < kShortestCells) {
        return;
    }

    hero.zarnDashFrom = start;
    hero.zarnDashTo = end;
    hero.zarnDashT = 0.0;
    // The lower bound keeps the duration positive for a skill without a cast time. AdvanceDash
    // divides by it and takes zero to mean that no dash runs.
    hero.zarnDashDur = std::max<double>(kShortestSeconds, skill.castTime);
    hero.Disengage();
    ++battle.stats.zarnDashes;
    battle.stats.zarnDashCellsTotal += cells;
    battle.stats.zarnDashCellsMax = std::max(battle.stats.zarnDashCellsMax, cells);
}

void AdvanceDash(Unit& hero, double dt) {
    if (hero.zarnDashDur <= 0.0) {
        return;
    }
    hero.zarnDashT += dt;
    // Capped at 1 because the interpolation does not clamp; a long frame would otherwise carry the
    // hero past the end.
    const auto share = static_cast<float>(std::min(1.0, hero.zarnDashT / hero.zarnDashDur));
    hero.position = BattleVector2::LerpUnclamped(hero.zarnDashFrom, hero.zarnDashTo, share);
    if (share >= 1.0f) {
        hero.zarnDashDur = 0.0;
    }
}

}  // namespace Orvessa::Keepwright::Sim
