// The strips that effects draw: ribbons through given points, and streaks behind a moving one.
#pragma once

#include <span>

#include "engine/particles/trail_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

struct VfxRibbonPoint {
    Vec3 at{0};
    float halfWidth = 0;
    float alpha = 1;
};

struct VfxRibbonLook {
    Color tint = kWhite;
    float uScale = 1;  ///< texture widths to the world unit
    float uOffset = 0;
    int order = 0;
    bool flipV = false;
};

/// A textured strip through points of the screen plane, rebuilt every frame. Its parent stands at
/// the world's origin.
class VfxRibbon {
public:
    VfxRibbon() = default;
    VfxRibbon(Handle<Node> parent, Ref<Orvessa::Material> material, std::string name);

    void Material(Ref<Orvessa::Material> material) { mr->SetMaterial(std::move(material)); }
    /// Fewer than two points hide it.
    void Set(std::span<const VfxRibbonPoint> points, const VfxRibbonLook& look);
    void Off() { mr->SetEnabled(false); }

    Handle<MeshRenderer> mr;
};

struct VfxTrailLook {
    float time = 0;  ///< seconds that the path stays
    float width = 0;
    Color head = kWhite;
    Color tail = kWhite;
    float boost = 1;
};

/// A streak that an effect drags behind a moving point. It narrows and fades to nothing at its
/// tail.
class VfxTrail {
public:
    VfxTrail() = default;
    VfxTrail(Handle<Node> parent, const VfxTrailLook& look);

    void Recolor(Color head, Color tail);
    void Move(Vec3 point, bool emit, int order);
    /// Jumps there without leaving a streak, and stops emitting.
    void Reset(Vec3 point);

    Handle<TrailRenderer> tr;
};

}  // namespace Orvessa::Keepwright
