/*
 * Charges a unit's attack timer and carries out one attack on its target building. AttackTarget
 * has WeighBlow settle the damage, then Shoot sends it off as a projectile or StrikeInMelee lands
 * it at once. The timer, the callback, the count of ordered hits and the wallbreaker's own death
 * follow in that order. The unit's target must be a valid building index throughout.
 */
#include "sim/step/unit_attack.hpp"

#include "sim/damage/balance.hpp"
#include "sim/damage/blows.hpp"
#include "sim/damage/traits.hpp"
#include "sim/state/building.hpp"
#include "sim/step/hero_buildings.hpp"
#include "sim/step/projectiles.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr float kThrustCells = 1.0f;
constexpr float kThrustShare = 0.5f;

// The multiplier applies only if the target belongs to the group that the unit prefers; any other
// pairing gives 1.
float PriorityMultiplier(const Data::Unit& unit, const Building& target) {
    using enum Data::TargetPriority;
    const Data::BuildingID kind = target.building.id;
    const bool preferred = (unit.priority == defenses && ZarnIsDefense(kind)) ||
                           (unit.priority == resources && IsResourceBuilding(kind)) ||
                           (unit.priority == walls && target.IsWall());
    return preferred ? unit.priorityMultiplier : 1.0f;
}

// Slot 0 is the plain attack; other slots count as skills for this unit kind alone.
bool IsHeroSkill(const Unit& unit, const Blow& blow) {
    return blow.slot != 0 && unit.unit.id == Data::UnitID::chuongmon;
}

/// Lets a built-in skill take the place of the attack, and keeps the hero's tally.
Blow ZarnApplyHeroSkill(BattleState& battle, Unit& unit, float damage) {
    const Blow blow = NextBlow(unit, unit.unit, damage);
    if (unit.unit.id != Data::UnitID::chuongmon) {
        return blow;
    }
    Statistics& stats = battle.stats;
    // The tally and the callback take the damage before traits, the basic factor and the critical
    // roll, which WeighBlow applies afterwards.
    stats.zarnHeroDamage += blow.damage;
    ++stats.zarnHeroHits;
    if (blow.slot != 0) {
        // Slot 1 has its own counter, and any other skill slot goes to the second.
        ++(blow.slot == 1 ? stats.zarnHeroSkillHits : stats.zarnHeroSkill2Hits);
        stats.zarnHeroSkillDamage += blow.damage;
    }
    Raise(battle.callbacks.heroHitCallback, unit.unit.databaseID,
          battle._buildings[unit.target].building.databaseID, blow.damage, blow.slot, blow.splash);
    return blow;
}

Blow WeighBlow(BattleState& battle, int index) {
    Unit& unit = battle._units[index];
    const float multiplier = PriorityMultiplier(unit.unit, battle._buildings[unit.target]);
    // The priority multiplier goes in before a skill is chosen: a damage of 20 with a multiplier
    // of 2 reaches NextBlow as 40.
    Blow blow = ZarnApplyHeroSkill(battle, unit, multiplier * GetUnitDamage(battle, unit));
    blow.damage *= ZarnTraitOut(battle, index, unit.target);
    // Zero means that no factor is set. The hero's skills are exempt, as the factor is for plain
    // attacks.
    if (unit.unit.zarnBasicMul > 0.0f && !IsHeroSkill(unit, blow)) {
        blow.damage *= unit.unit.zarnBasicMul;
    }
    // Rolled last, on the damage with the other factors already in it.
    blow.damage = RollAttackCritical(battle, index, blow.damage);
    return blow;
}

void ZarnSkillSplashBuildings(BattleState& battle, int unit, int target, const Blow& blow) {
    // The distance is ignored, so each building around takes the same share.
    ForEachBuildingAround(battle, target, blow.splash, [&](int other, float) {
        ZarnHitBuilding(battle, {.source = "U:chuongmon:skill_splash",
                                 .target = other,
                                 .damage = blow.damage * kSkillSplashShare,
                                 .attacker = unit});
    });
}

// With both trait switches on, half the damage spreads over one cell: a blow of 40 spreads 20. The
// attempt to break a slam does not depend on the switches.
void Thrust(BattleState& battle, int unit, int target, float damage) {
    if (battle.switches.zarnTraits && battle.switches.zarnTraitsV2) {
        ++battle.stats.zarnTraitThrust;
        ZarnTraitSplash(battle,
                        {.source = "U:thuongbinh:xuyen",
                         .target = target,
                         .damage = damage * kThrustShare,
                         .attacker = unit},
                        kThrustCells);
    }
    // Called for any target; ZarnCanThuong itself turns away buildings that are not winding up.
    ZarnCanThuong(battle, battle._units[unit], battle._buildings[target]);
}

void StrikeInMelee(BattleState& battle, int index, const Blow& blow) {
    const Unit& unit = battle._units[index];
    const std::string source = ZarnUnitKey(unit.unit) + (IsHeroSkill(unit, blow) ? ":skill" : "");
    ZarnHitBuilding(battle, {.source = source,
                             .target = unit.target,
                             .damage = blow.damage,
                             .attacker = index,
                             .direct = true});
    if (blow.splash > 0.0f) {
        ZarnSkillSplashBuildings(battle, index, unit.target, blow);
    }
    if (unit.unit.id == Data::UnitID::thuongbinh) {
        Thrust(battle, index, unit.target, blow.damage);
    }
}

// The shot carries the damage weighed at launch, so later changes to the unit do not alter it. Its
// splash comes from the unit's record, not from the blow.
void Shoot(BattleState& battle, int index, float damage) {
    const Unit& unit = battle._units[index];
    Projectile shot{.target = unit.target,
                    .damage = damage,
                    .zarnUnitSplash = unit.unit.splashRange,
                    .type = TargetType::building,
                    .zarnSrc = ZarnUnitKey(unit.unit),
                    .zarnAtk = index,
                    .position = unit.position};
    Launch(battle, std::move(shot), battle._buildings[unit.target].worldCenterPosition,
           unit.unit.rangedSpeed);
}

void CountOrderedHit(Unit& unit) {
    // Zero or less means that no counted order is running, and the hit changes nothing.
    if (unit.zarnAtkLeft <= 0) {
        return;
    }
    // With two hits ordered, the first leaves 1 and the second reaches 0, which clears the intent
    // and asks for a stop.
    if (--unit.zarnAtkLeft == 0) {
        unit.zarnIntentB = -1;
        unit.zarnStopAfterHit = true;
    }
}

}  // namespace

void AttackTarget(BattleState& battle, int unit, double dt) {
    Unit& attacker = battle._units[unit];
    // A zarnHastePct of 0.3 makes the timer run 1.3 times as fast while the buff lasts.
    const double haste = attacker.zarnBuffT > 0.0 ? 1.0 + attacker.zarnHastePct : 1.0;
    attacker.attackTimer += dt * haste * ZarnTvAtkSpd(battle.switches, attacker.unit);
    // Written as a negation so that a timer that is not a number also returns here instead of
    // striking.
    if (!(attacker.attackTimer >= attacker.unit.attackSpeed)) {
        return;
    }

    const Blow blow = WeighBlow(battle, unit);
    if (attacker.IsRanged()) {
        Shoot(battle, unit, blow.damage);
    } else {
        StrikeInMelee(battle, unit, blow);
    }
    // attackSpeed is the time between attacks. Subtracting keeps the surplus: 1.03 s on the timer
    // with an attackSpeed of 1 leaves 0.03 for the next attack.
    attacker.attackTimer -= attacker.unit.attackSpeed;
    Raise(attacker.callbacks.attackCallback, attacker.unit.databaseID,
          battle._buildings[attacker.target].building.databaseID);
    CountOrderedHit(attacker);
    // It dies by its own blow, and only after the hit, the callback and the order count are done.
    if (attacker.unit.id == Data::UnitID::wallbreaker) {
        attacker.TakeDamage(attacker.health);
    }
}

}  // namespace Orvessa::Keepwright::Sim
