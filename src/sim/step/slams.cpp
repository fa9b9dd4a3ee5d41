/*
 * Runs a hero building's area strike through two timers on the building itself. While zarnSlamT is
 * zero or less, AdvanceSlam fills zarnSlamTimer; TryWindUp turns a full one into a countdown in
 * zarnSlamT, and AdvanceSlam runs that down and calls Strike. The aim is copied when the wind-up
 * starts, so a unit that walks out of the area before the countdown ends is not hit. ZarnUltHit
 * alone decides the shape of the area, and ZarnCanThuong can cancel a countdown. Listeners get the
 * same points at the wind-up and again at the strike, told apart by phase and delay.
 */
#include "sim/step/slams.hpp"

#include <algorithm>

#include "sim/damage/elemental_hits.hpp"
#include "sim/damage/hits.hpp"
#include "sim/damage/statuses.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr double kUsualWindUpSeconds = 1.5;
constexpr float kSpreadCells = 7.0f;
constexpr double kBrokenStunSeconds = 0.6;
/// 199, since a frame is a little longer than 0.05 s.
constexpr int kFramesBetweenBreaks = ToInt(10.0 / kFrameSeconds);

// A cooldown of zero or less in the record means that the building has no slam. The timers mean
// nothing then, so the functions that use them ask this first.
bool HasSlam(const Building& master) {
    return master.building.zarnSlamCooldown > 0.0f;
}

/// Where the unit near the building stands that is farthest from both points.
BattleVector2 FarthestFrom(const BattleState& battle, const Building& master, BattleVector2 first,
                           BattleVector2 second) {
    // The fallback when no living ground unit is near: the extra circle then falls on the first
    // point.
    BattleVector2 farthest = first;
    // Below any distance, so that even a unit standing exactly on one of the points can be chosen.
    float widest = -1.0f;
    for (const Unit& unit : battle._units) {
        const bool isNear = unit.position.DistanceTo(master.zarnSlamFrom) <= kSpreadCells * kCell;
        // A unit counts by the nearer of the two points. One that is 6 cells from the first and 1
        // from the second scores 1, and loses to one that is 3 from both.
        const float gap =
            std::min(unit.position.DistanceTo(first), unit.position.DistanceTo(second));
        // Ties keep the earlier unit, since the gap must be strictly wider.
        if (unit.IsAlive() && !unit.IsFlying() && isNear && gap > widest) {
            farthest = unit.position;
            widest = gap;
        }
    }
    return farthest;
}

// The order matters: the third point keeps away from the second, which must be chosen by then. The
// second has only the main aim to avoid, so that is passed twice.
void ZarnUltPickSpread(const BattleState& battle, Building& master) {
    master.zarnSlamPos2 = FarthestFrom(battle, master, master.zarnSlamPos, master.zarnSlamPos);
    master.zarnSlamPos3 = FarthestFrom(battle, master, master.zarnSlamPos, master.zarnSlamPos2);
}

// Three circles raise the callback once each, with index 0 to 2; other kinds raise it once for the
// main aim. The building's place goes along, since a ring is centred on it and a line starts from
// it.
void ZarnUltNotify(const BattleState& battle, const Building& master, float delay, int phase) {
    const BattleVector2 points[] = {master.zarnSlamPos, master.zarnSlamPos2, master.zarnSlamPos3};
    const int count = master.building.zarnSlamKind == SlamKind::kThreeCircles ? Count(points) : 1;
    for (int index = 0; index < count; ++index) {
        Raise(battle.callbacks.zarnUltCallback, master.building.databaseID, points[index].x,
              points[index].y, master.zarnSlamFrom.x, master.zarnSlamFrom.y, delay, phase, index);
    }
}

void Announce(const BattleState& battle, const Building& master, float delay, int phase) {
    const Data::Building& record = master.building;
    // Kind 0 is treated as a plain circle, which agrees with the default case of ZarnUltHit. Only
    // this callback carries the radius.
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
    // Worked out once, so all units caught start from the same figure; only the elemental step
    // below looks at the single unit.
    const float damage = record.damage * record.zarnSlamMult * ZarnWeakMul(master);
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& unit = battle._units[index];
        if (IsWithinArmsReach(unit) && ZarnUltHit(master, unit.position)) {
            const float dealt =
                ZarnElemOnUnit(battle, record, index, damage, Data::ZarnHitKind::Skill);
            ZarnHitUnit(battle, {.source = source,
                                 .target = index,
                                 .damage = dealt,
                                 .attacker = building,
                                 .direct = true});
            // Counts units, while zarnSlamCount counts strikes: a slam that catches three units
            // adds 3 here and 1 there.
            ++battle.stats.zarnSlamHits;
        }
    }
    ++battle.stats.zarnSlamCount;
    // The cooldown starts anew from the strike, and the ordinary attack must charge from zero as
    // well. With a cooldown of 8 s and the usual wind-up of 1.5 s, strikes are at least 9.5 s
    // apart.
    master.zarnSlamTimer = 0.0;
    master.attackTimer = 0.0;
    Announce(battle, master, 0.0f, SlamPhase::kStrike);
}

bool IsOnLine(const Building& master, BattleVector2 point) {
    constexpr float kLeastAim = 0.0001f;
    const BattleVector2 aim = master.zarnSlamPos - master.zarnSlamFrom;
    // A target on the building's own centre gives no direction, and dividing by its length would
    // fail, so the line then points along +y.
    const BattleVector2 direction =
        aim.Length() < kLeastAim ? BattleVector2{0.0f, 1.0f} : aim / aim.Length();
    const BattleVector2 offset = point - master.zarnSlamFrom;
    const float along = offset.Along(direction);
    // The line starts half a cell behind the centre and runs its full length from the building,
    // however near the aim is. The width is halved because the offset is measured from the middle
    // line. With length 6 and width 2, a point 5 cells along and 1 aside is hit.
    return along >= -0.5f * kCell && along <= master.building.zarnSlamLen * kCell &&
           offset.Across(direction) <= master.building.zarnSlamWidth * 0.5f * kCell;
}

}  // namespace

bool AdvanceSlam(BattleState& battle, int building, double dt) {
    Building& master = battle._buildings[building];
    if (!HasSlam(master)) {
        return false;
    }
    // No wind-up is running, so the cooldown gathers and the frame stays free for other actions.
    // The timer may pass the cooldown, and the slam then waits until TryWindUp is called.
    if (master.zarnSlamT <= 0.0) {
        master.zarnSlamTimer += dt;
        return false;
    }
    master.zarnSlamT -= dt;
    if (master.zarnSlamT > 0.0) {
        master.zarnMoving = false;
    } else {
        // The countdown is now zero or less, which is also what marks the wind-up as over for the
        // next frame. The frame of the strike still returns true.
        Strike(battle, building);
    }
    return true;
}

// Needs a valid unit index in master.target once the slam is ready, as it is used unchecked. The
// cooldown timer is left full here; the strike or a break empties it.
bool TryWindUp(BattleState& battle, Building& master) {
    const Data::Building& record = master.building;
    if (!HasSlam(master) || master.zarnSlamTimer < record.zarnSlamCooldown) {
        return false;
    }
    master.zarnSlamPos = battle._units[master.target].position;
    // Both extra points start at the main aim, so none is left over from an earlier slam.
    master.zarnSlamPos2 = master.zarnSlamPos;
    master.zarnSlamPos3 = master.zarnSlamPos;
    master.zarnSlamFrom = master.worldCenterPosition;
    master.zarnSlamT = record.zarnSlamDelay > 0.0f ? record.zarnSlamDelay : kUsualWindUpSeconds;
    // Must follow the setting of zarnSlamFrom and zarnSlamPos, since the search measures from
    // both.
    if (record.zarnSlamKind == SlamKind::kThreeCircles) {
        ZarnUltPickSpread(battle, master);
    }
    Announce(battle, master, static_cast<float>(master.zarnSlamT), SlamPhase::kWindUp);
    return true;
}

bool ZarnUltHit(const Building& master, BattleVector2 point) {
    const Data::Building& record = master.building;
    const auto isAround = [&](BattleVector2 centre) {
        return point.DistanceTo(centre) <= record.zarnSlamRadius * kCell;
    };
    switch (record.zarnSlamKind) {
        // A ring lies around the building, not the aim. With radius 5 and inner 2, a unit 3 cells
        // away is hit and one at 1 or 6 is not; both edges count as inside.
        case SlamKind::kRing:
            return isAround(master.zarnSlamFrom) &&
                   point.DistanceTo(master.zarnSlamFrom) >= record.zarnSlamInner * kCell;
        // The circles may overlap, but the answer is a single yes, so a unit inside two of them is
        // struck once.
        case SlamKind::kThreeCircles:
            return isAround(master.zarnSlamPos) || isAround(master.zarnSlamPos2) ||
                   isAround(master.zarnSlamPos3);
        case SlamKind::kLine:
            return IsOnLine(master, point);
        default:
            return isAround(master.zarnSlamPos);
    }
}

void ZarnCanThuong(BattleState& battle, Unit& spearman, Building& master) {
    const bool windsUp = master.IsZarnMaster() && HasSlam(master) && master.zarnSlamT > 0.0;
    // A blow outside a wind-up returns before the frame is stored, so it does not use up the
    // spearman's chance. After a break at frame 100, the same spearman can break again from frame
    // 299.
    if (!windsUp || battle.frameCount - spearman.zarnCanFrame < kFramesBetweenBreaks) {
        return;
    }
    spearman.zarnCanFrame = battle.frameCount;
    // Clearing both timers drops the strike and makes the cooldown fill again from zero.
    master.zarnSlamTimer = 0.0;
    master.zarnSlamT = 0.0;
    Prolong(master.zarnStunT, kBrokenStunSeconds);
    ++battle.stats.zarnCanCount;
    ++battle.stats.zarnCanBreak;
    Raise(battle.callbacks.zarnCanCallback, spearman.unit.databaseID, master.building.databaseID,
          true);
}

}  // namespace Orvessa::Keepwright::Sim
