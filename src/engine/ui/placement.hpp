// Where a widget lies in its parent.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// Points of a rectangle as fractions of its size: for anchors, pivots and alignments.
namespace Anchor {
inline constexpr Vec2 kTopLeft{0.0f, 1.0f};
inline constexpr Vec2 kTop{0.5f, 1.0f};
inline constexpr Vec2 kTopRight{1.0f, 1.0f};
inline constexpr Vec2 kLeft{0.0f, 0.5f};
inline constexpr Vec2 kCenter{0.5f, 0.5f};
inline constexpr Vec2 kRight{1.0f, 0.5f};
inline constexpr Vec2 kBottomLeft{0.0f, 0.0f};
inline constexpr Vec2 kBottom{0.5f, 0.0f};
inline constexpr Vec2 kBottomRight{1.0f, 0.0f};
}  // namespace Anchor

/// Also the index of a `Vec2`'s component.
enum Axis { kHorizontal, kVertical };
inline constexpr Axis kAxes[] = {kHorizontal, kVertical};

/// Two anchors in the parent, and the offsets from them to the bottom-left and top-right corners.
/// Left as it is, it fills the parent.
struct Placement {
    Vec2 anchorMin = Anchor::kBottomLeft;
    Vec2 anchorMax = Anchor::kTopRight;
    Vec2 offsetMin{0.0f};
    Vec2 offsetMax{0.0f};
    Vec2 pivot = Anchor::kCenter;

    /// The whole parent, less a margin at the sides and another at top and bottom.
    static Placement Inset(float sides, float ends) {
        return {.offsetMin = {sides, ends}, .offsetMax = {-sides, -ends}};
    }

    /// Four edges, measured from the parent's top-left corner with y growing downward.
    static Placement Edges(float left, float top, float right, float bottom) {
        return {.anchorMin = Anchor::kTopLeft,
                .anchorMax = Anchor::kTopLeft,
                .offsetMin = {left, -bottom},
                .offsetMax = {right, -top}};
    }

    /// A fixed size, with its pivot at `position` from one anchor.
    static Placement At(Vec2 anchor, Vec2 position, Vec2 size, Vec2 pivot = Anchor::kCenter) {
        return {.anchorMin = anchor,
                .anchorMax = anchor,
                .offsetMin = position - size * pivot,
                .offsetMax = position + size * (1.0f - pivot),
                .pivot = pivot};
    }
};

}  // namespace Orvessa
