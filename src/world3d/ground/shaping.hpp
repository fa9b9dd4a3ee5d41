// The small functions that the ground painter shapes its edges with.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Shaping {

/// Rises smoothly from 0 at one edge to 1 at the other.
inline float SS(float from, float to, float value) {
    return SmoothStep(0, 1, (value - from) / (to - from));
}

/// 1 well within `width` and 0 well beyond it, with an edge that is `soft` wide.
inline float Band(float distance, float width, float soft) {
    return 1 - SmoothStep(0, 1, (distance - width) / soft + 0.5f);
}

/// From a point to the rectangle; 0 inside it.
inline float RectDist(Vec2 point, const Rect& area) {
    return Distance(point, glm::clamp(point, area.Min(), area.Max()));
}

/// Smooth noise of about 0 to 1, with `scale` bumps to a unit.
inline float N(float x, float z, float scale) {
    return PerlinNoise(x * scale + 13.7f, z * scale + 71.3f);
}

}  // namespace Orvessa::Keepwright::Shaping
