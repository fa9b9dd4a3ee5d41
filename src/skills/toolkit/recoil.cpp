/*
 * Pushes a node along one direction and back within 0.18 seconds, remembering the applied offset
 * so that exactly this can be taken off again.
 */
#include "skills/toolkit/recoil.hpp"

namespace Orvessa::Keepwright::Skills {

Recoil::Recoil(Handle<Node> target, Vec2 direction)
    : tgt(target), direction_(Normalized(direction)) {}

void Recoil::Tick(float seconds) {
    constexpr float kSeconds = 0.18f;
    constexpr float kDistance = 0.06f;
    age_ += seconds;
    const float share = Clamp01(age_ / kSeconds);
    // At half time this is 0.06 * 1 * 0.75 = 0.045; from the end on it is exactly 0.
    Displace(share < 1 ? kDistance * std::sin(kPi * share) * (1 - 0.5f * share) : 0);
}

void Recoil::Displace(float distance) {
    const Vec3 wanted(direction_ * distance, 0);
    if (tgt && wanted != reactAppliedP) {
        tgt->SetPosition(tgt->Position() + wanted - reactAppliedP);
        reactAppliedP = wanted;
    }
}

}  // namespace Orvessa::Keepwright::Skills
