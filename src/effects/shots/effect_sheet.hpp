// The small sheet of pictures that projectiles and statuses are drawn from, and what is made of it.
#pragma once

#include <string>
#include <vector>

#include "engine/particles/particle_effect.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/render/sprite_renderer.hpp"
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

/// Particles, sprites and trails for projectiles. Lengths and speeds are in cells, and all of it
/// needs the effect sheet to be there.
namespace SheetParts {

/// A particle's alpha at birth and a third of the way; it ends at 0.
struct Fade {
    float birth = 1;
    float mid = 1;
};

struct Particles {
    std::string name;
    SheetTile tile = SheetTile::Spark;
    bool additive = true;
    int order = 0;
    Between<float> life = 1;
    Between<float> size = 1;
    Between<float> speed = 0;  ///< outward from a small circle
    Color color = kWhite;
    Fade fade{};
    Curve grow{};
    float gravity = 0;
    Between<Vec3> drift = Vec3(0);
    Between<float> turn = 0;  ///< degrees; what bursts is turned any way
};

/// Plays until it is stopped; `perDistance` counts for each cell travelled.
Handle<ParticleSystem> Stream(Handle<Node> parent, const Particles& look, Emission emission);
/// Throws out `count` particles at once, turned any way. Each lives 70% to 100% of the look's life.
Handle<ParticleSystem> Burst(Handle<Node> parent, int count, const Particles& look);

/// Additive, and that wide whatever the parent's scale.
Handle<SpriteRenderer> Spr(Handle<Node> parent, std::string name, SheetTile tile, float size,
                           Color color = kWhite);

struct Streak {
    std::string name;
    float time = 0;
    float width = 0;
    Color color = kWhite;
    bool additive = false;
    int order = 0;
};
Handle<TrailRenderer> Trail(Handle<Node> parent, const Streak& look);

/// Turns a sprite along a motion on screen; false when there is none.
bool PointAlong(Handle<SpriteRenderer> sprite, Vec3 motion);

}  // namespace SheetParts

}  // namespace Orvessa::Keepwright
