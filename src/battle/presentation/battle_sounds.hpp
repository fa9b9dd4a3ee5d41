// Describes the field on show to `ZARN_BattleSfx`, which knows no view.
#pragma once

#include "base/battle_pieces.hpp"
#include "base/building/building.hpp"

namespace Orvessa::Keepwright::BattleSounds {

void UnitAttack(Handle<BattleUnit> attacker, Vec3 target);
/// The target may be gone.
void BuildingAttack(const Building& attacker, Handle<BattleUnit> target);

}  // namespace Orvessa::Keepwright::BattleSounds
