#include "sim/step/unit_step.hpp"

#include "sim/hero/movement.hpp"
#include "sim/paths/reach.hpp"
#include "sim/paths/routes.hpp"
#include "sim/step/healers.hpp"
#include "sim/step/targeting.hpp"
#include "sim/step/unit_attack.hpp"
#include "sim/step/unit_powers.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr float kSnapCells = 0.05f;
/// The hero may start a path anywhere in its cell; it catches up at this pace instead of jumping.
constexpr float kHeroCatchUp = 1.5f;

void ZarnDropDeadTarget(BattleState& battle, Unit& unit) {
    if (unit.target >= 0 && !battle.Stands(unit.target)) {
        unit.Disengage();
        ++battle.stats.deadTargetsDropped;
    }
}

/// Keeps a unit on the heels of a hero building. It plans anew only when that changes its cell.
void ZarnFollowMaster(BattleState& battle, int index) {
    Unit& unit = battle._units[index];
    if (unit.target < 0 || !battle._buildings[unit.target].IsZarnMaster()) {
        return;
    }
    const Building& master = battle._buildings[unit.target];
    if (IsBuildingInRange(unit, master)) {
        unit.Halt();
    } else if (master.Origin() != BattleVector2Int{unit.zarnChaseX, unit.zarnChaseY}) {
        unit.zarnChaseX = master.building.x;
        unit.zarnChaseY = master.building.y;
        if (std::optional<Route> route = GetPathToBuilding(battle, unit.target, index)) {
            unit.StartPath(std::move(route->path));
        }
    }
}

/// Spends time on the path, and gives what is left of the step.
double AdvancePathTime(Unit& unit, float speed, double dt) {
    const double remaining = unit.pathTime - unit.pathTraveledTime;
    if (dt > remaining) {
        unit.pathTraveledTime = unit.pathTime;
        return dt - remaining;
    }
    const double pace =
        speed == unit.unit.moveSpeed ? 1.0 : static_cast<double>(speed) / unit.unit.moveSpeed;
    unit.pathTraveledTime = Clamp(unit.pathTraveledTime + pace * dt, 0.0, unit.pathTime);
    return 0.0;
}

BattleVector2 NextPoint(const Unit& unit, float speed) {
    const BattleVector2 next = GetPathPosition(
        unit.path->points, static_cast<float>(unit.pathTraveledTime / unit.pathTime));
    if (!unit.ZarnHasSlots()) {
        return next;
    }
    const float limit = speed * kCell * Data::battleFrameRate * kHeroCatchUp;
    const float distance = unit.position.DistanceTo(next);
    return distance > limit ? BattleVector2::LerpUnclamped(unit.position, next, limit / distance)
                            : next;
}

/// Gives what is left of the step.
double FollowPath(BattleState& battle, Unit& unit, double dt) {
    if (!battle.Stands(unit.target)) {
        unit.Disengage();
        return dt;
    }
    unit.moving = true;
    const float speed = GetUnitMoveSpeed(battle, unit);
    const double left = AdvancePathTime(unit, speed, dt);
    if (unit.path->points.empty()) {
        unit.Halt();
        ++battle.stats.emptyPaths;
        return left;
    }

    unit.position = NextPoint(unit, speed);
    const BattleVector2 end = GridToWorldPosition(unit.path->points.back());
    if (unit.unit.attackRange > 0.0f && IsBuildingInRange(unit, battle._buildings[unit.target])) {
        unit.path.reset();
    } else if (unit.position.DistanceTo(end) <= kCell * kSnapCells) {
        unit.position = end;
        unit.Halt();
    }
    return left;
}

/// A wall is worth nothing once the building behind it has fallen.
bool IsTargetGone(const BattleState& battle, const Unit& unit) {
    const Building& target = battle._buildings[unit.target];
    return !target.IsStanding() ||
           (target.IsWall() && unit.mainTarget >= 0 && !battle.Stands(unit.mainTarget));
}

/// Walks and attacks with the time in `dt`, leaving in it what remains. False when the unit is
/// left idle and free to look for a target.
bool Act(BattleState& battle, int index, double& dt) {
    Unit& unit = battle._units[index];
    ZarnDropDeadTarget(battle, unit);
    if (unit.ZarnHasSlots() && ZarnHeroControl(battle, index, dt)) {
        return true;
    }
    ZarnFollowMaster(battle, index);
    ZarnBreachRepath(battle, index);

    if (unit.path) {
        dt = FollowPath(battle, unit, dt);
    }
    if (unit.target >= 0 && IsTargetGone(battle, unit)) {
        unit.moving = false;
        unit.target = -1;
    } else if (unit.target >= 0 && !unit.path) {
        unit.moving = false;
        AttackTarget(battle, index, dt);
    }
    return unit.target >= 0 || unit.zarnManual;
}

}  // namespace

void HandleUnit(BattleState& battle, int unit, double dt) {
    Unit& actor = battle._units[unit];
    if (IsHealer(actor)) {
        HandleHealer(battle, actor, dt);
        return;
    }
    while (!Act(battle, unit, dt)) {
        actor.moving = false;
        if (actor.unit.id == Data::UnitID::chuongmon) {
            ++battle.stats.zarnHeroAutoTargets;
        }
        FindTargets(battle, unit);
        // With a new target, it spends the rest of the step at once.
        if (actor.target < 0 || !(dt > 0.0)) {
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright::Sim
