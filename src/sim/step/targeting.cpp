/*
 * Chooses a building for a unit and plans the way to it. FindTargets sorts the standing buildings
 * into three lists kept on the unit, takes the list that suits its priority, and AssignTarget asks
 * for a route. The lists are rebuilt on each call, so their distances hold only for where the unit
 * stands then.
 */
#include "sim/step/targeting.hpp"

#include "sim/paths/routes.hpp"
#include "sim/state/building_groups.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

void ListUnitTargets(const BattleState& battle, Unit& unit) {
    unit.defenceTargets.clear();
    unit.resourceTargets.clear();
    unit.otherTargets.clear();
    for (const int index : battle.targetable) {
        const Building& building = battle._buildings[index];
        const Data::BuildingID kind = building.building.id;
        if (!building.IsStanding()) {
            continue;
        }
        // The defence test comes first and decides for a kind that would pass both.
        TargetList& group = ZarnIsDefense(kind)        ? unit.defenceTargets
                            : IsResourceBuilding(kind) ? unit.resourceTargets
                                                       : unit.otherTargets;
        group.push_back({index, building.worldCenterPosition.DistanceTo(unit.position)});
    }
}

// Falls back to all targets when the preferred list is empty, and for priorities without a list,
// such as walls.
TargetList PreferredTargets(const Unit& unit) {
    if (unit.unit.priority == Data::TargetPriority::defenses && !unit.defenceTargets.empty()) {
        return unit.defenceTargets;
    }
    if (unit.unit.priority == Data::TargetPriority::resources && !unit.resourceTargets.empty()) {
        return unit.resourceTargets;
    }
    return unit.GetAllTargets();
}

/// Of equally near ones, the last.
int Nearest(const TargetList& targets) {
    // The list must not be empty; FindTargets checks that.
    TargetCandidate nearest = targets.front();
    for (const TargetCandidate& target : targets) {
        if (target.distance <= nearest.distance) {
            nearest = target;
        }
    }
    return nearest.building;
}

void AssignTarget(BattleState& battle, int index, const TargetList& targets) {
    Unit& unit = battle._units[index];
    if (unit.unit.priority == Data::TargetPriority::walls) {
        if (std::optional<Route> route = GetPathToWall(battle, index, targets)) {
            unit.AssignTarget(route->target, std::move(route->path));
            return;
        }
    }
    // Also reached when no way to a wall was found. Only the nearest building is tried, by
    // straight distance; without a route the unit keeps the target it had.
    if (std::optional<Route> route = GetPathToBuilding(battle, Nearest(targets), index)) {
        unit.AssignTarget(route->target, std::move(route->path));
        ++battle.stats.targetsAssigned;
    } else {
        ++battle.stats.pathFailures;
    }
}

}  // namespace

void FindTargets(BattleState& battle, int unit) {
    Unit& seeker = battle._units[unit];
    if (seeker.unit.priority == Data::TargetPriority::none) {
        return;
    }
    ListUnitTargets(battle, seeker);
    if (const TargetList targets = PreferredTargets(seeker); !targets.empty()) {
        AssignTarget(battle, unit, targets);
    }
}

}  // namespace Orvessa::Keepwright::Sim
