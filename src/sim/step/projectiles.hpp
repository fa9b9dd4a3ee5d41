// The launch, flight and impact of shots.
#pragma once

#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Sim {

/// Gives the shot its id and its flight time from `shot.position` to `aim`, at `speed` cells a
/// second.
void Launch(BattleState& battle, Projectile shot, BattleVector2 aim, float speed);

/// One frame of flight. Shots that land together do so in the reverse order of their launch.
void AdvanceProjectiles(BattleState& battle);

/// Spreads a defence's hit over the units within `splash` cells of its target.
void SplashUnits(BattleState& battle, const Hit& hit, float splash);

}  // namespace Orvessa::Keepwright::Sim
