// The sums of the town camera, apart from any scene.
#pragma once

#include "engine/math/rect.hpp"

namespace Orvessa::Keepwright::CameraMaths {

/// What the camera shows, or is heading for.
struct Framing {
    Vec2 centre{0.0f};
    float zoom = 0;  ///< half the height in view, in world units
};

struct Limits {
    Rect bounds;
    float zoomMin = 0;
    float zoomMax = 0;
    float aspect = 1;
};

/// The nearest framing that shows nothing beyond the bounds.
Framing Confine(Framing wanted, const Limits& limits);

/// The zoom after a turn of the wheel; 120 is one notch towards the town.
float WheelZoom(float zoom, float wheel);

/// One frame of the zoom's easing; `share` is the part of the gap that it closes.
float EaseZoom(float size, float zoom, float share);

/// One frame of a critically damped follow that takes about `smoothFrames`.
Vec3 Follow(Vec3 position, Vec3 target, float smoothFrames);

}  // namespace Orvessa::Keepwright::CameraMaths
