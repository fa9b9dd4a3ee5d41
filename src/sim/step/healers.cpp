/*
 * Sends a healer to the nearest hurt ally and heals it there, by touch or with a healing
 * projectile. `HandleHealer` keeps the current patient while it is hurt, otherwise looks for
 * another, and then either treats it or moves closer. The patient is an index into `_units`, with
 * -1 for none.
 */
#include "sim/step/healers.hpp"

#include "sim/step/projectiles.hpp"
#include "sim/step/unit_powers.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

void FindHealerTargets(const BattleState& battle, Unit& healer) {
    constexpr float kFarthest = 99999.0f;
    int patient = -1;
    float nearest = kFarthest;
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& other = battle._units[index];
        if (&other == &healer || !other.IsHurt() || other.IsFlying()) {
            continue;
        }
        if (const float distance = other.position.DistanceTo(healer.position); distance < nearest) {
            patient = index;
            nearest = distance;
        }
    }
    if (patient >= 0) {
        healer.AssignHealerTarget(patient, nearest + kCell);
    }
}

void HealByTouch(BattleState& battle, const Unit& healer, float amount) {
    Unit& patient = battle._units[healer.target];
    patient.Heal(amount);
    for (Unit& other : battle._units) {
        // The splash range is that of the unit being healed.
        const float splash = other.unit.splashRange;
        const float distance = other.position.DistanceTo(patient.position);
        // The strict comparison leaves everyone out when the patient's splash range is 0.
        if (&other != &healer && &other != &patient && distance < splash * kCell) {
            other.Heal(amount * SplashShare(distance, splash));
        }
    }
}

void Treat(BattleState& battle, Unit& healer, double dt) {
    healer.attackTimer += dt;
    if (healer.attackTimer < healer.unit.attackSpeed) {
        return;
    }
    // Keeps the remainder for the next treatment; one call treats at most once.
    healer.attackTimer -= healer.unit.attackSpeed;
    const float amount = GetUnitDamage(battle, healer);
    if (healer.IsRanged()) {
        Launch(
            battle,
            {.target = healer.target, .damage = amount, .heal = true, .position = healer.position},
            battle._units[healer.target].position, healer.unit.rangedSpeed);
    } else {
        HealByTouch(battle, healer, amount);
    }
    Raise(healer.callbacks.attackCallback, healer.unit.databaseID, 0);
}

}  // namespace

void HandleHealer(BattleState& battle, Unit& healer, double dt) {
    healer.moving = false;
    if (healer.target < 0 || !battle._units[healer.target].IsHurt()) {
        // Cleared first because `FindHealerTargets` leaves the field alone when it finds nobody.
        healer.target = -1;
        FindHealerTargets(battle, healer);
    }
    if (healer.target < 0) {
        return;
    }
    const BattleVector2 patient = battle._units[healer.target].position;
    const float distance = healer.position.DistanceTo(patient);
    // The extra cell makes the healer come one cell closer than its full range before it treats.
    if (distance + kCell <= healer.unit.attackRange) {
        Treat(battle, healer, dt);
    } else if (distance > 0.0f) {
        healer.moving = true;
        const float step = GetUnitMoveSpeed(battle, healer) * static_cast<float>(dt) * kCell;
        // `step / distance` is the share of the way to cover: a step of 3 over a distance of 12
        // moves a quarter of it. The test above keeps the divisor from being zero.
        healer.position = BattleVector2::LerpUnclamped(healer.position, patient, step / distance);
    }
}

}  // namespace Orvessa::Keepwright::Sim
