#include "engine/particles/particle_mover.hpp"

namespace Orvessa {
namespace {

constexpr float kGravity = 9.81f;
constexpr float kDampensPerSecond = 30;

/// Close to a sine of period 1, at a fraction of the cost.
Vec3 Wave(Vec3 phase) {
    const Vec3 saw = (phase - Vec3(glm::ivec3(phase))) * 2.0f - glm::sign(phase);
    return 4.0f * saw * (glm::abs(saw) - 1.0f);
}

void Bounce(Particle& particle, const ParticleFloor& floor) {
    if (particle.position.y >= floor.height) {
        return;
    }
    particle.position.y = floor.height;
    if (particle.velocity.y < 0) {
        particle.velocity.y *= -floor.bounce;
        particle.velocity *= 1 - floor.dampen;
        particle.spin *= 1 - floor.dampen;
    }
}

}  // namespace

ParticleMover::ParticleMover(const ParticleMotion& motion, Vec3 down, float clock, float seconds)
    : motion_(motion),
      seconds_(seconds),
      velocityGain_((down * (kGravity * motion.gravity) + motion.force) * seconds),
      noisePhase_(clock * motion.noise.scroll),
      excessKept_(motion.limit
                      ? std::pow(1 - Clamp01(motion.limit->dampen), seconds * kDampensPerSecond)
                      : 1) {}

void ParticleMover::Move(Particle& particle) const {
    particle.age += seconds_;
    particle.velocity += velocityGain_;
    Slow(particle.velocity);
    // Half the gain is taken back, so that an arc is the same at any frame rate.
    Vec3 velocity = VelocityOf(particle, motion_) - velocityGain_ * 0.5f;
    if (motion_.noise.strength != 0) {
        velocity += NoiseAt(particle.position) * motion_.noise.strength;
    }
    particle.position += velocity * seconds_;
    particle.rotation += particle.spin * seconds_;
    if (motion_.floor) {
        Bounce(particle, *motion_.floor);
    }
}

void ParticleMover::Slow(Vec3& velocity) const {
    if (motion_.drag > 0) {
        velocity /= 1 + motion_.drag * Length(velocity) * seconds_;
    }
    if (motion_.limit) {
        const float limit = std::max(motion_.limit->speed, 0.0f);
        if (const float speed = Length(velocity); speed > limit) {
            velocity *= (limit + (speed - limit) * excessKept_) / speed;
        }
    }
}

/// No axis depends on itself, so the flow has no sinks for particles to gather in. The slants
/// keep its pattern from lining up with the axes.
Vec3 ParticleMover::NoiseAt(Vec3 position) const {
    constexpr Vec3 kSlant{0.61f, -0.73f, 0.47f};
    constexpr Vec3 kOffset{0.13f, 0.41f, 0.77f};
    const Vec3 at = position * motion_.noise.frequency;
    return Wave(Vec3(at.y, at.z, at.x) + Vec3(at.z, at.x, at.y) * kSlant + kOffset + noisePhase_);
}

}  // namespace Orvessa
