/*
 * Moves a missile from start to end by its eased progress and leaves the drawing to the subclass.
 */
#include "effects/playback/projectile.hpp"

namespace Orvessa::Keepwright {

void ZARN_VfxProjectile::Launch(VfxProfile profile, const VfxFlight& shot) {
    // `Progress` divides by this, so it must stay above zero.
    flight = std::max(shot.time, 0.05f);
    Begin(std::move(profile), shot.scale, flight);
    a = shot.from;
    b = shot.to;
    dir = VfxU::Heading(b - a);
    angle = VfxU::Ang(dir);
    idx = shot.index;
    shed.Reset();
    OnLaunch();
}

void ZARN_VfxProjectile::Tick(float dt) {
    const Vec3 pos = Lerp(a, b, Ease(Progress()));
    // Sorted no higher than its end, it is never hidden by its target.
    Draw(pos, dt, VfxU::Ord(std::min(pos.y, b.y) - 0.3f * S, 60));
}

VfxPose ZARN_VfxProjectile::GroundGlow(Vec3 pos, Vec2 size, Color color) const {
    // Uses plain progress, not the eased position, so the glow keeps to the ground line: halfway
    // from height 2 to 4 it lies at 3, less 0.42 `S`.
    const float ground = Lerp(a.y, b.y, Progress()) - 0.42f * S;
    return {.at = {pos.x, ground, pos.z},
            .size = size,
            .color = color,
            .order = VfxU::Ord(ground + 0.9f * S, 0)};
}

}  // namespace Orvessa::Keepwright
