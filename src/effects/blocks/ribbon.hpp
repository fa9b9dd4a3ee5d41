// A textured strip through points of the screen plane, rebuilt every frame.
#pragma once

#include <span>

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

/// Its parent stands at the world's origin.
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

}  // namespace Orvessa::Keepwright
