/*
 * Finds which triangle lies nearest to the viewer at each point of a grid. A mesh is flattened
 * into loose triangles, a projection turns their corners into columns, rows and depths, and each
 * triangle is then drawn over the samples it covers, keeping the smaller depth. Samples hold an
 * index into the triangle list given to the constructor, so a reader needs that same list.
 */
#include "content/generator/kit/studio/depth_buffer.hpp"

#include <algorithm>

#include "content/generator/kit/mesh/mesh.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// Twice the area; positive when the corners run clockwise.
float SignedArea(glm::vec2 a, glm::vec2 b, glm::vec2 c) {
    return (c.x - a.x) * (b.y - a.y) - (b.x - a.x) * (c.y - a.y);
}

}  // namespace

std::vector<Triangle> TrianglesOf(const Mesh& mesh) {
    std::vector<Triangle> triangles;
    for (const SubMesh& subMesh : mesh.subMeshes) {
        // Takes the indices in threes, so their count must be a multiple of three.
        for (std::size_t i = 0; i < subMesh.indices.size(); i += 3) {
            triangles.push_back({subMesh.vertices[subMesh.indices[i]],
                                 subMesh.vertices[subMesh.indices[i + 1]],
                                 subMesh.vertices[subMesh.indices[i + 2]]});
        }
    }
    return triangles;
}

glm::mat3 ViewRotation(float pitch, float yaw) {
    // The transpose of a rotation is its inverse: instead of turning the viewer, it turns the
    // model the other way.
    return glm::transpose(glm::mat3_cast(Placement{.yaw = yaw, .pitch = pitch}.Rotation()));
}

Extent SeenBounds(const std::vector<Triangle>& triangles, const glm::mat3& view) {
    // Starts from a real corner, not from zero, so the box need not contain the origin. An empty
    // list throws here.
    const glm::vec3 first = view * triangles.at(0)[0].position;
    Extent extent{.low = first, .high = first};
    for (const Triangle& triangle : triangles) {
        for (const Vertex& corner : triangle) {
            extent.Include(view * corner.position);
        }
    }
    return extent;
}

glm::vec3 CornerWeights(const std::array<glm::vec3, 3>& corners, glm::vec2 point) {
    const auto& [a, b, c] = corners;
    // Each weight is the area facing its corner over the whole, so the three add up to 1. Corners
    // (0,0), (0,4), (4,0) and the point (1,1) give 8, 4 and 4 over 16. Dividing by the signed area
    // cancels the winding; it must not be zero.
    return glm::vec3(SignedArea(point, b, c), SignedArea(a, point, c), SignedArea(a, b, point)) /
           SignedArea(a, b, c);
}

DepthBuffer::DepthBuffer(const std::vector<Triangle>& triangles, const Projection& projection,
                         glm::ivec2 size, Sides sides)
    : size_(size), samples_(static_cast<std::size_t>(size.x) * size.y) {
    for (int i = 0; i < Count(triangles); ++i) {
        const auto& [a, b, c] = triangles[i];
        Draw({projection(a.position), projection(b.position), projection(c.position)}, i, sides);
    }
}

void DepthBuffer::Draw(const std::array<glm::vec3, 3>& corners, int triangle, Sides sides) {
    constexpr float kEdgeOn = 1e-3f;
    // Samples this close outside an edge still count, so that none falls between two triangles.
    constexpr float kSeam = -1e-4f;
    const auto& [a, b, c] = corners;
    const float area = SignedArea(a, b, c);
    // For front sides the signed area also rejects triangles that face away; for both, only those
    // seen edge-on are dropped, before anything divides by the area.
    if ((sides == Sides::Both ? std::abs(area) : area) < kEdgeOn) {
        return;
    }
    const glm::ivec2 low = glm::max(glm::ivec2(glm::min(a, glm::min(b, c))), 0);
    // A triangle wholly off the grid ends up with `low` above `high`, or covers no sample.
    const glm::ivec2 high = glm::min(glm::ivec2(glm::max(a, glm::max(b, c))), size_ - 1);
    const glm::vec3 depths(a.z, b.z, c.z);
    // The weights are linear in x, so this is their change for one step to the right.
    const glm::vec3 perColumn = glm::vec3(c.y - b.y, a.y - c.y, b.y - a.y) / area;
    for (int y = low.y; y <= high.y; ++y) {
        const glm::vec3 atRowStart = CornerWeights(corners, glm::vec2(low.x, y) + 0.5f);
        for (int x = low.x; x <= high.x; ++x) {
            const glm::vec3 weights = atRowStart + perColumn * static_cast<float>(x - low.x);
            if (std::min({weights.x, weights.y, weights.z}) < kSeam) {
                continue;
            }
            Sample& sample = samples_[y * size_.x + x];
            const float depth = glm::dot(weights, depths);
            // On equal depths the triangle drawn first stays.
            if (depth < sample.depth) {
                sample = {.depth = depth, .triangle = triangle};
            }
        }
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
