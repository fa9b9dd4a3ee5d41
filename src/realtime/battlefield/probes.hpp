// What scenarios ask of a battlefield, and how they send the own hero somewhere. Without a room
// there is nothing, and nothing happens.
#pragma once

#include <optional>
#include <span>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::BfProbes {

struct Crowd {
    Vec3 middle{0.0f};
    int count = 0;
};
/// The densest group among points; nothing for none.
std::optional<Crowd> DensestOf(std::span<const Vec3> points);

/// Soldiers who are fighting now.
int AdFightCount();
std::optional<Crowd> AdDenseFight();

/// The own hero walks there, as after a click.
void AdBfGo(Vec3 goal);
std::optional<Vec3> AdHero();
/// A living hero, however far, before a soldier.
std::optional<Vec3> AdNearestFoe();

/// Whether an enemy is within so many metres of the own hero.
bool BfTestEnemyNear(float metres);
/// Calls out a streak of the own hero.
void BfTestCalls();

}  // namespace Orvessa::Keepwright::BfProbes
