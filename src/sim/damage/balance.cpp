/*
 * Decides which optional balance set covers a unit or a building, and scales the damage of a hit
 * by that set's factors, booking most changes in the battle's statistics. The membership tests
 * give false for a set that is absent, and the functions that read a set's values rely on this
 * before they use `->`. `SectBonus` serves the dealing side; `SectGuard` and `ZarnRouteIn` serve
 * the taking side.
 */
#include "sim/damage/balance.hpp"

#include <algorithm>

#include "core/strings.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// A hero without a sect counts as SECT_01, and so can belong to the metal set and to that sect's
// routes.
std::string SectOf(const Data::Unit& hero) {
    return hero.zarnSect.empty() ? "SECT_01" : hero.zarnSect;
}

bool IsHero(const Data::Unit& unit) {
    return unit.id == Data::UnitID::chuongmon;
}

template <class Record>
bool IsMetalMember(const Switches& switches, const Record& record) {
    return switches.zarnKim && record.zarnElement == Element::kMetal &&
           Strings::Contains(record.zarnVisual, switches.zarnKim->visualFilter);
}

/// Applies a factor below 1 and books what it saved.
float Mitigate(float damage, float factor, double& saved) {
    saved += (1.0f - factor) * damage;
    return damage * factor;
}

/// Applies a factor and books what it added.
float Boost(float damage, float factor, double& added) {
    added += (factor - 1.0f) * damage;
    return damage * factor;
}

// Books what it takes off: 200 damage with a share of 0.25 books 50 and returns 150.
float Resist(BattleState& battle, float damage, float share) {
    battle.stats.zarnRouteResisted += share * damage;
    return damage * (1.0f - share);
}

// Counts the standing buildings near a point, walls aside, up to `crowdMax`. Half of the longer
// side widens the range, so that large buildings are not judged by their centre alone: with a
// range of 3, one of 4 by 4 counts up to a distance of 5.
int CountCrowd(const BattleState& battle, const ZarnRouteParams& route, BattleVector2 point) {
    const auto crowds = [&](const Building& building) {
        const auto size =
            static_cast<float>(std::max(building.building.columns, building.building.rows));
        return building.IsStanding() && !building.IsWall() &&
               building.worldCenterPosition.DistanceTo(point) <= route.crowdRange + size * 0.5f;
    };
    return std::min(static_cast<int>(std::ranges::count_if(battle._buildings, crowds)),
                    route.crowdMax);
}

}  // namespace

bool ZarnKimUnit(const Switches& switches, const Data::Unit& unit) {
    return IsMetalMember(switches, unit) && IsHero(unit) && SectOf(unit) == "SECT_01";
}

bool ZarnKimBld(const Switches& switches, const Data::Building& building) {
    return IsMetalMember(switches, building) &&
           building.zarnTag == Data::BuildingTag::kDefendingMaster;
}

// Compares `zarnSect` itself, since the fallback of `SectOf` could only yield SECT_01.
bool ZarnTvUnit(const Switches& switches, const Data::Unit& unit) {
    return switches.zarnTv && IsHero(unit) && unit.zarnSect == "SECT_03";
}

const ZarnRouteParams* ZarnRouteOf(const Switches& switches, const Data::Unit& unit) {
    // The underscore closes the sect's name; without it, a sect SECT_1 would also match a route
    // that begins with SECT_10.
    const bool applies = switches.zarnRoute && IsHero(unit) &&
                         switches.zarnRoute->route.starts_with(SectOf(unit) + "_");
    return applies ? &*switches.zarnRoute : nullptr;
}

float ZarnKimOutMul(const Switches& switches, const Data::Unit& unit) {
    return ZarnKimUnit(switches, unit) ? switches.zarnKim->dmgMul : 1.0f;
}

float ZarnTvAtkSpd(const Switches& switches, const Data::Unit& unit) {
    return ZarnTvUnit(switches, unit) ? switches.zarnTv->atkSpdMul : 1.0f;
}

// The factors multiply, and each gain is booked on the damage as raised so far: 100 with factors
// of 1.2 and 1.5 books 20, then 60, and becomes 180. The metal factor comes last and is not
// booked.
float SectBonus(BattleState& battle, const Data::Unit& attacker, float damage) {
    const Switches& switches = battle.switches;
    if (ZarnTvUnit(switches, attacker)) {
        damage = Boost(damage, switches.zarnTv->dmgMul, battle.stats.zarnTvBonusDealt);
    }
    if (battle.reflections.zarnInReflect) {
        return damage;
    }
    if (const ZarnRouteParams* route = ZarnRouteOf(switches, attacker)) {
        damage = Boost(damage, route->dmgMul, battle.stats.zarnRouteDmgDelta);
    }
    return damage * ZarnKimOutMul(switches, attacker);
}

float SectGuard(BattleState& battle, const Data::Unit& victim, float damage) {
    const Switches& switches = battle.switches;
    if (ZarnKimUnit(switches, victim)) {
        damage = Mitigate(damage, switches.zarnKim->InFactor(), battle.stats.zarnKimMitigated);
    }
    if (ZarnTvUnit(switches, victim)) {
        damage = Mitigate(damage, switches.zarnTv->InFactor(), battle.stats.zarnTvMitigated);
    }
    return damage;
}

float SectGuard(BattleState& battle, const Data::Building& victim, float damage) {
    if (battle.reflections.zarnInReflect || !ZarnKimBld(battle.switches, victim)) {
        return damage;
    }
    return Mitigate(damage, battle.switches.zarnKim->InFactor(), battle.stats.zarnKimMitigated);
}

// An invulnerable hero books the whole hit as blocked. Otherwise each reduction works on what the
// one before left: 100 with a factor of 0.8, a resistance of 0.25 and a crowd share of 0.1 goes to
// 80, 60 and 54.
bool ZarnRouteIn(BattleState& battle, const ZarnRouteParams& route, int unit, int attackingBuilding,
                 float& damage) {
    const Unit& hero = battle._units[unit];
    if (hero.zarnRouteInvulEnd > battle.Time()) {
        battle.stats.zarnRouteInvulBlocked += damage;
        return false;
    }
    const float guarded = damage * route.InFactor();
    battle.stats.zarnRouteMitigated += damage - guarded;
    damage = guarded;

    // A building of the excepted element ignores the flat resistance, though not the crowd's. The
    // range check must come first, as the index may name no building.
    const bool pierces =
        InRange(attackingBuilding, battle._buildings) && route.resistExceptElem >= 1 &&
        battle._buildings[attackingBuilding].building.zarnElement == route.resistExceptElem;
    if (route.resistPct > 0.0f && !pierces) {
        damage = Resist(battle, damage, route.resistPct);
    }
    if (route.crowdPct > 0.0f && route.crowdMax > 0) {
        const auto crowd = static_cast<float>(CountCrowd(battle, route, hero.position));
        damage = Resist(battle, damage, route.crowdPct * crowd);
    }
    return true;
}

}  // namespace Orvessa::Keepwright::Sim
