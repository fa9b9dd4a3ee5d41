/*
 * Pushes the main camera briefly as a blow lands. Start turns the swing into a direction in the
 * picture and sets the age to 0, and Tick advances the age, adds the offset for the frame and
 * clears the age when the jolt is over.
 */
#include "heroes/blade/slice/slice_kick.hpp"

#include "effects/weight/camera_motion.hpp"
#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright {
namespace {

// Seconds.
constexpr float kPeakAt = 0.02f;
constexpr float kDecay = 0.035f;
constexpr float kOverAt = 0.16f;

}  // namespace

void SliceKick::Start(const Camera& roomCamera, Vec3 at, Vec3 swingDir, float pixels) {
    constexpr float kProbe = 0.2f;
    constexpr float kLeastSquared = 1e-8f;
    const Vec2 onScreen(roomCamera.WorldToViewport(at + swingDir * kProbe) -
                        roomCamera.WorldToViewport(at));
    // A swing along the view hardly moves in the picture and has no usable direction, so a jolt
    // that is already running simply goes on.
    if (LengthSquared(onScreen) > kLeastSquared) {
        slCamDir_ = Vec3(-Normalized(onScreen), 0);
        slCamPx_ = pixels;
        slCamT_ = 0;
    }
}

void SliceKick::Tick(float seconds) {
    const Handle<Camera> camera = slCamT_ ? Camera::Main() : nullptr;
    if (!camera) {
        return;
    }
    const float age = *slCamT_ += seconds;
    if (age > kOverAt) {
        slCamT_.reset();
        return;
    }
    // Rises evenly to 1 at 0.02 s, then decays: about 0.37 at 0.055 s and 0.02 at 0.16 s, too
    // little for the cut-off to show.
    const float strength = age < kPeakAt ? age / kPeakAt : std::exp((kPeakAt - age) / kDecay);
    // The orthographic view is twice orthographicSize high: a size of 5 on 1080 pixels gives about
    // 0.0093 units a pixel. The max prevents a division by 0.
    const float unitsPerPixel = 2 * camera->orthographicSize / std::max(Screen::Height(), 1);
    ZARN_TLSkillFx::CamOffset::Add(slCamDir_ * (slCamPx_ * unitsPerPixel * strength));
}

}  // namespace Orvessa::Keepwright
