// A blow on the ground of the 3D world: a crater, pebbles and dust.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// What a hit leaves on the ground, the same on every run.
Ref<Texture> CraterTex();

/// Plays the hits. All share three particle systems, so that any number of them makes no new node.
class ZARN_GroundHit : public Component {
public:
    /// `size` is about the crater's width in metres.
    static void Hit(Vec3 point, float size);

private:
    static inline Handle<ZARN_GroundHit> I;

    void OnCreated() override;
    void Update() override;
    Handle<ParticleSystem> AddLayer(const std::string& name, ParticleEffect effect,
                                    Ref<Material> material) const;
    void Emit(Vec3 point, float size);

    Handle<ParticleSystem> crater_;
    Handle<ParticleSystem> rocks_;
    Handle<ParticleSystem> dust_;
    float aliveUntil_ = 0;
};

}  // namespace Orvessa::Keepwright
