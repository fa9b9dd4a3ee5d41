// Particles, sprites and trails for projectiles. Lengths and speeds are in cells, and all of it
// needs the effect sheet to be there.
#pragma once

#include <string>

#include "effects/shots/effect_sheet.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright::SheetParts {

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
};

/// Plays until it is stopped; `perDistance` counts for each cell travelled.
Handle<ParticleSystem> Stream(Handle<Node> parent, const Particles& look, Emission emission);
/// That many at once, turned any way. Each lives 70% to 100% of the look's life.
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

}  // namespace Orvessa::Keepwright::SheetParts
