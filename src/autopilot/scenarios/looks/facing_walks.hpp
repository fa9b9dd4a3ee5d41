// Walks of the hero, who is under manual control, in the eight directions of a sprite.
#pragma once

#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// Where a unit faces on the screen, clockwise. `UnitFigures::DirVec` gives each as a vector.
enum class Facing { Down, DownLeft, Left, UpLeft, Up, UpRight, Right, DownRight };

/// For so many game seconds. The hero walks on until the next order.
Steps WalkTowards(Facing facing, float seconds);
/// Stands still for so many.
Steps Halt(float seconds);

}  // namespace Orvessa::Keepwright
