// The vertex of geometry that is made anew each frame: sprites, widgets, text, lines, particles.
#pragma once

#include <algorithm>
#include <array>
#include <span>
#include <stdexcept>

#include "engine/math/color.hpp"

namespace Orvessa {

struct Vertex {
    Vec3 position{0};
    Vec2 uv{0};
    Color32 color{255, 255, 255, 255};
    Vec4 extra{0};  ///< whatever the shader wants in `aExtra`
};

/// The corners of a unit square, clockwise from the bottom left: a quad that faces the viewer.
inline const std::array<Vec2, 4> kQuadCorners{Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)};

/// Throws unless the indices make whole triangles of so many vertices.
inline void CheckTriangles(std::span<const std::uint32_t> indices, std::size_t vertexCount) {
    if (indices.size() % 3 != 0 || (!indices.empty() && std::ranges::max(indices) >= vertexCount)) {
        throw std::out_of_range("the indices do not make triangles of these vertices");
    }
}

}  // namespace Orvessa
