// The shadows of the 3D world: each model is drawn once more, flat on the ground.
#pragma once

#include "engine/render/light.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright {

/// A renderer is judged once between resets, and gets its shadow as one more material.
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

}  // namespace Orvessa::Keepwright
