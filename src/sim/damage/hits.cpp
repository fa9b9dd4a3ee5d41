#include "sim/damage/hits.hpp"

#include <algorithm>

#include "sim/damage/balance.hpp"
#include "sim/damage/elemental_hits.hpp"
#include "sim/damage/reflection.hpp"
#include "sim/damage/rolls.hpp"
#include "sim/damage/traits.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Books the health that a hit really takes, and returns it.
float ZarnDmg(BattleState& battle, std::string_view source, std::string_view victim, float damage,
              float health) {
    const float amount = std::min(damage, std::max(0.0f, health));
    if (amount > 0.0f) {
        battle.stats.zarnDmg[std::string(source).append(victim)] += amount;
    }
    return amount;
}

bool Avoids(BattleState& battle, const Hit& hit, float damage) {
    if (battle._units[hit.target].zarnEvadeT > 0.0) {
        ++battle.stats.zarnEvadeCount;
        battle.stats.zarnEvaded += damage;
        battle.RaiseEvent(HeroEvent::kEvaded, hit.target, damage);
        return true;
    }
    if (RollGearDodge(battle, hit.target, hit.attacker)) {
        ++battle.stats.zarnGearDodges;
        battle.stats.zarnGearDodged += damage;
        battle.RaiseEvent(HeroEvent::kGearDodge, hit.target, damage);
        return true;
    }
    return false;
}

/// Takes off what the shield holds back; true when that is all of it.
bool ShieldAbsorbs(BattleState& battle, Unit& unit, float& damage) {
    if (!(unit.zarnShieldT > 0.0 && unit.zarnShieldHp > 0.0f && damage > 0.0f)) {
        return false;
    }
    const float absorbed = std::min(unit.zarnShieldHp, damage);
    unit.zarnShieldHp -= absorbed;
    damage -= absorbed;
    battle.stats.zarnShieldAbsorbed += absorbed;
    return damage <= 0.0f;
}

bool ReviveGuardSaves(BattleState& battle, int index, float damage) {
    Unit& unit = battle._units[index];
    if (!(unit.zarnReviveT > 0.0 && unit.IsAlive() && unit.health <= damage)) {
        return false;
    }
    unit.health = std::max(1.0f, unit.zarnRevivePct * unit.MaxHealth() / 100.0f);
    unit.zarnReviveT = 0.0;
    ++battle.stats.zarnRevived;
    battle.RaiseEvent(HeroEvent::kRevived, index, unit.health);
    return true;
}

void CountBrokenWall(BattleState& battle) {
    ++battle.stats.zarnWallsBroken;
    if (battle.stats.zarnFirstWallBreakFrame < 0) {
        battle.stats.zarnFirstWallBreakFrame = battle.frameCount;
    }
}

}  // namespace

void ZarnHitUnit(BattleState& battle, const Hit& hit) {
    Unit& unit = battle._units[hit.target];
    Hit raw = hit;
    raw.damage *= ZarnTraitIn(battle, hit.target);
    if (raw.damage > 0.0f && Avoids(battle, hit, raw.damage)) {
        return;
    }

    float damage = SectGuard(battle, unit.unit, raw.damage);
    const ZarnRouteParams* route = ZarnRouteOf(battle.switches, unit.unit);
    if (route != nullptr && !ZarnRouteIn(battle, *route, hit.target, hit.attacker, damage)) {
        return;
    }
    if (ShieldAbsorbs(battle, unit, damage) || ReviveGuardSaves(battle, hit.target, damage)) {
        return;
    }

    ZarnDmg(battle, hit.source, "->unit", damage, unit.health);
    unit.TakeDamage(damage);
    if (!unit.IsAlive() && !unit.zarnBlown && unit.unit.id == Data::UnitID::phathanh) {
        unit.zarnBlown = true;
        ZarnTraitBlast(battle, hit.target);
    }

    if (unit.zarnAlahanT > 0.0) {
        ZarnAlahanReflect(battle, raw);
    }
    if (hit.direct && ZarnKimUnit(battle.switches, unit.unit)) {
        ZarnReflectToBuilding(battle, raw);
    }
    if (route != nullptr) {
        ZarnRouteAfterHit(battle, *route, raw);
    }
}

void ZarnHitBuilding(BattleState& battle, const Hit& hit) {
    Building& building = battle._buildings[hit.target];
    const Unit* attacker =
        InRange(hit.attacker, battle._units) ? &battle._units[hit.attacker] : nullptr;
    Hit raw = hit;
    if (attacker != nullptr) {
        raw.damage = SectBonus(battle, attacker->unit, hit.damage);
    }

    float damage = SectGuard(battle, building.building, raw.damage);
    if (attacker != nullptr) {
        damage = ElementsOnBuilding(battle, attacker->unit, hit.target, damage, hit.source);
        damage = ZarnWeaponFx(battle, hit.attacker, building, damage);
    }

    const float taken = ZarnDmg(battle, hit.source, building.IsWall() ? "->wall" : "->bld", damage,
                                building.health);
    building.TakeDamage(damage, battle.terrain, battle);
    if (building.IsWall() && taken > 0.0f && !building.IsStanding()) {
        CountBrokenWall(battle);
    }

    if (attacker != nullptr && hit.direct && ZarnKimBld(battle.switches, building.building)) {
        raw.ranged = attacker->IsRanged();
        ZarnReflectToUnit(battle, raw);
    }
}

std::string ZarnUnitKey(const Data::Unit& unit) {
    return "U:" + Data::ToString(unit.id);
}

std::string ZarnDefKey(const Data::Building& building) {
    if (building.zarnTag == Data::BuildingTag::kDefendingMaster) {
        return "D:character";
    }
    if (building.zarnTag == Data::BuildingTag::kGarrisonMaster) {
        return "D:garrison_melee";
    }
    if (building.id == Data::BuildingID::guard) {
        return "D:garrison_ranged";
    }
    return "D:" + Data::ToString(building.id);
}

}  // namespace Orvessa::Keepwright::Sim
