// The fire that the dragon is made of, whatever the profile's element.
#pragma once

#include "effects/blocks/vfx_mat.hpp"

namespace Orvessa::Keepwright::DragonPal {

// From deep to bright.
inline constexpr Color R0{0.42f, 0.07f, 0.02f, 1};
inline constexpr Color R1{0.95f, 0.38f, 0.08f, 1};
inline constexpr Color R2{1, 0.74f, 0.24f, 1};
inline constexpr Color R3{1, 0.97f, 0.84f, 1};

/// The palette, one step brighter.
constexpr VfxPalette Core(const VfxPalette& palette) {
    return {.hot = kWhite,
            .core = palette.hot,
            .mid = palette.core,
            .edge = palette.mid,
            .dark = palette.edge};
}

/// The material of a part of the dragon, or of the glow around that part.
inline Ref<Material> Body(std::string_view texture, bool halo) {
    return ZARN_VfxMat::Spirit({.texture = texture,
                                .ramp = {R0, R1, R2, R3},
                                .rampKey = "DRAGON",
                                .additive = halo,
                                .blur = halo ? 3.5f : 0,
                                .boost = halo ? 0.55f : 1.25f,
                                .flicker = halo ? 0.2f : 0.4f,
                                .speed = 1.4f});
}

}  // namespace Orvessa::Keepwright::DragonPal
