/*
 * Measures where a point lies in the main camera's view and derives loudness and stereo position
 * from that, looking up the camera anew for each point.
 */
#include "services/audio/hearing.hpp"

#include "engine/render/camera.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Hearing {
namespace {

/// Sounds come from the side where they are on screen.
constexpr OnWhenOne Pans{"-zarnaudiopan", true};

constexpr float kSmallestView = 0.01f;
constexpr float kFullVolumeWithin = 0.35f;
constexpr float kFarVolume = 0.35f;
constexpr float kPanSlope = 1.5f;
constexpr float kWidestPan = 0.8f;
constexpr float kPannedWithin = 1.1f;  ///< viewports from the middle

}  // namespace

float Rel(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return 0;
    }
    const Vec3 offset = glm::abs(point - camera->GetNode()->Position());
    const float halfHeight = camera->orthographicSize;
    // The larger axis decides, so 1 traces the rectangular edge of the view. With a half height of
    // 5 and an aspect of 2, an offset of (5, 4) gives max(0.5, 0.8) = 0.8.
    return std::max(offset.x / std::max(halfHeight * camera->Aspect(), kSmallestView),
                    offset.y / std::max(halfHeight, kSmallestView));
}

float Pan(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !Pans()) {
        return 0;
    }
    const Vec2 offset = Vec2(camera->WorldToViewport(point)) - 0.5f;
    if (std::abs(offset.x) > kPannedWithin || std::abs(offset.y) > kPannedWithin) {
        return 0;
    }
    // A point at viewport x 0.7 is 0.2 from the middle and pans to 0.3.
    return Clamp(offset.x * kPanSlope, -kWidestPan, kWidestPan);
}

float Falloff(float rel, float far) {
    return Lerp(1, kFarVolume, InverseLerp(kFullVolumeWithin, far, rel));
}

}  // namespace Orvessa::Keepwright::Hearing
