/*
 * Runs one defence for one step: it keeps or drops its target, finds another and shoots.
 * HandleBuilding lets Engage deal with the current target, and if none is left,
 * FindTargetForBuilding picks the best candidate and Engage runs on that. Attack turns the elapsed
 * time into shots, and Fire delivers each as a projectile or a direct hit. A target is an index
 * into battle._units, or -1 for none, so units must keep their places while a defence aims at
 * them.
 */
#include "sim/step/defences.hpp"

#include <algorithm>
#include <utility>

#include "sim/damage/statuses.hpp"
#include "sim/step/projectiles.hpp"
#include "sim/step/spells.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Keeps a record with next to no time between its shots from stalling the frame.
constexpr int kMostShotsAFrame = 100;

bool IsUnitInRange(const Unit& unit, const Building& defence) {
    const Data::Building& record = defence.building;
    const float distance = defence.worldCenterPosition.DistanceTo(unit.position);
    // Without the test for a positive blind range, a defence that has none would refuse a unit
    // exactly at its centre.
    return distance <= record.radius * kCell &&
           !(record.blindRange > 0.0f && distance <= record.blindRange);
}

bool IsExposed(const Unit& unit, const Building& defence) {
    return unit.IsAlive() && IsUnitInRange(unit, defence) && !unit.IsBurrowing();
}

bool IsCandidate(const BattleState& battle, const Unit& unit, const Building& defence) {
    using enum Data::BuildingTargetType;
    // Refuses just the mismatches: a ground defence for a flier, an air defence for any other
    // unit. Another target type accepts both.
    return IsExposed(unit, defence) &&
           defence.building.targetType != (unit.IsFlying() ? ground : air) &&
           IsUnitCanBeSeen(battle, unit);
}

/// Whether the defence aims at crowds.
bool ZarnIsAoe(const BattleState& battle, const Data::Building& record) {
    return battle.switches.zarnAoeClusterTargeting && record.splashRange > 0.0f &&
           record.zarnTag == Data::BuildingTag::kOrdinary && record.id != Data::BuildingID::guard;
}

/// The living units on the ground within `splash` of this one, itself included.
int ZarnClusterCount(const BattleState& battle, const Unit& unit, float splash) {
    return static_cast<int>(std::ranges::count_if(battle._units, [&](const Unit& other) {
        return other.IsAlive() && other.position.DistanceTo(unit.position) <= kCell * splash &&
               !other.IsFlying();
    }));
}

/// Lower is better: the thickest crowd, for a cannon the most health, and then the nearest.
std::pair<float, float> Rank(const BattleState& battle, const Unit& unit, const Building& defence) {
    const Data::Building& record = defence.building;
    const float distance = defence.worldCenterPosition.DistanceTo(unit.position);
    if (ZarnIsAoe(battle, record)) {
        // Negated so that more units rank lower: {-5, 8} beats {-3, 2} although it is farther.
        // Each candidate scans all units, so 100 candidates among 100 units take 10,000 checks.
        return {static_cast<float>(-ZarnClusterCount(battle, unit, record.splashRange)), distance};
    }
    // For a cannon, 900 health gives -900 and beats 400. For the others, distance fills both
    // places.
    return {record.id == Data::BuildingID::cannon ? -unit.health : distance, distance};
}

int BestTarget(const BattleState& battle, const Building& defence) {
    int best = -1;
    std::pair<float, float> bestRank;
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& unit = battle._units[index];
        if (!IsCandidate(battle, unit, defence)) {
            continue;
        }
        // The first candidate is taken whatever its rank, since bestRank starts at zeros that a
        // positive distance could not beat. The strict comparison leaves a tie to the lower index,
        // which keeps the choice repeatable.
        if (const auto rank = Rank(battle, unit, defence); best < 0 || rank < bestRank) {
            best = index;
            bestRank = rank;
        }
    }
    return best;
}

bool FindTargetForBuilding(const BattleState& battle, Building& defence) {
    defence.target = BestTarget(battle, defence);
    if (defence.target >= 0) {
        // A full interval is already on the timer, so the first shot comes in the step that finds
        // the target, unless the defence is frozen.
        defence.attackTimer = defence.building.speed;
    }
    return defence.target >= 0;
}

// Leaves attackTimer alone, so moving to a thicker crowd earns no extra shot. With no candidate,
// the old target stays.
void ZarnRetargetAoe(const BattleState& battle, Building& defence) {
    if (const int best = BestTarget(battle, defence); best >= 0) {
        defence.target = best;
    }
}

// Needs a target of 0 or more, because it indexes the units without a check.
void Fire(BattleState& battle, int index) {
    Building& defence = battle._buildings[index];
    const Data::Building& record = defence.building;
    const std::string source = ZarnDefKey(record);
    const float damage = record.damage * ZarnWeakMul(defence);
    if (record.radius > 0.0f && record.rangedSpeed > 0.0f) {
        if (ZarnIsAoe(battle, record)) {
            // Must come before the shot is built, which copies the target's index.
            ZarnRetargetAoe(battle, defence);
        }
        Projectile shot{.target = defence.target,
                        .damage = damage,
                        .splash = record.splashRange,
                        .zarnSrc = source,
                        .zarnAtkBld = index,
                        .position = defence.worldCenterPosition};
        Launch(battle, std::move(shot), battle._units[defence.target].position, record.rangedSpeed);
    } else {
        ZarnHitUnit(battle, {.source = source,
                             .target = defence.target,
                             .damage = damage,
                             .attacker = index,
                             .direct = true});
        // Weakness does not soften this splash.
        SplashUnits(battle, {.source = source, .target = defence.target, .damage = record.damage},
                    record.splashRange);
    }
    // Reads the target again after any re-aiming, so it names the unit that was really shot at.
    Raise(defence.callbacks.attackCallback, record.databaseID,
          battle._units[defence.target].unit.databaseID);
}

void Attack(BattleState& battle, int index, double dt) {
    Building& defence = battle._buildings[index];
    const float interval = defence.building.speed;
    defence.attackTimer += dt;
    // With an interval of 0.5, a timer at 1.2 gives two shots and keeps 0.2. An interval of 0
    // gives none and avoids the division.
    const int shots = interval > 0.0f ? FloorToInt(defence.attackTimer / interval) : 0;
    if (shots < 1) {
        return;
    }
    // Pays for every shot due, even beyond the cap: if 250 are due, 100 are fired and the other
    // 150 are dropped instead of piling up for later steps.
    defence.attackTimer -= interval * static_cast<float>(shots);
    for (int shot = 0; shot < std::min(shots, kMostShotsAFrame); ++shot) {
        Fire(battle, index);
    }
}

/// Attacks the target, or drops it. A frozen defence keeps both its target and its timer.
void Engage(BattleState& battle, int index, double dt) {
    Building& defence = battle._buildings[index];
    const Unit& unit = battle._units[defence.target];
    const bool exposed = IsExposed(unit, defence);
    // Tested before visibility, so a frozen defence keeps a target that goes unseen, though it
    // still drops one that dies, burrows or leaves its range.
    if (exposed && IsFrozen(battle, defence)) {
        return;
    }
    if (exposed && IsUnitCanBeSeen(battle, unit)) {
        Attack(battle, index, dt);
    } else {
        defence.target = -1;
    }
}

}  // namespace

void HandleBuilding(BattleState& battle, int building, double dt) {
    Building& defence = battle._buildings[building];
    if (defence.target >= 0) {
        Engage(battle, building, dt);
    }
    // Not an else: a target dropped above is replaced in the same step. The time is not counted
    // twice, since Engage adds none when it drops a target.
    if (defence.target < 0 && FindTargetForBuilding(battle, defence)) {
        Engage(battle, building, dt);
    }
}

}  // namespace Orvessa::Keepwright::Sim
