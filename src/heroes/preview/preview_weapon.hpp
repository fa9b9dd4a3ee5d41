// A sect's weapon on the gear screen shows the rarity of the one equipped: a halo, and from gold
// on a light and sparks.
#pragma once

#include <optional>
#include <set>

#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

class PreviewWeapon {
public:
    /// For the labs: a level from 0 to 3 in place of the rarity's, or -1.
    static inline int DevGlow = -1;

    PreviewWeapon(Handle<Node> model, PreviewSource source)
        : model_(model), source_(std::move(source)) {}

    /// Gives the sword of a hero who poses in the studio a fixed share of its bearer's height,
    /// once.
    void PresentationWeaponScale();
    void RarityGlow();

    int GlowLevel = 0;

private:
    /// False when it does not glow.
    bool Dress(MeshRenderer& weapon) const;
    void StudioWeapon(MeshRenderer& weapon) const;
    Ref<Material> HaloMat(const MeshRenderer& weapon) const;
    /// Both go out without a box.
    void Shine(const std::optional<Bounds>& box);
    void Sparks(const std::optional<Bounds>& box);

    Handle<Node> model_;
    PreviewSource source_;
    std::set<Handle<Node>> wscaled_;
    Handle<Light> glowLight_;
    Handle<ParticleSystem> sparks_;
};

}  // namespace Orvessa::Keepwright
