// What a blow and a footfall throw up in the hero's room.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "heroes/blade/target/hit_target.hpp"

namespace Orvessa::Keepwright {

/// Before `Setup` its systems are empty, and it does nothing.
class SliceDebris {
public:
    void Setup(Handle<Node> room);

    /// Chips of the target's colours, and puffs.
    void Throw(const IZarnHitTarget& target, Vec3 at, Vec3 swingDir, ZarnHitTier tier);
    void KickUpDust(Vec3 onGround);

    /// Chips and puffs hang in the air until `Resume`, unless the hold is too short to see.
    void Freeze(float hold);
    void Resume();

    /// The living particles of all three.
    int ParticleCount() const;

    Handle<ParticleSystem> slChips;
    Handle<ParticleSystem> slPuff;
    Handle<ParticleSystem> slGroundDust;

private:
    bool slPausedFx_ = false;
};

}  // namespace Orvessa::Keepwright
