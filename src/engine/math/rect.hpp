#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// An upright rectangle, from its bottom-left corner.
struct Rect {
    float x = 0.0f;
    float y = 0.0f;
    float width = 0.0f;
    float height = 0.0f;

    static constexpr Rect Between(Vec2 min, Vec2 max) {
        return {min.x, min.y, max.x - min.x, max.y - min.y};
    }

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Min() const { return {x, y}; }
    constexpr Vec2 Max() const { return {Right(), Top()}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool IsEmpty() const { return width <= 0.0f || height <= 0.0f; }

    constexpr Rect Moved(Vec2 by) const { return {x + by.x, y + by.y, width, height}; }

    /// The left and bottom edges are inside, the other two are not.
    constexpr bool Contains(Vec2 point) const {
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
    }

    /// Empty when they do not overlap.
    Rect Intersection(const Rect& other) const {
        const Vec2 min = glm::max(Min(), other.Min());
        return Between(min, glm::max(min, glm::min(Max(), other.Max())));
    }

    bool Overlaps(const Rect& other) const { return !Intersection(other).IsEmpty(); }

    Rect Union(const Rect& other) const {
        return Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
    }

    /// Grown by `margin` on every side.
    constexpr Rect Expanded(float margin) const {
        return {x - margin, y - margin, width + 2 * margin, height + 2 * margin};
    }

    bool operator==(const Rect&) const = default;
};

}  // namespace Orvessa
