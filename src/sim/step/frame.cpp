/*
 * Advances the battle by one fixed frame. Queued units and spells first join the live lists, then
 * buildings, units, spells and projectiles act in that order on the shared `BattleState`. An
 * ordinary defence holds its target as an index into `_units`, with -1 for none, and keeps it
 * between frames until the unit is no longer exposed or visible. Firing either launches a
 * projectile, which deals its damage on landing, or hits the unit at once. Dead units and finished
 * spells are skipped here rather than removed, so indices that are held across frames keep their
 * meaning.
 */
#include "sim/step/frame.hpp"

#include <algorithm>
#include <utility>

#include "sim/damage/statuses.hpp"
#include "sim/hero/frame_begin.hpp"
#include "sim/state/building.hpp"
#include "sim/step/hero_buildings.hpp"
#include "sim/step/projectiles.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// ---- Spells. Rage and haste work through `GetUnitDamage` and `GetUnitMoveSpeed`; jump, recall,
// earthquake, skeleton and bat do nothing.

/// 1 for a building that the spell covers, 0 for one that it misses. In between the share *rises*
/// as the overlap shrinks; stored battles rely on that.
double GetBuildingInSpellRangePercentage(const Spell& spell, const Building& building) {
    const auto side =
        static_cast<float>(std::max(building.building.columns, building.building.rows));
    // Half of the longer side serves as the building's radius, whatever its real outline.
    const float half = kCell * side * 0.5f;
    const float distance = building.worldCenterPosition.DistanceTo(spell.position);
    const float gap = spell.Row().radius * kCell - (distance + half);
    if (gap >= 0.0f) {
        return 1.0;
    }
    // With a spell radius of 5 cells and a 2 by 2 building (`half` is 1 cell), a distance of 4
    // cells gives 1, 4.5 gives 0.25, 5.5 gives 0.75 and 6 gives 0.
    return -gap < 2.0f * half ? -gap / (2.0f * half) : 0.0f;
}

void StrikeWithLightning(BattleState& battle, const Spell& spell) {
    for (Building& building : battle._buildings) {
        if (!building.IsStanding() || !IsBuildingCanBeAttacked(building.building.id)) {
            continue;
        }
        const double share = GetBuildingInSpellRangePercentage(spell, building);
        // Rounding up means that even a small share of a positive value deals at least 1: a share
        // of 0.25 of 10 gives 3.
        const auto damage = static_cast<float>(std::ceil(share * spell.Row().pulsesValue));
        if (damage > 0.0f) {
            building.TakeDamage(damage, battle);
        }
    }
}

void Pulse(BattleState& battle, const Spell& spell) {
    if (spell.spell.id == Data::SpellID::lightning) {
        StrikeWithLightning(battle, spell);
    } else if (spell.spell.id == Data::SpellID::healing) {
        for (Unit& unit : battle._units) {
            if (spell.Covers(unit.position)) {
                unit.Heal(spell.Row().pulsesValue);
            }
        }
    }
    // Raised for every kind of spell, also for those that change nothing in this function.
    Raise(spell.callbacks.pulseCallback, spell.spell.databaseID);
}

/// One frame of a spell, with at most one pulse; true when it ends.
bool HandleSpell(BattleState& battle, Spell& spell, double dt) {
    spell.palsesTimer += dt;
    if (spell.palsesTimer >= spell.Row().pulsesDuration) {
        // Subtracting instead of resetting keeps the overshoot, so the average pace of the pulses
        // does not depend on the frame length.
        spell.palsesTimer -= spell.Row().pulsesDuration;
        ++spell.palsesDone;
        Pulse(battle, spell);
    }
    // Tested after the pulse, so the last pulse and the end of the spell fall in the same frame.
    spell.done = spell.palsesDone >= spell.Row().pulsesCount;
    if (spell.done) {
        Raise(spell.callbacks.doneCallback, spell.spell.databaseID);
    }
    return spell.done;
}

// ---- An ordinary defence: it chooses a unit, and fires at it

bool IsFrozen(const BattleState& battle, const Building& building) {
    // Any positive share freezes the building, however slight the overlap.
    return std::ranges::any_of(battle._spells, [&](const Spell& spell) {
        return spell.IsActive(Data::SpellID::freeze) &&
               GetBuildingInSpellRangePercentage(spell, building) > 0.0;
    });
}

/// False inside an invisibility spell.
bool IsUnitCanBeSeen(const BattleState& battle, const Unit& unit) {
    return std::ranges::none_of(battle._spells, [&](const Spell& spell) {
        return spell.IsActive(Data::SpellID::invisibility) && spell.Covers(unit.position);
    });
}

bool IsUnitInRange(const Unit& unit, const Building& defence) {
    const Data::Building& record = defence.building;
    const float distance = defence.worldCenterPosition.DistanceTo(unit.position);
    return distance <= record.radius * kCell &&
           !(record.blindRange > 0.0f && distance <= record.blindRange);
}

// Leaves visibility out on purpose: `Engage` has to test for a freeze between this check and
// `IsUnitCanBeSeen`.
bool IsExposed(const Unit& unit, const Building& defence) {
    return unit.IsAlive() && IsUnitInRange(unit, defence) && !unit.IsBurrowing();
}

bool IsCandidate(const BattleState& battle, const Unit& unit, const Building& defence) {
    using enum Data::BuildingTargetType;
    // Only the opposite type rules a unit out: a `ground` defence rejects flyers, an `air` defence
    // rejects units on foot, and other types accept both.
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
    // The crowd can include units that the defence could not aim at itself, such as those out of
    // its range or unseen.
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
        // Negated because the lower rank wins: a crowd of 5 gives -5 and beats a crowd of 3.
        // Distance decides only between equal crowds.
        return {static_cast<float>(-ZarnClusterCount(battle, unit, record.splashRange)), distance};
    }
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
        // `best < 0` admits the first candidate, before `bestRank` means anything. The strict
        // comparison gives a tie to the lower index, so the order of `_units` affects the outcome.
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
        // A full timer lets the first shot go in the frame in which the target is found, unless
        // the defence is frozen.
        defence.attackTimer = defence.building.speed;
    }
    return defence.target >= 0;
}

// Chooses again before each projectile, since crowds shift between shots. It leaves the timer
// alone and keeps the old target when there is no candidate, so `Fire` still has a valid index.
void ZarnRetargetAoe(const BattleState& battle, Building& defence) {
    if (const int best = BestTarget(battle, defence); best >= 0) {
        defence.target = best;
    }
}

/// Keeps a record with next to no time between its shots from stalling the frame.
constexpr int kMostShotsAFrame = 100;

void Fire(BattleState& battle, int index) {
    Building& defence = battle._buildings[index];
    const Data::Building& record = defence.building;
    const std::string source = ZarnDefKey(record);
    const float damage = record.damage * ZarnWeakMul(defence);
    if (record.radius > 0.0f && record.rangedSpeed > 0.0f) {
        if (ZarnIsAoe(battle, record)) {
            ZarnRetargetAoe(battle, defence);
        }
        // Built after the retargeting, so that the shot's target and the aim passed to `Launch`
        // are the same unit.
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
    Raise(defence.callbacks.attackCallback, record.databaseID,
          battle._units[defence.target].unit.databaseID);
}

void Attack(BattleState& battle, int index, double dt) {
    Building& defence = battle._buildings[index];
    const float interval = defence.building.speed;
    defence.attackTimer += dt;
    // An interval of 0.5 with 1.3 on the timer gives two shots and leaves 0.3. An interval of zero
    // or less gives no shots, which also avoids the division.
    const int shots = interval > 0.0f ? FloorToInt(defence.attackTimer / interval) : 0;
    if (shots < 1) {
        return;
    }
    // Takes off every shot that was due, even those above the cap, so no backlog builds up for
    // later frames.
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
    // This comes before the visibility test, so a frozen defence holds on to a target that turns
    // invisible, yet loses one that dies, burrows or leaves its range.
    if (exposed && IsFrozen(battle, defence)) {
        return;
    }
    if (exposed && IsUnitCanBeSeen(battle, unit)) {
        Attack(battle, index, dt);
    } else {
        defence.target = -1;
    }
}

void HandleBuilding(BattleState& battle, int building, double dt) {
    Building& defence = battle._buildings[building];
    if (defence.target >= 0) {
        Engage(battle, building, dt);
    }
    // Tests `target` afresh because `Engage` may just have dropped it; the defence can then choose
    // another unit and fire in the same frame. If the first call kept its target, this one is
    // skipped, so `dt` counts only once toward a shot.
    if (defence.target < 0 && FindTargetForBuilding(battle, defence)) {
        Engage(battle, building, dt);
    }
}

// ---- The parts of a frame

void AdmitUnits(BattleState& battle) {
    // Emptying the queue before the callbacks run leaves whatever they add for the next frame.
    // Walking it backwards admits the last queued unit first, which fixes the index order that
    // breaks ties.
    std::vector<Unit> queue = std::exchange(battle._unitsToAdd, {});
    for (auto queued = queue.rbegin(); queued != queue.rend(); ++queued) {
        battle.unitsDeployed =
            ToInt(static_cast<double>(battle.unitsDeployed) + queued->unit.hosing);
        const Unit& unit = battle._units.emplace_back(std::move(*queued));
        Raise(unit.callbacks.spawnCallback, unit.unit.databaseID);
    }
}

void AdmitSpells(BattleState& battle) {
    std::vector<Spell> queue = std::exchange(battle._spellsToAdd, {});
    for (auto queued = queue.rbegin(); queued != queue.rend(); ++queued) {
        // The callback reads from the stored spell, as the queued one has been moved from.
        const Spell& spell = battle._spells.emplace_back(std::move(*queued));
        Raise(spell.callbacks.spawnCallback, spell.spell.databaseID, spell.spell.id,
              spell.positionOnGrid(), spell.Row().radius);
    }
}

void StepBuildings(BattleState& battle) {
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Building& building = battle._buildings[index];
        if (!building.IsStanding() || building.zarnStunT > 0.0) {
            continue;
        }
        // A slowed building lives at half speed: its shots, and for a hero building also its
        // movement, wind-up and cooldowns, take twice as long.
        const double dt = building.zarnSlow > 0.0 ? kFrameSeconds / 2.0 : kFrameSeconds;
        if (building.IsZarnMaster()) {
            ZarnHandleMaster(battle, index, dt);
        } else if (building.building.targetType != Data::BuildingTargetType::none) {
            HandleBuilding(battle, index, dt);
        }
    }
}

void StepUnits(BattleState& battle) {
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& unit = battle._units[index];
        if (!unit.IsAlive()) {
            continue;
        }
        if (unit.unit.zarnSkillCooldown > 0.0f) {
            unit.zarnSkillTimer += kFrameSeconds;
        }
        if (unit.unit.zarnSkill2Cooldown > 0.0f) {
            unit.zarnSkill2Timer += kFrameSeconds;
        }
        // Counted before `HandleUnit`, so a unit that finds its target in this very frame still
        // counts as idle.
        if (unit.target < 0) {
            ++battle.stats.idleUnitFrames;
        }
        HandleUnit(battle, index, kFrameSeconds);
    }
}

void StepSpells(BattleState& battle) {
    for (Spell& spell : battle._spells) {
        if (!spell.done) {
            HandleSpell(battle, spell, kFrameSeconds);
        }
    }
}

}  // namespace

// The order matters. Admission comes before the steps take references into the lists, since a
// growing vector can move its elements. Buildings act before units and so aim at positions from
// before this frame's movement. Spells come after both, so one that ends now is marked done only
// once they have acted. Projectiles come last, and a shot launched in this frame already flies for
// one frame. `frameCount` rises at the end, so all steps see the same number.
void ExecuteFrame(BattleState& battle) {
    AdmitUnits(battle);
    AdmitSpells(battle);
    ZarnBeginFrame(battle);
    StepBuildings(battle);
    StepUnits(battle);
    StepSpells(battle);
    AdvanceProjectiles(battle);
    ++battle.frameCount;
}

}  // namespace Orvessa::Keepwright::Sim
