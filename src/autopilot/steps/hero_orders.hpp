// Orders to the hero of the battle on show, which no control of the HUD has to allow.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// Waits, though not for long, until the simulation has the hero. It refuses earlier orders.
Wait UntilHeroObeys();

/// Under manual control the hero waits for orders; otherwise it walks and attacks by itself.
void SetManual(bool manual);
/// Whether the hero's skills cast by themselves.
void SetAutoCasts(bool on);

// Both need manual control. The direction is of any length, and a zero vector stops.

/// Walks that way, in battle cells.
void Steer(Vec2 direction);
/// Walks that way, as the screen shows it.
void SteerOnScreen(Vec2 direction);

}  // namespace Orvessa::Keepwright
