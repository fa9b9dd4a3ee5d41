#include "sim/step/hero_buildings.hpp"

#include <algorithm>

#include "sim/damage/balance.hpp"
#include "sim/damage/built_in_skills.hpp"
#include "sim/damage/elemental_hits.hpp"
#include "sim/damage/hits.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/step/slams.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr float kHomeReachCells = 0.05f;
constexpr float kArrivalSlack = 0.01f;
/// With a longer attack range, its blows count as shots.
constexpr float kMeleeCells = 1.5f;

/// No post holds it. It finds its way round walls; the others only slide along them.
bool MayGoAnywhere(const Building& master) {
    return master.building.zarnLeash >= Data::gridSize;
}

bool IsIntruder(const Building& master, const Unit& unit) {
    const float guarded = kCell * (master.building.zarnLeash + master.building.radius);
    return IsWithinArmsReach(unit) && unit.position.DistanceTo(master.zarnHome) <= guarded;
}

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
        if (isNearer && distance <= kCell * master.building.radius && IsIntruder(master, unit)) {
            master.target = index;
            master.attackTimer = master.building.speed;
            nearest = distance;
        }
    }
}

/// Its footprint goes with its centre.
void ZarnMoveMaster(Building& master, BattleVector2 point) {
    const auto firstCell = [](float centre, int cells) {
        constexpr float kSlack = 0.0001f;
        return FloorToInt(centre / kCell - static_cast<float>(cells) * 0.5f + kSlack);
    };
    master.worldCenterPosition = point;
    master.building.x = firstCell(point.x, master.building.columns);
    master.building.y = firstCell(point.y, master.building.rows);
}

bool IsStraightWayFree(const Terrain& terrain, BattleVector2 from, BattleVector2 to) {
    constexpr float kStep = kCell / 4;
    const int steps = CeilToInt(from.DistanceTo(to) / kStep);
    for (int step = 1; step <= steps; ++step) {
        const float along = static_cast<float>(step) / static_cast<float>(steps);
        if (!terrain.ZarnWalkable(BattleVector2::LerpUnclamped(from, to, along))) {
            return false;
        }
    }
    return true;
}

/// The next corner of the way round walls and houses; the goal itself when no way leads there.
BattleVector2 NextCorner(Terrain& terrain, BattleVector2 from, BattleVector2 goal) {
    // From the goal, because many go after the same intruder and then share the search.
    const std::vector<BattleVector2Int> way =
        terrain.search.Find(WorldToGridPosition(goal), WorldToGridPosition(from));
    if (way.size() < 2) {
        return goal;
    }
    auto corner = way.rbegin() + 1;
    while (corner + 1 != way.rend() &&
           IsStraightWayFree(terrain, from, GridToWorldPosition(*(corner + 1)))) {
        ++corner;
    }
    return GridToWorldPosition(*corner);
}

/// One step toward the goal, sliding along what blocks it. True once the goal is within reach.
bool Approach(Terrain& terrain, Building& master, BattleVector2 goal, float reach, double dt) {
    const BattleVector2 centre = master.worldCenterPosition;
    const float distance = centre.DistanceTo(goal);
    if (distance <= reach) {
        return true;
    }
    const float stride = master.zarnRootT > 0.0
                             ? 0.0f
                             : kCell * master.building.zarnMoveSpeed * static_cast<float>(dt);
    const bool goesRound = MayGoAnywhere(master) && !IsStraightWayFree(terrain, centre, goal);
    const BattleVector2 ahead = goesRound ? NextCorner(terrain, centre, goal) : goal;
    const float length = goesRound ? centre.DistanceTo(ahead) : distance;
    const float room = goesRound ? length : distance - reach;
    BattleVector2 next = centre + (ahead - centre) * std::min(stride, room) / length;
    if (next.DistanceTo(master.zarnHome) > kCell * master.building.zarnLeash) {
        next = centre;
    }
    master.zarnMoving = false;
    for (const BattleVector2 point : {next, {next.x, centre.y}, {centre.x, next.y}}) {
        if (terrain.ZarnWalkable(point)) {
            ZarnMoveMaster(master, point);
            master.zarnMoving = true;
            break;
        }
    }
    return master.target >= 0 &&
           master.worldCenterPosition.DistanceTo(goal) <= reach + kArrivalSlack;
}

void FinishSkill(BattleState& battle, const Building& master, std::string_view source,
                 const Blow& blow) {
    const Unit& target = battle._units[master.target];
    ++(blow.slot == 1 ? battle.stats.zarnMasterSkillHits : battle.stats.zarnMasterSkill2Hits);
    for (int index = 0; blow.splash > 0.0f && index < Count(battle._units); ++index) {
        const Unit& other = battle._units[index];
        if (&other != &target && other.IsAlive() &&
            other.position.DistanceTo(target.position) <= kCell * blow.splash) {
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
    master.attackTimer -= record.speed;

    const float metal =
        ZarnKimBld(battle.switches, record) ? battle.switches.zarnKim->dmgMul : 1.0f;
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
    battle.stats.zarnMasterDamage += damage;
    if (isSkill) {
        FinishSkill(battle, master, source, blow);
    }
    Raise(master.callbacks.attackCallback, record.databaseID,
          battle._units[master.target].unit.databaseID);
}

}  // namespace

void ZarnHandleMaster(BattleState& battle, int building, double dt) {
    Building& master = battle._buildings[building];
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
    if (chases && !TryWindUp(battle, master)) {
        Fight(battle, building, dt);
    }
}

}  // namespace Orvessa::Keepwright::Sim
