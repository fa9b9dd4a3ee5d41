// A particle effect from a file: several emitters that play as one.
#pragma once

#include "engine/particles/particle_effect.hpp"
#include "engine/render/material.hpp"

namespace Orvessa {

/// See docs/engine/particles.md for the file. Play it with `ParticlePlayer`.
class ParticleAsset : public Asset {
public:
    static constexpr std::array kExtensions{".json"};
    static Ref<ParticleAsset> FromFile(const ResourceFile& file);

    struct Emitter {
        ParticleEffect effect;
        Ref<Material> material;
    };

    std::vector<Emitter> emitters;  ///< from the back
};

}  // namespace Orvessa
