// The bodies of the attackers, from their arrival to their fall.
#pragma once

#include <string>

#include "base/battle_pieces.hpp"

namespace Orvessa::Keepwright::UnitFigures {

/// A kind without a visual keeps its template's portrait.
void OnUnitSpawned(Handle<BattleUnit> unit);
/// Leaves a corpse, just before the unit's node goes.
void OnUnitDied(Handle<BattleUnit> unit);

/// A sprite that falls and is gone. Nothing, for a visual that cannot.
void SpawnDeath(const std::string& visual, Vec3 at, int direction, float scale);
/// The screen vector of a sprite's direction: 0 is down, and each step 45 degrees clockwise.
Vec2 DirVec(int direction);

}  // namespace Orvessa::Keepwright::UnitFigures
