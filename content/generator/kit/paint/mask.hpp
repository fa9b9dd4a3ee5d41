// How much of each pixel a shape covers: what outlines, shadows and bevels are worked out from.
#pragma once

#include <vector>

#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Coverage from 0 to 1 over a window of a canvas; 0 everywhere outside the window.
struct Mask {
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<float> coverage;

    /// The coverage of `shape` within `window`, both in pixels.
    static Mask Of(const Shape& shape, Box window);

    float At(int x, int y) const {
        const bool inside = x >= left && y >= top && x < left + width && y < top + height;
        return inside ? coverage[(y - top) * width + x - left] : 0;
    }

    /// Softened so that an edge fades over about `radius` pixels to either side.
    Mask Blurred(float radius) const;
    /// With every edge pushed outwards by `distance` pixels.
    Mask Grown(float distance) const;
};

}  // namespace Orvessa::Keepwright::Content::Paint
