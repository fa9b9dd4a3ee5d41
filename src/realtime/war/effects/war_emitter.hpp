// Short-lived particles and flat marks for the 3D scene of a war. Nothing is pooled: each object
// removes itself.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// Where an effect happens, and how large it is there.
struct WarSpot {
    Handle<Node> parent;
    Vec3 at{0};      ///< in the world
    float unit = 1;  ///< world units to a metre
    /// What `parent` stands on. Marks follow it, and none lies on its water; else they are flat.
    const WarMap* land = nullptr;

    Vec3 Raised(float metres) const { return at + kUp * (metres * unit); }
    WarSpot Scaled(float factor) const { return {parent, at, unit * factor, land}; }
    /// In world units.
    Between<float> Lengths(float low, float high) const { return {low * unit, high * unit}; }
};

/// Starts emitting. Without `seconds` it lives until someone removes it.
Handle<ParticleSystem> AddWarEmitter(Handle<Node> parent, Vec3 at, const Ref<Material>& material,
                                     ParticleEffect effect, std::optional<float> seconds);

/// A square that lies on the ground, `side` world units wide, at the given turn about the vertical.
Handle<SpriteRenderer> AddGroundMark(Handle<Node> parent, Vec3 at, float side, float turn,
                                     const Ref<Material>& material);

/// What a blow or a fire leaves on the ground.
struct FadingMark {
    Ref<Material> material;
    float side = 1;   ///< in world units
    float above = 0;  ///< metres over the ground: the higher of two marks covers the other
    float life = 1;   ///< seconds
    float alpha = 1;
};

/// Lies on the land under the spot, however high that is, at a random turn.
void AddFadingMark(const WarSpot& spot, const FadingMark& mark);

/// How particles fade, and where they begin.
namespace WarParticles {

/// A particle is as opaque as `alpha` for the share `hold` of its life, and then fades away.
inline Gradient FadeOut(float alpha, float hold) {
    return {.alpha = {{0, alpha}, {hold, alpha}, {1, 0}}};
}
inline Gradient FadeOut(float alpha) {
    return {.alpha = Curve::Linear(alpha, 0)};
}

/// Upward and to all sides.
inline EmitterShape Fountain(float radius) {
    return {.kind = ShapeKind::Cone, .radius = radius, .angle = 85, .rotation = kShapeUpward};
}

/// Outward from a ball.
inline EmitterShape Ball(float radius) {
    return {.kind = ShapeKind::Sphere, .radius = radius};
}

/// Outward along the ground.
inline EmitterShape LevelRing(float radius) {
    return {.kind = ShapeKind::Circle, .radius = radius, .rotation = kShapeUpward};
}

}  // namespace WarParticles

}  // namespace Orvessa::Keepwright
