// A particle effect from a file: several emitters that play as one, and what plays them.
#pragma once

#include "engine/particles/particle_system.hpp"

namespace Orvessa {

/// See docs/engine/particles.md for the file.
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

/// Plays one. It sits on a node of its own, which goes once the last particle has. That node's
/// scale stretches the picture on each axis.
class ParticlePlayer : public Component {
public:
    explicit ParticlePlayer(Ref<ParticleAsset> asset) : asset_(std::move(asset)) {}

    void SetSpeed(float speed);
    /// Its emitters take the orders from there on.
    void SetSortingOrder(int lowest);
    /// Ends the emission. The living particles live on.
    void Stop();

    int ParticleCount() const;

private:
    void OnCreated() override;
    void Update() override;

    Ref<ParticleAsset> asset_;
    std::vector<Handle<ParticleSystem>> systems_;
};

}  // namespace Orvessa
