// Turns living particles into what a camera draws.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/record/draw_queue.hpp"

namespace Orvessa {

/// How a system's particles stand in the world.
struct ParticlePlacement {
    std::optional<Mat4> toWorld{};  ///< none: they are in world space
    float sizeScale = 1;
    Color tint = kWhite;
};

Bounds BoundsOfParticles(std::span<const Particle> particles, const ParticleEffect& effect,
                         const ParticlePlacement& placement);

/// Draws them in order, so that the youngest lies on top.
void SubmitParticles(DrawQueue& queue, std::span<const Particle> particles,
                     const ParticleEffect& effect, const ParticlePlacement& placement);

}  // namespace Orvessa
