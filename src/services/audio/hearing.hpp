#pragma once

#include "engine/math/vectors.hpp"

/// Where a point of the 2D view lies for the ear. Without a main camera, all is in the middle.
namespace Orvessa::Keepwright::Hearing {

/// The distance from the middle of the view; 1 is its edge.
float Rel(Vec3 point);
/// -0.8 (left) to 0.8.
float Pan(Vec3 point);
/// Full volume near the middle, falling to 35 % at the relative distance `far`.
float Falloff(float rel, float far);

}  // namespace Orvessa::Keepwright::Hearing
