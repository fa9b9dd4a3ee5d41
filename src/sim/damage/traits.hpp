// The passive traits of the kinds of troop.
#pragma once

#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Sim {

/// The factor on damage that the unit takes.
float ZarnTraitIn(BattleState& battle, int unit);

/// The factor on the unit's attack on a building. It also remembers the attack.
float ZarnTraitOut(BattleState& battle, int unit, int target);

/// A bomber's death blast, which hurts the walls beside it.
void ZarnTraitBlast(BattleState& battle, int unit);

/// Spreads a hit over the buildings within `splash` cells of its target.
void ZarnTraitSplash(BattleState& battle, const Hit& hit, float splash);

}  // namespace Orvessa::Keepwright::Sim
