/*
 * Launches projectiles, counts down their flight and applies their effect on landing: damage to a
 * building, or healing or damage to units. A shot refers to its target by index, so it strikes the
 * unit wherever that stands by then, while the flight time stays as computed at launch.
 */
#include "sim/step/projectiles.hpp"

#include "sim/damage/traits.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

void HealAround(BattleState& battle, const Projectile& shot) {
    Unit& patient = battle._units[shot.target];
    patient.Heal(shot.damage);
    for (Unit& other : battle._units) {
        const float distance = other.position.DistanceTo(patient.position);
        if (&other != &patient && !other.IsFlying() && distance < shot.splash * kCell) {
            other.Heal(shot.damage * SplashShare(distance, shot.splash));
        }
    }
}

void Land(BattleState& battle, const Projectile& shot) {
    // The attacker is filled in by the branches, since it comes from a different field for shots
    // at buildings and at units.
    Hit hit{.source = shot.zarnSrc, .target = shot.target, .damage = shot.damage, .direct = true};
    if (shot.type == TargetType::building) {
        hit.attacker = shot.zarnAtk;
        ZarnHitBuilding(battle, hit);
        if (shot.zarnUnitSplash > 0.0f) {
            ZarnTraitSplash(battle, hit, shot.zarnUnitSplash);
        }
    } else if (shot.heal) {
        HealAround(battle, shot);
    } else {
        hit.attacker = shot.zarnAtkBld;
        hit.ranged = true;
        ZarnHitUnit(battle, hit);
        SplashUnits(battle, hit, shot.splash);
    }
}

}  // namespace

void Launch(BattleState& battle, Projectile shot, BattleVector2 aim, float speed) {
    const BattleVector2 from = shot.position;
    shot.id = ++battle.projectileCount;
    // A distance of 8 cells at a speed of 4 takes 2 seconds. The speed must be above zero.
    shot.timer = from.DistanceTo(aim) / (speed * kCell);
    battle.projectiles.push_back(std::move(shot));
    Raise(battle.callbacks.projectileCallback, battle.projectileCount, from, aim);
}

void AdvanceProjectiles(BattleState& battle) {
    // Going backwards, an erase shifts only shots already handled. `Land` must not add
    // projectiles, since growth could move the shot it still reads.
    for (int index = Count(battle.projectiles) - 1; index >= 0; --index) {
        Projectile& shot = battle.projectiles[index];
        shot.timer -= Data::battleFrameRate;
        if (shot.timer <= 0.0f) {
            Land(battle, shot);
            battle.projectiles.erase(battle.projectiles.begin() + index);
        }
    }
}

void SplashUnits(BattleState& battle, const Hit& hit, float splash) {
    if (splash <= 0.0f) {
        return;
    }
    const BattleVector2 centre = battle._units[hit.target].position;
    for (int index = 0; index < Count(battle._units); ++index) {
        const float distance = battle._units[index].position.DistanceTo(centre);
        // The main target is left out, as its own hit is dealt by the caller.
        if (index != hit.target && distance < splash * kCell) {
            ZarnHitUnit(battle, {.source = hit.source,
                                 .target = index,
                                 .damage = hit.damage * SplashShare(distance, splash)});
        }
    }
}

}  // namespace Orvessa::Keepwright::Sim
