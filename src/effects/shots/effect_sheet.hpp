// The small sheet of pictures that projectiles and statuses are drawn from.
#pragma once

#include <vector>

#include "engine/particles/particle_effect.hpp"
#include "engine/render/material.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// In rows from the top left.
enum class SheetTile { OrbRing, Crater, Crack, Rock, Comet, Glow, ShockRing, Spark, Smoke };

struct EffectSheet {
    static constexpr int kSide = 3;

    /// Null while its texture is missing; it is looked for again at each call.
    static const EffectSheet* Get();
    /// Makes every particle show that one tile.
    static ParticleSheet Cell(SheetTile tile);

    const Ref<Material>& MaterialOf(bool additive) const { return additive ? addM : alphaM; }

    Ref<Material> alphaM;
    Ref<Material> addM;
    std::vector<Ref<Sprite>> tiles;  ///< by `SheetTile`, each one world unit wide
};

/// A plain material for a texture, which covers the scene or adds to it. Make it once and
/// change neither: they are admitted to the `EffectPage`.
Ref<Material> EffectMaterial(std::string name, Ref<Texture> texture, bool additive);

/// Leaves a particle system or a trail where it is, to die out and be destroyed after that long.
void LetDieOut(Handle<Node> emitter, float seconds);

}  // namespace Orvessa::Keepwright
