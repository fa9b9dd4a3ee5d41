/*
 * Keeps a unit's health and its walks, and reports hits, deaths, healing and new targets through
 * callbacks. Initialize must come before damage or healing, because health starts at 0 and a unit
 * at 0 counts as dead.
 */
#include "sim/state/unit.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Sim {
namespace {

void StartWalking(Unit& unit, float distance) {
    unit.pathTraveledTime = 0.0;
    // No distance takes no time, even at no speed.
    unit.pathTime = distance == 0.0f ? 0.0f : distance / (unit.unit.moveSpeed * kCell);
}

}  // namespace

float Unit::HealableTo() const {
    // A start health of 0 means unwounded. With a maximum of 100, a start at 60 caps healing at
    // 60.
    const bool wounded = unit.zarnStartHealth > 0;
    return static_cast<float>(wounded ? std::min(unit.zarnStartHealth, unit.health) : unit.health);
}

void Unit::Initialize(BattleVector2Int cell) {
    position = GridToWorldPosition(cell);
    health = HealableTo();
}

void Unit::TakeDamage(float damage) {
    // Keeps a second hit from raising dieCallback again.
    if (!IsAlive()) {
        return;
    }
    health -= damage;
    // Reports the whole hit: 30 damage on 10 health is reported as 30.
    Raise(callbacks.damageCallback, unit.databaseID, damage);
    if (!IsAlive()) {
        health = 0.0f;
        Raise(callbacks.dieCallback, unit.databaseID);
    }
}

float Unit::Heal(float amount) {
    if (!(amount > 0.0f && IsAlive())) {
        return 0.0f;
    }
    const float before = health;
    health = std::min(health + amount, HealableTo());
    const float gained = std::max(0.0f, health - before);
    Raise(callbacks.healCallback, unit.databaseID, gained);
    return gained;
}

TargetList Unit::GetAllTargets() const {
    TargetList all = otherTargets;
    all.insert(all.end(), resourceTargets.begin(), resourceTargets.end());
    all.insert(all.end(), defenceTargets.begin(), defenceTargets.end());
    return all;
}

void Unit::AssignTarget(int building, Path route) {
    StartPath(std::move(route));
    attackTimer = unit.attackSpeed;
    target = building;
    Raise(callbacks.targetCallback, unit.databaseID);
}

void Unit::AssignHealerTarget(int patient, float distance) {
    target = patient;
    attackTimer = unit.attackSpeed;
    StartWalking(*this, distance);
}

void Unit::StartPath(Path route) {
    // The length must be read before the route is moved away.
    StartWalking(*this, route.length);
    path = std::move(route);
}

void Unit::Halt() {
    // IsBurrowing needs a path, so an underground unit that halts becomes exposed to defences.
    path.reset();
    moving = false;
}

void Unit::Disengage() {
    Halt();
    target = -1;
}

}  // namespace Orvessa::Keepwright::Sim
