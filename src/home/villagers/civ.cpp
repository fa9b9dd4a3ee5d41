/*
 * Changes a villager's heading or work clip, and keeps the old one when the new is of no use.
 */
#include "home/villagers/civ.hpp"

namespace Orvessa::Keepwright {

void Civ::FaceTo(Vec2 point) {
    const Vec2 toward = point - pos;
    if (LengthSquared(toward) > 1e-4f) {
        yaw = HeadingOf(toward);
    }
}

void Civ::SwapWork(const Ref<AnimationClip>& clip) {
    if (clip) {
        workClip = clip;
    }
}

}  // namespace Orvessa::Keepwright
