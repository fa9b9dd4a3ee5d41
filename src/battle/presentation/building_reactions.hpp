// How the defenders shoot, flinch and fall.
#pragma once

#include "base/battle_pieces.hpp"
#include "base/building/building.hpp"

namespace Orvessa::Keepwright::BuildingReactions {

/// The target may be gone.
void OnBuildingAttack(Handle<Building> attacker, Handle<BattleUnit> target);
void OnBuildingDamaged(Handle<Building> building);
/// Just before the building's node goes.
void OnBuildingDestroyed(Handle<Building> building);

}  // namespace Orvessa::Keepwright::BuildingReactions
