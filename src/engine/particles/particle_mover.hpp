// Carries particles through one step of time.
#pragma once

#include "engine/particles/particle.hpp"
#include "engine/particles/particle_effect.hpp"

namespace Orvessa {

/// All the velocity that a particle has, noise apart.
inline Vec3 VelocityOf(const Particle& particle, const ParticleMotion& motion) {
    return particle.velocity + motion.velocity.At(particle.velocityShare);
}

/// Holds what is the same for every particle of a step.
class ParticleMover {
public:
    /// `down` is the world's, in the system's space. `clock` scrolls the noise.
    ParticleMover(const ParticleMotion& motion, Vec3 down, float clock, float seconds);

    void Move(Particle& particle) const;

private:
    void Slow(Vec3& velocity) const;
    Vec3 NoiseAt(Vec3 position) const;

    const ParticleMotion& motion_;
    float seconds_;
    Vec3 velocityGain_;
    float noisePhase_;
    float excessKept_;
};

}  // namespace Orvessa
