// Surfaces whose vertices lie in rows.
#pragma once

#include "engine/render/mesh.hpp"

namespace Orvessa {

/// Two triangles for each square between the mesh's vertices, which must lie row by row; `points.x`
/// make a row. Only those squares that `isShown` wants, given the vertices at a corner and above
/// it.
template <class Shown>
void JoinRows(MeshData& mesh, Int2 points, const Shown& isShown) {
    for (int row = 0; row + 1 < points.y; ++row) {
        for (int column = 0; column + 1 < points.x; ++column) {
            const auto corner = static_cast<std::uint32_t>(row * points.x + column);
            const std::uint32_t above = corner + static_cast<std::uint32_t>(points.x);
            if (isShown(corner, above)) {
                mesh.AddQuad(corner, above, above + 1, corner + 1);
            }
        }
    }
}

inline void JoinRows(MeshData& mesh, Int2 points) {
    JoinRows(mesh, points, [](std::uint32_t, std::uint32_t) { return true; });
}

}  // namespace Orvessa
