// The rectangle in which screens are written.
#pragma once

#include "engine/ui/placement.hpp"

namespace Orvessa::Keepwright {

/// The layout that every screen is written for; canvases scale it to the real screen.
inline constexpr Vec2 kReferenceSize{1920.0f, 1080.0f};

/// Left, top, right and bottom edge, in pixels from the parent's top-left corner, y downward.
/// It serves wherever a `Placement` is asked for: `Edges{100, 200, 400, 260}`.
struct Edges {
    float l = 0;
    float t = 0;
    float r = 0;
    float b = 0;

    static constexpr Edges Sized(float left, float top, float width, float height) {
        return {left, top, left + width, top + height};
    }

    constexpr float Width() const { return r - l; }
    constexpr float Height() const { return b - t; }
    constexpr Edges Moved(float right, float down) const {
        return {l + right, t + down, r + right, b + down};
    }
    constexpr Edges Inset(float sides, float ends) const {
        return {l + sides, t + ends, r - sides, b - ends};
    }

    /// One of `count` equal columns, with `gap` between them.
    constexpr Edges Column(int index, int count, float gap = 0) const {
        const float step = (Width() + gap) / static_cast<float>(count);
        return Sized(l + step * static_cast<float>(index), t, step - gap, Height());
    }

    /// This rectangle, repeated `index` times downward: a row of a list.
    constexpr Edges Row(int index, float gap = 0) const {
        return Moved(0, (Height() + gap) * static_cast<float>(index));
    }

    operator Placement() const { return Placement::Edges(l, t, r, b); }
};

/// A placement by fractions of the parent, from its bottom left, without offsets.
inline Placement Fractions(Vec2 min, Vec2 max) {
    return {.anchorMin = min, .anchorMax = max};
}

/// A fixed size in the middle of the parent.
inline Placement Centered(Vec2 size, Vec2 shift = Vec2(0.0f)) {
    return Placement::At(Anchor::kCenter, shift, size);
}

}  // namespace Orvessa::Keepwright
