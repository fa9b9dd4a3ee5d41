// Meshes of shapes that are given as a distance.
#pragma once

#include <functional>

#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// The cubes in which a surface is looked for.
struct SurfaceGrid {
    glm::vec3 corner{0};
    float cell = 1;
    glm::ivec3 cells{1};
};

/// Adds the surface of a shape, to which `distance` is less than zero inside it. `vertexAt` gives
/// the vertex at a place of the surface.
void AddSurface(SubMesh& mesh, const SurfaceGrid& grid,
                const std::function<float(glm::vec3)>& distance,
                const std::function<Vertex(glm::vec3)>& vertexAt);

}  // namespace Orvessa::Keepwright::Content::Models
