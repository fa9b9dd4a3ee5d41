// The shared materials of effects.
#pragma once

#include <array>

#include "effects/profiles/palette.hpp"
#include "engine/render/material.hpp"

namespace Orvessa::Keepwright {

ENUMERATION(VfxBlend, Add, Alpha, Erode, Premul);

/// A grey texture that flickers, coloured through a ramp.
struct VfxSpiritLook {
    std::string_view texture;
    std::array<Color, 4> ramp{};  ///< from deep to bright
    std::string_view rampKey;     ///< stands for the ramp and the speed in the cache
    bool additive = false;
    float blur = 0;
    float boost = 1;
    float flicker = 0;
    float speed = 1;
};

/// Noise that streams through a mask.
struct VfxFlowLook {
    std::string_view mask;
    VfxPalette palette{};
    std::string_view paletteKey;  ///< stands for the palette in the cache
    float speed = 1;
    Vec2 tile{1};
    float boost = 1;
    float opacity = 1;
};

/// Each is made once and never freed, so equal effects share a draw. `boost` is a brightness.
class ZARN_VfxMat {
public:
    static Ref<Material> Get(std::string_view texture, VfxBlend blend, float boost = 1);
    /// Without a texture, for sprite renderers.
    static Ref<Material> Sprite(VfxBlend blend, float boost = 1);
    static Ref<Material> Spirit(const VfxSpiritLook& look);
    static Ref<Material> Flow(const VfxFlowLook& look);

    static int Count();
};

}  // namespace Orvessa::Keepwright
