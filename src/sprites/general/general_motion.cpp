/*
 * Turns the way a figure moved since the last call into a smoothed speed and a facing that follows
 * it gradually.
 */
#include "sprites/general/general_motion.hpp"

namespace Orvessa::Keepwright {

Vec2 GeneralFacing::Follow(Vec3 position, float cell, float turnRate, float seconds) {
    constexpr float kSpeedSmoothing = 9;
    constexpr float kTurnsAboveCellsPerSecond = 0.18f;

    const Vec2 step = position - lastPos;
    lastPos = position;
    // Both callers rule out a `seconds` of 0, by which the step is divided.
    vx = Approach(vx, step.x / seconds, kSpeedSmoothing, seconds);
    // Slower drift keeps the old target, so a figure that hardly moves does not flip.
    if (std::abs(vx) > cell * kTurnsAboveCellsPerSecond) {
        faceTarget = -Sign(vx);
    }
    faceSign = MoveTowards(faceSign, faceTarget, turnRate * seconds);
    return step;
}

}  // namespace Orvessa::Keepwright
