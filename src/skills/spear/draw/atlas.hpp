// The one texture of the spear sect's light, and the colours that it is drawn in.
#pragma once

#include "engine/math/color.hpp"
#include "engine/math/rect.hpp"
#include "engine/render/assets/texture.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// Painted when it is first asked for.
Ref<Texture> BuildAtlas();

// ---- Its quarters

inline constexpr Rect STRK{0, 0, 0.5f, 0.5f};  ///< a streak, whose head is at the right
inline constexpr Rect RING{0.5f, 0, 0.5f, 0.5f};
inline constexpr Rect GLOW{0, 0.5f, 0.5f, 0.5f};
inline constexpr Rect STAR{0.5f, 0.5f, 0.5f, 0.5f};

/// Part of a quarter, between two places of its width, 0..1. It keeps off the neighbours.
constexpr Rect RU(const Rect& region, float from = 0, float to = 1) {
    constexpr float kInset = 1.0f / 256;
    const float width = region.width - 2 * kInset;
    return {region.x + kInset + width * from, region.y + kInset, width * (to - from),
            region.height - 2 * kInset};
}

/// Where the streak is solid: only its soft edges show.
inline constexpr Rect kBand = RU(STRK, 0.78f, 0.78f);

inline constexpr Color GOLD{1, 0.78f, 0.34f, 1};
inline constexpr Color WGOLD{1, 0.95f, 0.8f, 1};
inline constexpr Color BRONZE{0.92f, 0.56f, 0.2f, 1};

}  // namespace Orvessa::Keepwright::SpearSect
