/*
 * Computes the pose of a siege vehicle from two sources: the time since it fired and the distance
 * it has rolled. Advance moves the firing clock and adds both into one Offset, which Place then
 * applies to the model. IsAboutToStrike reads the same clock without moving it.
 */
#include "figures/troops/vehicle_motion.hpp"

namespace Orvessa::Keepwright {
namespace {

using Offset = VehicleMotion::Offset;

constexpr float kFireSeconds = 0.8f;
constexpr float kImpactSeconds = 0.45f;

constexpr float kRockRadiansPerMetre = 5.5f;
constexpr float kRockHeight = 0.025f;
constexpr float kRockPitch = 1.6f;

// In both, `progress` runs from 0 to 1, and so do the moments that end each phase.

Offset Recoil(float progress) {
    constexpr float kBackAt = 0.12f;
    constexpr float kLevelAt = 0.3f;
    constexpr float kKick = -0.16f;
    constexpr float kJolt = 4;
    // Fully back after 12% of 0.8 s, about 0.1 s, then an even return over the rest.
    const float back =
        progress < kBackAt ? progress / kBackAt : 1 - InverseLerp(kBackAt, 1, progress);
    return {.push = kKick * back, .pitch = Lerp(kJolt, 0, progress / kLevelAt)};
}

Offset Thrust(float progress) {
    constexpr float kDrawnAt = 0.45f;
    constexpr float kHomeAt = 0.62f;
    constexpr float kLevelAt = 0.75f;
    constexpr float kDrawn = -0.22f;
    constexpr float kReach = 0.38f;
    constexpr float kRearing = -3;
    Offset offset{.pitch = progress > kDrawnAt && progress < kLevelAt ? kRearing : 0};
    if (progress < kDrawnAt) {
        // A quarter of a sine wave starts fast and slows into the drawn position: halfway there,
        // the push is already -0.156 of -0.22.
        offset.push = kDrawn * std::sin(progress / kDrawnAt * kPi / 2);
    } else if (progress < kHomeAt) {
        offset.push = Lerp(kDrawn, kReach, InverseLerp(kDrawnAt, kHomeAt, progress));
    } else {
        offset.push = Lerp(kReach, 0, InverseLerp(kHomeAt, 1, progress));
    }
    return offset;
}

}  // namespace

VehicleMotion::VehicleMotion(std::string_view kind)
    : isShooter_(TroopLibrary::IsShooter(kind)), modelYaw_(kind == "XENO" ? 180 : 0) {}

Offset VehicleMotion::Advance(const TroopGait& gait, float metresRolled, float delta) {
    Offset offset;
    if (fireSeconds_) {
        *fireSeconds_ += delta;
        // The frame that reaches the end still gets its offset; the clock is cleared after that,
        // so the next frame is free of it.
        const float progress = *fireSeconds_ / kFireSeconds;
        offset = isShooter_ ? Recoil(progress) : Thrust(progress);
        if (progress >= 1) {
            fireSeconds_.reset();
        }
    }
    if (gait.isMoving) {
        // Distance drives the rocking, so it keeps step with the speed. One full sway takes about
        // 1.14 m and lifts the vehicle twice, since the height uses the absolute value.
        const float rock = std::sin(metresRolled * kRockRadiansPerMetre);
        offset.height = std::abs(rock) * kRockHeight;
        offset.pitch += rock * kRockPitch;
    }
    return offset;
}

// Ask before Advance, with the same delta. At 0.44 s a delta of 0.02 says yes; once Advance has
// brought the clock to 0.46 the answer is no, so a shot strikes once.
bool VehicleMotion::IsAboutToStrike(float delta) const {
    return fireSeconds_ && *fireSeconds_ < kImpactSeconds &&
           *fireSeconds_ + delta >= kImpactSeconds;
}

void VehicleMotion::Place(Node& model, const Offset& offset, float yaw) const {
    model.SetLocalRotation(Euler(offset.pitch, yaw + modelYaw_, offset.roll));
    // The push follows the heading without modelYaw_, so a model that is turned by 180 degrees
    // still recoils away from where it faces.
    model.SetLocalPosition(Euler(0, yaw, 0) * Vec3(0, offset.height, offset.push));
}

}  // namespace Orvessa::Keepwright
