// Steps that work the combat HUD with simulated fingers, each known by its id. Points are screen
// pixels from the bottom left.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

Steps TapAt(int id, Vec2 point);
/// Slides for `seconds`, then rests at `to` for `hold` before it lifts; both in game time.
Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold);

}  // namespace Orvessa::Keepwright
