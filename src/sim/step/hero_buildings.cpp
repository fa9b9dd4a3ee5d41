/*
 * Drives a hero building: it picks a target on guarded ground, walks within reach, then winds up a
 * slam or strikes ordinary blows, and walks home when nobody is left. `ZarnHandleMaster` runs
 * these stages in a fixed order, and each one can end the frame for those after it. The slam's
 * state lives in the building: `zarnSlamTimer` counts toward the cooldown, while a positive
 * `zarnSlamT` means that a wind-up is running. The aim is stored when the wind-up starts and read
 * again at the strike, so units can walk out of the area in between.
 */
#include "sim/step/hero_buildings.hpp"

#include <algorithm>

#include "sim/damage/balance.hpp"
#include "sim/damage/blows.hpp"
#include "sim/damage/elemental_hits.hpp"
#include "sim/damage/hits.hpp"
#include "sim/damage/statuses.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr float kHomeReachCells = 0.05f;
// In world units, not cells. `Approach` stops right at the edge of its reach, where rounding could
// leave the building a hair outside.
constexpr float kArrivalSlack = 0.01f;
/// With a longer attack range, its blows count as shots.
constexpr float kMeleeCells = 1.5f;

// The slam.
constexpr double kUsualWindUpSeconds = 1.5;
// Measured from where the slam starts, not from the target.
constexpr float kSpreadCells = 7.0f;
constexpr double kBrokenStunSeconds = 0.6;
/// 199, since a frame is a little longer than 0.05 s.
constexpr int kFramesBetweenBreaks = ToInt(10.0 / kFrameSeconds);

/// What a hero building can fight: the living that neither fly nor travel below ground.
bool IsWithinArmsReach(const Unit& unit) {
    return unit.IsAlive() && !unit.IsFlying() && !unit.IsBurrowing();
}

bool HasSlam(const Building& master) {
    return master.building.zarnSlamCooldown > 0.0f;
}

/// Where the unit near the building stands that is farthest from both points.
BattleVector2 FarthestFrom(const BattleState& battle, const Building& master, BattleVector2 first,
                           BattleVector2 second) {
    BattleVector2 farthest = first;
    float widest = -1.0f;
    for (const Unit& unit : battle._units) {
        const bool isNear = unit.position.DistanceTo(master.zarnSlamFrom) <= kSpreadCells * kCell;
        // The smaller of the two distances counts, so a unit 6 and 2 cells from the points scores
        // 2 and loses to one at 3 and 4 cells, which scores 3.
        const float gap =
            std::min(unit.position.DistanceTo(first), unit.position.DistanceTo(second));
        // `widest` starts at -1, so even a gap of 0 is accepted; with no suitable unit the result
        // stays `first`.
        if (unit.IsAlive() && !unit.IsFlying() && isNear && gap > widest) {
            farthest = unit.position;
            widest = gap;
        }
    }
    return farthest;
}

// The second point has to be set before the third, which keeps away from both others.
// `zarnSlamFrom` must be set too, as `FarthestFrom` measures from it.
void ZarnUltPickSpread(const BattleState& battle, Building& master) {
    master.zarnSlamPos2 = FarthestFrom(battle, master, master.zarnSlamPos, master.zarnSlamPos);
    master.zarnSlamPos3 = FarthestFrom(battle, master, master.zarnSlamPos, master.zarnSlamPos2);
}

// Raises one callback for each of the three circles, told apart by the last argument; other kinds
// get a single one.
void ZarnUltNotify(const BattleState& battle, const Building& master, float delay, int phase) {
    const BattleVector2 points[] = {master.zarnSlamPos, master.zarnSlamPos2, master.zarnSlamPos3};
    const int count = master.building.zarnSlamKind == SlamKind::kThreeCircles ? Count(points) : 1;
    for (int index = 0; index < count; ++index) {
        Raise(battle.callbacks.zarnUltCallback, master.building.databaseID, points[index].x,
              points[index].y, master.zarnSlamFrom.x, master.zarnSlamFrom.y, delay, phase, index);
    }
}

// `delay` is the time left until the slam lands: the whole wind-up at its start, 0 at the strike.
void Announce(const BattleState& battle, const Building& master, float delay, int phase) {
    const Data::Building& record = master.building;
    if (record.zarnSlamKind == 0 || record.zarnSlamKind == SlamKind::kCircle) {
        Raise(battle.callbacks.zarnSlamCallback, record.databaseID, master.zarnSlamPos.x,
              master.zarnSlamPos.y, record.zarnSlamRadius, delay, phase);
    } else {
        ZarnUltNotify(battle, master, delay, phase);
    }
}

void Strike(BattleState& battle, int building) {
    Building& master = battle._buildings[building];
    const Data::Building& record = master.building;
    const std::string source = ZarnDefKey(record) + ":skill";
    const float damage = record.damage * record.zarnSlamMult * ZarnWeakMul(master);
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& unit = battle._units[index];
        // Tests where the units stand now against the stored aim. A unit inside several circles is
        // still hit only once, as `ZarnUltHit` gives one answer for the whole area.
        if (IsWithinArmsReach(unit) && ZarnUltHit(master, unit.position)) {
            const float dealt =
                ZarnElemOnUnit(battle, record, index, damage, Data::ZarnHitKind::Skill);
            ZarnHitUnit(battle, {.source = source,
                                 .target = index,
                                 .damage = dealt,
                                 .attacker = building,
                                 .direct = true});
            ++battle.stats.zarnSlamHits;
        }
    }
    ++battle.stats.zarnSlamCount;
    // The cooldown starts over at the strike, not at the wind-up, and the next ordinary blow has
    // to wait a full interval.
    master.zarnSlamTimer = 0.0;
    master.attackTimer = 0.0;
    Announce(battle, master, 0.0f, SlamPhase::kStrike);
}

bool IsOnLine(const Building& master, BattleVector2 point) {
    constexpr float kLeastAim = 0.0001f;
    const BattleVector2 aim = master.zarnSlamPos - master.zarnSlamFrom;
    // A target right on the building's centre gives no direction, and dividing by a length near
    // zero would spoil the result, so a fixed direction is used.
    const BattleVector2 direction =
        aim.Length() < kLeastAim ? BattleVector2{0.0f, 1.0f} : aim / aim.Length();
    const BattleVector2 offset = point - master.zarnSlamFrom;
    const float along = offset.Along(direction);
    // The strip begins half a cell behind the building. With a length of 6 and a width of 2,
    // `along` may run from -0.5 to 6 cells and `Across` may give at most 1 cell.
    return along >= -0.5f * kCell && along <= master.building.zarnSlamLen * kCell &&
           offset.Across(direction) <= master.building.zarnSlamWidth * 0.5f * kCell;
}

/// Runs the slam's timers, and strikes when a wind-up ends. True when that takes the whole frame.
bool AdvanceSlam(BattleState& battle, int building, double dt) {
    Building& master = battle._buildings[building];
    if (!HasSlam(master)) {
        return false;
    }
    if (master.zarnSlamT <= 0.0) {
        // The cooldown runs only outside a wind-up, also while the building walks or stands idle.
        master.zarnSlamTimer += dt;
        return false;
    }
    master.zarnSlamT -= dt;
    if (master.zarnSlamT > 0.0) {
        master.zarnMoving = false;
    } else {
        Strike(battle, building);
    }
    // Also true in the frame of the strike, so the building neither moves nor lands a blow in it.
    return true;
}

/// Starts a wind-up at the building's target if the slam is ready.
bool TryWindUp(BattleState& battle, Building& master) {
    // Needs a valid `target`. It does not reset `zarnSlamTimer`; `Strike` or a broken wind-up does
    // that, and until then `AdvanceSlam` keeps the frame from getting here again.
    const Data::Building& record = master.building;
    if (!HasSlam(master) || master.zarnSlamTimer < record.zarnSlamCooldown) {
        return false;
    }
    master.zarnSlamPos = battle._units[master.target].position;
    // Both extra points start on the main one, so they hold sensible values for kinds that do not
    // spread.
    master.zarnSlamPos2 = master.zarnSlamPos;
    master.zarnSlamPos3 = master.zarnSlamPos;
    master.zarnSlamFrom = master.worldCenterPosition;
    // Set before `Announce`, which passes it on as the delay. It has to be positive, or
    // `AdvanceSlam` would not see a wind-up.
    master.zarnSlamT = record.zarnSlamDelay > 0.0f ? record.zarnSlamDelay : kUsualWindUpSeconds;
    if (record.zarnSlamKind == SlamKind::kThreeCircles) {
        ZarnUltPickSpread(battle, master);
    }
    Announce(battle, master, static_cast<float>(master.zarnSlamT), SlamPhase::kWindUp);
    return true;
}

bool IsIntruder(const Building& master, const Unit& unit) {
    // Measured from home, not from where the building stands now: a leash of 6 and a radius of 4
    // guard 10 cells around home.
    const float guarded = kCell * (master.building.zarnLeash + master.building.radius);
    return IsWithinArmsReach(unit) && unit.position.DistanceTo(master.zarnHome) <= guarded;
}

/// Holds on to its target as long as that stays on guarded ground.
void ChooseTarget(const BattleState& battle, Building& master) {
    if (master.target >= 0 && IsIntruder(master, battle._units[master.target])) {
        return;
    }
    master.target = -1;
    float nearest = 0.0f;
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& unit = battle._units[index];
        const float distance = unit.position.DistanceTo(master.worldCenterPosition);
        const bool isNearer = master.target < 0 || distance < nearest;
        // A new target must be within the radius of the building's present place as well as on
        // guarded ground; one already held needs only the latter. On equal distances the lower
        // index wins.
        if (isNearer && distance <= kCell * master.building.radius && IsIntruder(master, unit)) {
            master.target = index;
            // A full timer lets the first blow fall as soon as the building is within reach.
            master.attackTimer = master.building.speed;
            nearest = distance;
        }
    }
}

/// The building's footprint goes with its centre.
void ZarnMoveMaster(Building& master, BattleVector2 point) {
    const auto firstCell = [](float centre, int cells) {
        constexpr float kSlack = 0.0001f;
        // Three cells centred on 10.5 start at 10.5 - 1.5 = 9. The slack keeps a result such as
        // 8.99999 from being floored to 8.
        return FloorToInt(centre / kCell - static_cast<float>(cells) * 0.5f + kSlack);
    };
    master.worldCenterPosition = point;
    master.building.x = firstCell(point.x, master.building.columns);
    master.building.y = firstCell(point.y, master.building.rows);
}

/// One step toward the goal, sliding along what blocks it. True once the goal is within reach.
bool Approach(const Terrain& terrain, Building& master, BattleVector2 goal, float reach,
              double dt) {
    const BattleVector2 centre = master.worldCenterPosition;
    const float distance = centre.DistanceTo(goal);
    if (distance <= reach) {
        return true;
    }
    const float stride = master.zarnRootT > 0.0
                             ? 0.0f
                             : kCell * master.building.zarnMoveSpeed * static_cast<float>(dt);
    // Never goes further than the edge of the reach: with 1.2 cells to go, a reach of 1 and a
    // stride of 0.3, it moves 0.2.
    BattleVector2 next = centre + (goal - centre) * std::min(stride, distance - reach) / distance;
    // A step that would end beyond the leash is given up whole, not shortened.
    if (next.DistanceTo(master.zarnHome) > kCell * master.building.zarnLeash) {
        next = centre;
    }
    master.zarnMoving = false;
    // Tries the full step first, then its x part alone, then its y part alone, and takes the first
    // point that can be walked on. If all are blocked, the building stays put.
    for (const BattleVector2 point : {next, {next.x, centre.y}, {centre.x, next.y}}) {
        if (terrain.ZarnWalkable(point)) {
            ZarnMoveMaster(master, point);
            master.zarnMoving = true;
            break;
        }
    }
    // Arriving counts in the same frame only with a target, so a blow can follow the step at once.
    // On the way home, the test at the top reports it in a later frame.
    return master.target >= 0 &&
           master.worldCenterPosition.DistanceTo(goal) <= reach + kArrivalSlack;
}

void FinishSkill(BattleState& battle, const Building& master, std::string_view source,
                 const Blow& blow) {
    // Called only for a skill, so a slot other than 1 counts as the second skill.
    const Unit& target = battle._units[master.target];
    ++(blow.slot == 1 ? battle.stats.zarnMasterSkillHits : battle.stats.zarnMasterSkill2Hits);
    for (int index = 0; blow.splash > 0.0f && index < Count(battle._units); ++index) {
        const Unit& other = battle._units[index];
        if (&other != &target && other.IsAlive() &&
            other.position.DistanceTo(target.position) <= kCell * blow.splash) {
            // Starts from the blow's damage before the main target's elemental adjustment, since
            // each unit hit by the splash gets its own.
            const float damage =
                ZarnElemOnUnit(battle, master.building, index, blow.damage * kSkillSplashShare,
                               Data::ZarnHitKind::Skill);
            ZarnHitUnit(battle, {.source = source, .target = index, .damage = damage});
        }
    }
    Raise(battle.callbacks.masterSkillCallback, master.building.databaseID, target.unit.databaseID,
          blow.splash, blow.slot);
}

void Fight(BattleState& battle, int building, double dt) {
    Building& master = battle._buildings[building];
    const Data::Building& record = master.building;
    master.attackTimer += dt;
    if (master.attackTimer < record.speed) {
        return;
    }
    // Keeps the overshoot for the next blow; one call strikes at most once, however much time has
    // piled up.
    master.attackTimer -= record.speed;

    const float metal =
        ZarnKimBld(battle.switches, record) ? battle.switches.zarnKim->dmgMul : 1.0f;
    // Multipliers are applied before `NextBlow`, so skills build on them too: 120 damage with a
    // weakness of 0.5 and a `metal` of 1.2 goes in as 72. Slot 0 marks an ordinary blow.
    const Blow blow = NextBlow(master, record, record.damage * ZarnWeakMul(master) * metal);
    const bool isSkill = blow.slot != 0;
    const std::string source = ZarnDefKey(record) + (isSkill ? ":skill" : "");
    const float damage =
        ZarnElemOnUnit(battle, record, master.target, blow.damage,
                       isSkill ? Data::ZarnHitKind::Skill : Data::ZarnHitKind::Normal);
    ZarnHitUnit(battle, {.source = source,
                         .target = master.target,
                         .damage = damage,
                         .attacker = building,
                         .direct = true,
                         .ranged = record.zarnAttackRange > kMeleeCells});
    // Counts only the damage computed for the main target, not the splash of a skill.
    battle.stats.zarnMasterDamage += damage;
    if (isSkill) {
        FinishSkill(battle, master, source, blow);
    }
    Raise(master.callbacks.attackCallback, record.databaseID,
          battle._units[master.target].unit.databaseID);
}

}  // namespace

bool ZarnUltHit(const Building& master, BattleVector2 point) {
    const Data::Building& record = master.building;
    const auto isAround = [&](BattleVector2 centre) {
        return point.DistanceTo(centre) <= record.zarnSlamRadius * kCell;
    };
    switch (record.zarnSlamKind) {
        case SlamKind::kRing:
            // The ring lies around the building, not around the target, and both edges belong to
            // it: with radii of 2 and 5 cells, a unit at 3 is hit and one at 1 is not.
            return isAround(master.zarnSlamFrom) &&
                   point.DistanceTo(master.zarnSlamFrom) >= record.zarnSlamInner * kCell;
        case SlamKind::kThreeCircles:
            return isAround(master.zarnSlamPos) || isAround(master.zarnSlamPos2) ||
                   isAround(master.zarnSlamPos3);
        case SlamKind::kLine:
            return IsOnLine(master, point);
        // Also takes kind 0, which `Announce` treats as a circle as well.
        default:
            return isAround(master.zarnSlamPos);
    }
}

void ZarnCanThuong(BattleState& battle, Unit& spearman, Building& master) {
    const bool windsUp = master.IsZarnMaster() && HasSlam(master) && master.zarnSlamT > 0.0;
    // A blow that breaks nothing leaves `zarnCanFrame` alone and so costs the spearman no waiting
    // time. After a break at frame 300, the next is possible from frame 499.
    if (!windsUp || battle.frameCount - spearman.zarnCanFrame < kFramesBetweenBreaks) {
        return;
    }
    spearman.zarnCanFrame = battle.frameCount;
    // Clearing both timers cancels the strike and makes the building wait for the whole cooldown
    // again. The stun then makes `StepBuildings` skip it.
    master.zarnSlamTimer = 0.0;
    master.zarnSlamT = 0.0;
    Prolong(master.zarnStunT, kBrokenStunSeconds);
    ++battle.stats.zarnCanCount;
    ++battle.stats.zarnCanBreak;
    Raise(battle.callbacks.zarnCanCallback, spearman.unit.databaseID, master.building.databaseID,
          true);
}

void ZarnHandleMaster(BattleState& battle, int building, double dt) {
    Building& master = battle._buildings[building];
    // Skill timers run before anything can end the frame, so they also advance during a wind-up
    // and on the way to a target.
    master.zarnSkillTimer += dt;
    master.zarnSkill2Timer += dt;
    if (AdvanceSlam(battle, building, dt)) {
        return;
    }

    ChooseTarget(battle, master);
    const bool chases = master.target >= 0;
    const BattleVector2 goal = chases ? battle._units[master.target].position : master.zarnHome;
    const float reach = kCell * (chases ? master.building.zarnAttackRange : kHomeReachCells);
    if (!Approach(battle.terrain, master, goal, reach, dt)) {
        return;
    }
    master.zarnMoving = false;
    // A ready slam goes before an ordinary blow. Both need a target, so a building that has
    // reached home does nothing more.
    if (chases && !TryWindUp(battle, master)) {
        Fight(battle, building, dt);
    }
}

}  // namespace Orvessa::Keepwright::Sim
