// What the five elements do to a hit, and what a weapon's element adds to it.
#pragma once

#include <string_view>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// The damage of a hit once the elements of both sides have met. Of the buildings, only the
/// defender's hero has an element to overcome.
float ElementsOnBuilding(BattleState& battle, const Data::Unit& attacker, int building,
                         float damage, std::string_view source);
float ZarnElemOnUnit(BattleState& battle, const Data::Building& attacker, int unit, float damage,
                     Data::ZarnHitKind kind);

/// Metal strikes harder, wood and fire linger, water slows and earth stuns.
float ZarnWeaponFx(BattleState& battle, int attacker, Building& building, float damage);

}  // namespace Orvessa::Keepwright::Sim
