// The bodies of those who fight in a raid.
#pragma once

#include <string>
#include <vector>

#include "base/battle_pieces.hpp"
#include "battle/field/battle_field.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// The bodies of a town's guards and masters.
namespace DefenderFigures {

/// Every guard loses the tower that it borrowed, and gets a figure.
void DecorateAll(const std::vector<BuildingOnGrid>& buildings);

}  // namespace DefenderFigures

/// The bodies of the attackers, from their arrival to their fall.
namespace UnitFigures {

/// A kind without a visual keeps its template's portrait.
void OnUnitSpawned(Handle<BattleUnit> unit);
/// Leaves a corpse, just before the unit's node goes.
void OnUnitDied(Handle<BattleUnit> unit);

/// A sprite that falls and is gone. Nothing, for a visual that cannot.
void SpawnDeath(const std::string& visual, Vec3 at, int direction, float scale);
/// The screen vector of a sprite's direction: 0 is down, and each step 45 degrees clockwise.
Vec2 DirVec(int direction);

}  // namespace UnitFigures

}  // namespace Orvessa::Keepwright
