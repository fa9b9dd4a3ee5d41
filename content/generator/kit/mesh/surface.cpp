/*
 * Turns a distance function into triangles in three passes over a grid. The first samples the
 * distance at every grid corner, so that neighbouring cells agree on what is inside. The second
 * puts one vertex in each crossed cell, and the third joins those vertices into quads, so it needs
 * the second to be complete. Results are appended, and what the sub-mesh already holds stays
 * valid.
 */
#include "content/generator/kit/mesh/surface.hpp"

#include <algorithm>
#include <array>
#include <map>

namespace Orvessa::Keepwright::Content::Models {

/// Lays one vertex into each cell that the surface crosses, and joins those of the four cells
/// around each crossed edge.
void AddSurface(SubMesh& mesh, const SurfaceGrid& grid,
                const std::function<float(glm::vec3)>& distance,
                const std::function<Vertex(glm::vec3)>& vertexAt) {
    const glm::ivec3 cells = grid.cells;
    const auto index = [&](glm::ivec3 at) {
        return (at.z * (cells.y + 1) + at.y) * (cells.x + 1) + at.x;
    };
    const auto place = [&](glm::ivec3 at) { return grid.corner + grid.cell * glm::vec3(at); };
    const auto forEach = [&](const auto& visit) {
        for (int z = 0; z < cells.z; ++z) {
            for (int y = 0; y < cells.y; ++y) {
                for (int x = 0; x < cells.x; ++x) {
                    visit(glm::ivec3(x, y, z));
                }
            }
        }
    };

    // There is one more corner than cells along each axis: 2 by 2 by 2 cells have 27 corners, the
    // last at index 26.
    std::vector<float> distances(index(cells) + 1);
    for (int z = 0; z <= cells.z; ++z) {
        for (int y = 0; y <= cells.y; ++y) {
            for (int x = 0; x <= cells.x; ++x) {
                distances[index({x, y, z})] = distance(place({x, y, z}));
            }
        }
    }

    std::map<int, std::uint32_t> vertices;  // by cell
    forEach([&](glm::ivec3 cell) {
        glm::vec3 sum(0);
        int crossings = 0;
        for (int axis = 0; axis < 3; ++axis) {
            for (int edge = 0; edge < 4; ++edge) {
                glm::ivec3 from = cell;
                // The two bits of `edge` pick one of the four parallel edges, which makes twelve
                // over the three axes.
                from[(axis + 1) % 3] += edge & 1;
                from[(axis + 2) % 3] += edge >> 1;
                glm::ivec3 to = from;
                ++to[axis];
                const float near = distances[index(from)];
                const float far = distances[index(to)];
                if ((near < 0) != (far < 0)) {
                    // Distances of -1 and 3 give 0.25, a quarter of the way along. The signs
                    // differ, so the divisor is never zero.
                    sum += glm::mix(place(from), place(to), near / (near - far));
                    ++crossings;
                }
            }
        }
        if (crossings > 0) {
            vertices[index(cell)] = static_cast<std::uint32_t>(mesh.vertices.size());
            mesh.vertices.push_back(vertexAt(sum / static_cast<float>(crossings)));
        }
    });

    forEach([&](glm::ivec3 cell) {
        for (int axis = 0; axis < 3; ++axis) {
            glm::ivec3 next = cell;
            ++next[axis];
            const bool inside = distances[index(cell)] < 0;
            if (inside == (distances[index(next)] < 0)) {
                continue;
            }
            glm::ivec3 left(0);
            glm::ivec3 below(0);
            left[(axis + 1) % 3] = 1;
            below[(axis + 2) % 3] = 1;
            // The low faces of the grid have no cells beyond them to complete a ring, so the grid
            // must leave room around the shape.
            std::array<std::uint32_t, 4> ring{
                vertices.at(index(cell)), vertices.at(index(cell - left)),
                vertices.at(index(cell - left - below)), vertices.at(index(cell - below))};
            // The ring as listed faces along the positive axis, which is outward only if the
            // nearer corner is inside.
            if (!inside) {
                std::ranges::reverse(ring);
            }
            for (const int corner : {0, 1, 2, 0, 2, 3}) {
                mesh.indices.push_back(ring[corner]);
            }
        }
    });
}

}  // namespace Orvessa::Keepwright::Content::Models
