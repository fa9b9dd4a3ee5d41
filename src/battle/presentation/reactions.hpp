// How those who fight in a raid show their blows, flinch, are healed and fall.
#pragma once

#include <cstdint>

#include "base/battle_pieces.hpp"
#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// The attackers.
namespace UnitReactions {

void OnUnitAttack(Handle<BattleUnit> attacker, Vec3 target);
void OnUnitDamaged(std::int64_t id);
/// The simulation does not say who healed: the nearest healer is shown to.
void OnUnitHealed(std::int64_t id, float amount);

/// The point that a blow is drawn toward. For a wall, that is the nearest piece that stands.
Vec3 AttackVisualPoint(const BattleUnit& attacker, const Building& target);

}  // namespace UnitReactions

/// The defenders.
namespace BuildingReactions {

/// The target may be gone.
void OnBuildingAttack(Handle<Building> attacker, Handle<BattleUnit> target);
void OnBuildingDamaged(Handle<Building> building);
/// Just before the building's node goes.
void OnBuildingDestroyed(Handle<Building> building);

}  // namespace BuildingReactions

}  // namespace Orvessa::Keepwright
