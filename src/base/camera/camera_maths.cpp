/*
 * Works out the camera's framing, zoom and motion from the arguments alone, keeping no state
 * between calls.
 */
#include "base/camera/camera_maths.hpp"

#include "base/input/action_set.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::CameraMaths {

Framing Confine(Framing wanted, const Limits& limits) {
    const Rect& bounds = limits.bounds;
    const float allowed = std::min(std::max(wanted.zoom, limits.zoomMin), limits.zoomMax);
    float zoom = allowed;
    if (2 * allowed > bounds.height) {
        zoom = bounds.height / 2;
    }
    if (2 * allowed * limits.aspect > bounds.width) {
        zoom = bounds.width / limits.aspect / 2;
    }
    // Where both limits bind, the lower one wins.
    const Vec2 half(zoom * limits.aspect, zoom);
    return {.centre = glm::max(glm::min(wanted.centre, bounds.Max() - half), bounds.Min() + half),
            .zoom = zoom};
}

float WheelZoom(float zoom, float wheel) {
    constexpr float kStepIn = 0.88f;
    // A faint turn counts as a whole notch and a wild one as three at most: zoom 10 becomes 8.8 or
    // about 6.8 on the way in.
    const float notches = Clamp(std::abs(wheel) / InputActionSet::kWheelStep, 1.0f, 3.0f);
    return zoom * std::pow(wheel > 0 ? kStepIn : 1 / kStepIn, notches);
}

float EaseZoom(float size, float zoom, float share) {
    constexpr float kCloseEnough = 0.01f;
    // The last bit is a jump, since Lerp alone would only creep nearer.
    return std::abs(size - zoom) >= kCloseEnough ? Lerp(size, zoom, share) : zoom;
}

Vec3 Follow(Vec3 position, Vec3 target, float smoothFrames) {
    // No speed is carried over between frames. smoothFrames must be above 0; with 2, x is 1 and
    // about 74% of the gap remains after the frame.
    const float x = 2 / smoothFrames;
    // A cheap stand-in for exp(-x).
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    return target + (position - target) * (1 + x) * decay;
}

}  // namespace Orvessa::Keepwright::CameraMaths
