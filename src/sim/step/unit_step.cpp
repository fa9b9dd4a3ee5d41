/*
 * Carries one unit through a step of the battle. HandleUnit sends healers to HandleHealer and lets
 * the others alternate between Act, which walks and attacks, and FindTargets, which gives an idle
 * unit a new building. Act takes the time by reference and leaves what the walk did not use, so
 * one step can hold the end of a path and an attack. For a healer, target is an index into the
 * units; for the others it is an index into the buildings.
 */
#include "sim/step/unit_step.hpp"

#include "sim/damage/statuses.hpp"
#include "sim/hero/movement.hpp"
#include "sim/paths/routes.hpp"
#include "sim/state/building.hpp"
#include "sim/step/projectiles.hpp"
#include "sim/step/unit_attack.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// ---- How a unit without a target picks a building

void ListUnitTargets(const BattleState& battle, Unit& unit) {
    // Cleared first, since the lists stay on the unit between searches and would otherwise keep
    // fallen buildings and old distances.
    unit.defenceTargets.clear();
    unit.resourceTargets.clear();
    unit.otherTargets.clear();
    for (const int index : battle.targetable) {
        const Building& building = battle._buildings[index];
        const Data::BuildingID kind = building.building.id;
        if (!building.IsStanding()) {
            continue;
        }
        // A kind that is both a defence and a resource building lands among the defences.
        TargetList& group = ZarnIsDefense(kind)        ? unit.defenceTargets
                            : IsResourceBuilding(kind) ? unit.resourceTargets
                                                       : unit.otherTargets;
        group.push_back({index, building.worldCenterPosition.DistanceTo(unit.position)});
    }
}

// A preference yields only when its list is empty: a unit that prefers defences passes nearer
// buildings by as long as one defence is listed.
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
    // Reads the first entry unchecked, so callers must pass a list with at least one.
    TargetCandidate nearest = targets.front();
    for (const TargetCandidate& target : targets) {
        // With distances 5, 3 and 3 the third entry wins, so the order of battle.targetable
        // decides ties. Changing it to a strict comparison would change which building is chosen.
        if (target.distance <= nearest.distance) {
            nearest = target;
        }
    }
    return nearest.building;
}

void AssignTarget(BattleState& battle, int index, const TargetList& targets) {
    Unit& unit = battle._units[index];
    if (unit.unit.priority == Data::TargetPriority::walls) {
        // A unit that prefers walls tries for one first, and goes on to the nearest building when
        // no such route exists.
        if (std::optional<Route> route = GetPathToWall(battle, index, targets)) {
            unit.AssignTarget(route->target, std::move(route->path));
            return;
        }
    }
    if (std::optional<Route> route = GetPathToBuilding(battle, Nearest(targets), index)) {
        unit.AssignTarget(route->target, std::move(route->path));
        ++battle.stats.targetsAssigned;
    } else {
        // The unit is left as it was. If it had no target, HandleUnit ends its step, and the
        // search is made again on a later one.
        ++battle.stats.pathFailures;
    }
}

/// Assigns the nearest building of the unit's preferred group, or else of any, and the way there.
void FindTargets(BattleState& battle, int unit) {
    Unit& seeker = battle._units[unit];
    // Such a unit never gets a target here, and its lists stay untouched.
    if (seeker.unit.priority == Data::TargetPriority::none) {
        return;
    }
    ListUnitTargets(battle, seeker);
    if (const TargetList targets = PreferredTargets(seeker); !targets.empty()) {
        AssignTarget(battle, unit, targets);
    }
}

// ---- A healer, which goes straight to the nearest hurt ally, over walls and all

bool IsHealer(const Unit& unit) {
    return unit.unit.id == Data::UnitID::healer || unit.unit.id == Data::UnitID::ysu;
}

void FindHealerTargets(const BattleState& battle, Unit& healer) {
    constexpr float kFarthest = 99999.0f;
    // Stays -1 when nobody needs healing, and the healer's target is then left alone.
    int patient = -1;
    float nearest = kFarthest;
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& other = battle._units[index];
        // The healer is told apart by address, so it never picks itself. Flying allies are passed
        // over too.
        if (&other == &healer || !CanGainHealth(battle, other) || other.IsFlying()) {
            continue;
        }
        // Strictly nearer, so the earlier of two equally near allies is kept, the reverse of
        // Nearest.
        if (const float distance = other.position.DistanceTo(healer.position); distance < nearest) {
            patient = index;
            nearest = distance;
        }
    }
    if (patient >= 0) {
        healer.AssignHealerTarget(patient, nearest + kCell);
    }
}

// The patient gets the full amount, and others around it a share that depends on their distance.
// The healer's target must be valid.
void HealByTouch(BattleState& battle, const Unit& healer, float amount) {
    Unit& patient = battle._units[healer.target];
    patient.Heal(amount);
    for (Unit& other : battle._units) {
        // The splash range is that of the unit being healed.
        const float splash = other.unit.splashRange;
        const float distance = other.position.DistanceTo(patient.position);
        // The patient has already been healed in full and the healer gains nothing. A unit with a
        // splash range of 0 never passes, as no distance is below 0.
        if (&other != &healer && &other != &patient && distance < splash * kCell) {
            other.Heal(amount * SplashShare(distance, splash));
        }
    }
}

void Treat(BattleState& battle, Unit& healer, double dt) {
    // The timer runs only while the patient is in range, since HandleHealer calls this nowhere
    // else. What was gathered is kept during a walk.
    healer.attackTimer += dt;
    if (healer.attackTimer < healer.unit.attackSpeed) {
        return;
    }
    healer.attackTimer -= healer.unit.attackSpeed;
    const float amount = GetUnitDamage(battle, healer);
    if (healer.IsRanged()) {
        // The heal flag marks the shot as healing, and its target is a unit here. The amount is
        // fixed at launch.
        Launch(
            battle,
            {.target = healer.target, .damage = amount, .heal = true, .position = healer.position},
            battle._units[healer.target].position, healer.unit.rangedSpeed);
    } else {
        HealByTouch(battle, healer, amount);
    }
    // No building is involved, so 0 stands in the place where AttackTarget passes the building's
    // id.
    Raise(healer.callbacks.attackCallback, healer.unit.databaseID, 0);
}

void HandleHealer(BattleState& battle, Unit& healer, double dt) {
    healer.moving = false;
    // Checked on each step, so a patient that can gain no more health is dropped and another is
    // sought at once.
    if (healer.target < 0 || !CanGainHealth(battle, battle._units[healer.target])) {
        healer.target = -1;
        FindHealerTargets(battle, healer);
    }
    if (healer.target < 0) {
        return;
    }
    const BattleVector2 patient = battle._units[healer.target].position;
    const float distance = healer.position.DistanceTo(patient);
    if (distance + kCell <= healer.unit.attackRange) {
        // At distance zero there is nowhere to go, and the test keeps the division below defined.
        Treat(battle, healer, dt);
    } else if (distance > 0.0f) {
        healer.moving = true;
        const float step = GetUnitMoveSpeed(battle, healer) * static_cast<float>(dt) * kCell;
        // The step is turned into a share of the distance: 0.5 out of 4 moves the healer an eighth
        // of the way.
        healer.position = BattleVector2::LerpUnclamped(healer.position, patient, step / distance);
    }
}

// ---- Walking and attacking

void ZarnDropDeadTarget(BattleState& battle, Unit& unit) {
    // Act runs this before anything else, so the steps after it do not follow or plan towards a
    // fallen building.
    if (unit.target >= 0 && !battle.Stands(unit.target)) {
        unit.Disengage();
        ++battle.stats.deadTargetsDropped;
    }
}

/// Keeps a unit on the heels of a hero building. It plans anew only when that changes its cell.
void ZarnFollowMaster(BattleState& battle, int index) {
    Unit& unit = battle._units[index];
    // The order of the tests matters: the index is used only once it is known not to be negative.
    if (unit.target < 0 || !battle._buildings[unit.target].IsZarnMaster()) {
        return;
    }
    const Building& master = battle._buildings[unit.target];
    if (IsBuildingInRange(unit, master)) {
        unit.Halt();
    } else if (master.Origin() != BattleVector2Int{unit.zarnChaseX, unit.zarnChaseY}) {
        // The cell is stored before the route is sought. If none is found, the old path stays, and
        // the search is not repeated until the building changes its cell.
        unit.zarnChaseX = master.building.x;
        unit.zarnChaseY = master.building.y;
        if (std::optional<Route> route = GetPathToBuilding(battle, unit.target, index)) {
            unit.StartPath(std::move(route->path));
        }
    }
}

constexpr float kSnapCells = 0.05f;
/// The hero may start a path anywhere in its cell; it catches up at this pace instead of jumping.
constexpr float kHeroCatchUp = 1.5f;

/// Spends time on the path, and gives what is left of the step.
double AdvancePathTime(Unit& unit, float speed, double dt) {
    const double remaining = unit.pathTime - unit.pathTraveledTime;
    // The path ends within this step. With 0.02 s to go and a step of 0.05 s, 0.03 s comes back
    // for attacking.
    if (dt > remaining) {
        unit.pathTraveledTime = unit.pathTime;
        return dt - remaining;
    }
    // Path time is counted at the unit's own speed, so a changed speed stretches or shrinks the
    // step: 3 against 2 turns 0.05 s into 0.075 s. The equal case avoids rounding, and a division
    // by zero when both are 0.
    const double pace =
        speed == unit.unit.moveSpeed ? 1.0 : static_cast<double>(speed) / unit.unit.moveSpeed;
    // The clamp keeps a raised pace from running past the end of the path.
    unit.pathTraveledTime = Clamp(unit.pathTraveledTime + pace * dt, 0.0, unit.pathTime);
    return 0.0;
}

BattleVector2 NextPoint(const Unit& unit, float speed) {
    // The place on the path follows from the share of its time that has passed, not from the
    // unit's last position.
    const BattleVector2 next = GetPathPosition(
        unit.path->points, static_cast<float>(unit.pathTraveledTime / unit.pathTime));
    // Other units are put straight on the path.
    if (!unit.ZarnHasSlots()) {
        return next;
    }
    const float limit = speed * kCell * Data::battleFrameRate * kHeroCatchUp;
    const float distance = unit.position.DistanceTo(next);
    // The share is below 1 whenever the limit applies, so the unit does not overshoot the point it
    // is catching up with.
    return distance > limit ? BattleVector2::LerpUnclamped(unit.position, next, limit / distance)
                            : next;
}

/// Gives what is left of the step.
double FollowPath(BattleState& battle, Unit& unit, double dt) {
    // The whole step is given back, so that Act can let the unit look for another target without
    // losing time.
    if (!battle.Stands(unit.target)) {
        unit.Disengage();
        return dt;
    }
    unit.moving = true;
    const float speed = GetUnitMoveSpeed(battle, unit);
    const double left = AdvancePathTime(unit, speed, dt);
    // Must come before the position is worked out, since back() needs at least one point.
    if (unit.path->points.empty()) {
        unit.Halt();
        ++battle.stats.emptyPaths;
        return left;
    }

    unit.position = NextPoint(unit, speed);
    const BattleVector2 end = GridToWorldPosition(unit.path->points.back());
    // A unit with a range stops as soon as the building is within it, while one with range 0 walks
    // to the end. Dropping the path is what lets Act attack in the same step.
    if (unit.unit.attackRange > 0.0f && IsBuildingInRange(unit, battle._buildings[unit.target])) {
        unit.path.reset();
    } else if (unit.position.DistanceTo(end) <= kCell * kSnapCells) {
        // Set exactly on the end once within 0.05 cells, so small rounding errors do not remain.
        unit.position = end;
        unit.Halt();
    }
    return left;
}

/// A wall is worth nothing once the building behind it has fallen.
bool IsTargetGone(const BattleState& battle, const Unit& unit) {
    const Building& target = battle._buildings[unit.target];
    // A wall with no mainTarget was chosen for its own sake and counts only by whether it stands.
    // The target index must not be negative.
    return !target.IsStanding() ||
           (target.IsWall() && unit.mainTarget >= 0 && !battle.Stands(unit.mainTarget));
}

/// Walks and attacks with the time in `dt`, leaving in it what remains. False when the unit is
/// left idle and free to look for a target.
bool Act(BattleState& battle, int index, double& dt) {
    Unit& unit = battle._units[index];
    ZarnDropDeadTarget(battle, unit);
    // When this returns true, the step is spent and the automatic following, walking and attacking
    // below are skipped.
    if (unit.ZarnHasSlots() && ZarnHeroControl(battle, index, dt)) {
        return true;
    }
    ZarnFollowMaster(battle, index);
    ZarnBreachRepath(battle, index);

    if (unit.path) {
        // From here on dt is only what the walk left over. It is often 0, and the attack timer
        // then gains nothing.
        dt = FollowPath(battle, unit, dt);
    }
    // Comes after the walk and before the attack, so no blow goes to a fallen building or a
    // pointless wall. Clearing the target makes the result false, which leads to a new search.
    if (unit.target >= 0 && IsTargetGone(battle, unit)) {
        unit.moving = false;
        unit.target = -1;
    } else if (unit.target >= 0 && !unit.path) {
        unit.moving = false;
        AttackTarget(battle, index, dt);
    }
    // A unit under manual control counts as busy even without a target, so HandleUnit does not
    // choose one for it.
    return unit.target >= 0 || unit.zarnManual;
}

}  // namespace

float GetUnitDamage(const BattleState& battle, const Unit& unit) {
    float damage = unit.unit.damage;
    for (const Spell& spell : battle._spells) {
        if (spell.IsActive(Data::SpellID::rage)) {
            // Each active rage adds its share of the base damage, and the unit's own buff then
            // multiplies the sum. A base of 20 with one rage of 0.5 and a buff of 0.2 gives 30,
            // then 36.
            damage += unit.unit.damage * spell.Row().pulsesValue;
        }
    }
    return unit.zarnBuffT > 0.0 ? damage * (1.0f + unit.zarnBuffPct) : damage;
}

float GetUnitMoveSpeed(const BattleState& battle, const Unit& unit) {
    float speed = unit.unit.moveSpeed;
    for (const Spell& spell : battle._spells) {
        if (spell.IsActive(Data::SpellID::rage)) {
            // Speed gains are added as they stand, not as a share of the base. The slow and the
            // unit's own buff come afterwards: 2 with a haste of 1 is 3, slowed 1.5, and with a
            // buff of 0.2 it is 1.8.
            speed += spell.Row().pulsesValue2;
        } else if (spell.IsActive(Data::SpellID::haste)) {
            speed += spell.Row().pulsesValue;
        }
    }
    if (unit.zarnSlow > 0.0) {
        speed *= 0.5f;
    }
    return unit.zarnMoveBuffT > 0.0 ? speed * (1.0f + unit.zarnMoveBuffPct) : speed;
}

void HandleUnit(BattleState& battle, int unit, double dt) {
    Unit& actor = battle._units[unit];
    // Healers must leave before the loop, since Act would read their target as a building.
    if (IsHealer(actor)) {
        HandleHealer(battle, actor, dt);
        return;
    }
    // Each further round needs both a new target and time left. The loop ends when Act reports the
    // unit busy, the search finds nothing, or the step is used up.
    while (!Act(battle, unit, dt)) {
        actor.moving = false;
        if (actor.unit.id == Data::UnitID::chuongmon) {
            // Counts searches, whether or not they find a target.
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
