// The shadows of the 3D world: each model drawn once more, flat on the ground, or soft blobs as
// their cheap stand-in.
#pragma once

#include "engine/render/light.hpp"
#include "engine/render/renderer.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Draws each model once more, flat on the ground. A renderer is judged once between resets, and
/// gets its shadow as one more material.
class ZARN_W3DShadow {
public:
    /// Planar shadows are wanted.
    static bool Flag();

    /// Looks for new renderers on the world's and the figures' layers, twice a second.
    static void Tick(bool force = false);
    /// Judges those below the node now.
    static void Examine(Handle<Node> root);
    /// Takes their shadows away for good.
    static void DropShadow(Handle<Node> root);
    /// Nothing at or below the node casts one from now on: the ground there is not level.
    static void KeepOff(Handle<Node> root);
    /// Everything is judged afresh by the next tick.
    static void Reset();

    /// A low sun is raised, which keeps shadows short.
    static void SetSun(Handle<Light> sun);
    /// The weather's strength of shadow; below 0 for none in particular.
    static void SetAlpha(float strength);

    /// It is nothing solid that stands on the ground.
    static bool Skip(Handle<Renderer> renderer);
    /// The shadow of what has that material. Null without the shader.
    static Ref<Material> Mat(const Ref<Material>& source);
    /// It is a material that `Mat` made.
    static bool IsShadow(const Ref<Material>& material);

    /// The sprites that still show in the view, the commonest first.
    static std::string Census2D();

    static inline int Casters = 0;  ///< since the last reset
};

// The soft blobs under buildings and plants.

/// Where the blobs lie from what casts them, in cells.
inline constexpr Vec2 ShadowDir{-0.57f, 0.82f};

/// Shared with whatever else wants a blob. Null without its shader.
Ref<Material> ShadowMat();

/// Lays a blob under each building and plant, all in one mesh.
void BuildShadows(City& city);

}  // namespace Orvessa::Keepwright
