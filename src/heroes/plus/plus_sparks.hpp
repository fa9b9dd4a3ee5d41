// The particles of an enhanced weapon, in the 3D world: sparks, embers, and a palm's glow and
// burst.
#pragma once

#include <span>

#include "engine/particles/particle_system.hpp"
#include "heroes/plus/plus_tier.hpp"

namespace Orvessa::Keepwright {

/// `scale` is what a metre of the hero's room measures in the 3D world.
class PlusSparks {
public:
    /// Its nodes end with `owner`.
    explicit PlusSparks(Handle<Node> owner) : owner_(owner) {}

    /// One frame's share along a stretch of the blade. `swing` is 1 in a full swing.
    void PlusParticles(const PlusLook& look, Vec3 inner, Vec3 tip, float swing, float seconds);
    void HandGlow(const PlusLook& look, std::span<const Vec3> hands, float scale, float seconds);
    void PalmBurst(const PlusLook& look, Vec3 at, float scale);
    void Clear();

private:
    void EmitStar(const ParticleBirth& birth);
    /// Empty without its shader.
    Handle<ParticleSystem> PlusPS(const std::string& name, Ref<Texture> texture) const;

    Handle<Node> owner_;
    Handle<ParticleSystem> stars_;
    Handle<ParticleSystem> glow_;
    // Particles that are owed.
    float sparksDue_ = 0;
    float embersDue_ = 0;
    float glowDue_ = 0;
};

}  // namespace Orvessa::Keepwright
