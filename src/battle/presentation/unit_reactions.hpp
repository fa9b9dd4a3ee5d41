// How the attackers strike, flinch and are healed.
#pragma once

#include <cstdint>

#include "base/battle_pieces.hpp"
#include "base/building/building.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::UnitReactions {

void OnUnitAttack(Handle<BattleUnit> attacker, Vec3 target);
void OnUnitDamaged(std::int64_t id);
/// The simulation does not say who healed: the nearest healer is shown to.
void OnUnitHealed(std::int64_t id, float amount);

/// The point that a blow is drawn toward. For a wall, that is the nearest piece that stands.
Vec3 AttackVisualPoint(const BattleUnit& attacker, const Building& target);
/// A troop that fights hand to hand is not shown striking at what is farther away than this.
constexpr NumberOption FarMeleeCells{"-zarnfarmelee", 3.2f};

}  // namespace Orvessa::Keepwright::UnitReactions
