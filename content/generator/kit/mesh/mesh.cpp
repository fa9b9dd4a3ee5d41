/*
 * Collects triangles by material and reworks them: joins meshes under a transform, measures,
 * smooths and slices them. Each part holds its own vertices and a list of indices into them, three
 * to a triangle, whose order decides the front. New indices are therefore shifted past the
 * vertices already there, and slicing feeds its clipped polygons back through For and AddPolygon.
 */
#include "content/generator/kit/mesh/mesh.hpp"

#include <algorithm>
#include <limits>
#include <map>
#include <tuple>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

Vertex Between(const Vertex& from, const Vertex& to, float t) {
    return {.position = glm::mix(from.position, to.position, t),
            .normal = glm::normalize(glm::mix(from.normal, to.normal, t)),
            .uv = glm::mix(from.uv, to.uv, t),
            .colour = glm::mix(from.colour, to.colour, t),
            .clear = glm::mix(from.clear, to.clear, t),
            .glow = glm::mix(from.glow, to.glow, t)};
}

/// The part of a polygon on one side (+1 or -1) of the plane at `x`.
std::vector<Vertex> Clip(const std::vector<Vertex>& polygon, float x, float side) {
    // Walks the edges in order, so the winding is kept. A corner on the plane is kept once, as its
    // product of depths is 0 and makes no cut. Depths of 1 and -3 cut the edge at a quarter of its
    // length.
    std::vector<Vertex> kept;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vertex& from = polygon[i];
        const Vertex& to = polygon[(i + 1) % polygon.size()];
        const float fromDepth = (from.position.x - x) * side;
        const float toDepth = (to.position.x - x) * side;
        if (fromDepth >= 0) {
            kept.push_back(from);
        }
        if (fromDepth * toDepth < 0) {
            kept.push_back(Between(from, to, fromDepth / (fromDepth - toDepth)));
        }
    }
    return kept;
}

std::tuple<int, int, int> WeldKey(const Vertex& vertex) {
    // Positions are rounded to steps of 1/4096, so that tiny rounding differences seldom keep
    // corners apart.
    constexpr float kStepsPerUnit = 4096;
    const glm::vec3 steps = vertex.position * kStepsPerUnit;
    return {RoundToInt(steps.x), RoundToInt(steps.y), RoundToInt(steps.z)};
}

}  // namespace

void SubMesh::AddPolygon(std::span<const Vertex> corners) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // A fan around the first corner, which suits convex polygons: four corners after ten vertices
    // give 10 11 12 and 10 12 13.
    for (std::uint32_t i = 2; i < corners.size(); ++i) {
        indices.insert(indices.end(), {first, first + i - 1, first + i});
    }
}

SubMesh& Mesh::For(std::string_view material) {
    const auto found = std::ranges::find(subMeshes, material, &SubMesh::material);
    if (found != subMeshes.end()) {
        return *found;
    }
    return subMeshes.emplace_back(SubMesh{.material = std::string(material)});
}

void Mesh::Append(const Mesh& other, const glm::mat4& transform) {
    // The inverse transpose keeps normals at right angles to their faces under uneven scaling; the
    // transform must be invertible.
    const glm::mat3 forNormals = glm::transpose(glm::inverse(glm::mat3(transform)));
    const bool mirrored = glm::determinant(forNormals) < 0;
    for (const SubMesh& source : other.subMeshes) {
        SubMesh& target = For(source.material);
        const auto first = static_cast<std::uint32_t>(target.vertices.size());
        for (Vertex vertex : source.vertices) {
            vertex.position = transform * glm::vec4(vertex.position, 1);
            vertex.normal = glm::normalize(forNormals * vertex.normal);
            target.vertices.push_back(vertex);
        }
        for (std::size_t i = 0; i < source.indices.size(); ++i) {
            // A mirroring transform turns triangles inside out, and reading the indices backwards
            // turns them round again: 0 1 2 3 4 5 becomes 5 4 3 2 1 0.
            const std::size_t corner = mirrored ? source.indices.size() - 1 - i : i;
            target.indices.push_back(first + source.indices[corner]);
        }
    }
}

int Mesh::TriangleCount() const {
    int count = 0;
    for (const SubMesh& subMesh : subMeshes) {
        count += Count(subMesh.indices) / 3;
    }
    return count;
}

Extent Mesh::Bounds() const {
    constexpr float kFar = std::numeric_limits<float>::max();
    // Starts inside out, so that the first vertex sets both ends. With no vertices it stays so,
    // and a default extent is returned.
    Extent extent{.low = glm::vec3(kFar), .high = glm::vec3(-kFar)};
    for (const SubMesh& subMesh : subMeshes) {
        for (const Vertex& vertex : subMesh.vertices) {
            extent.Include(vertex.position);
        }
    }
    return extent.low.x <= extent.high.x ? extent : Extent{};
}

void SmoothNormals(Mesh& mesh) {
    for (SubMesh& subMesh : mesh.subMeshes) {
        // Kept per material, so an edge between two materials stays sharp. The sums are finished
        // before any normal is overwritten.
        std::map<std::tuple<int, int, int>, glm::vec3> sums;
        for (const Vertex& vertex : subMesh.vertices) {
            sums[WeldKey(vertex)] += vertex.normal;
        }
        for (Vertex& vertex : subMesh.vertices) {
            const glm::vec3 sum = sums[WeldKey(vertex)];
            // Opposite normals, as on the two sides of a sheet, leave no common direction, so each
            // vertex keeps its own.
            const bool cancelsOut = glm::length(sum) < 1e-3f;
            vertex.normal = cancelsOut ? vertex.normal : glm::normalize(sum);
        }
    }
}

Mesh SliceAlongX(const Mesh& mesh, float from, float to) {
    Mesh slice;
    for (const SubMesh& source : mesh.subMeshes) {
        for (std::size_t i = 0; i < source.indices.size(); i += 3) {
            const std::vector<Vertex> triangle = {source.vertices[source.indices[i]],
                                                  source.vertices[source.indices[i + 1]],
                                                  source.vertices[source.indices[i + 2]]};
            // Corners at x = 0, 2 and 2, sliced from 0 to 1, leave corners at 0, 1 and 1. A
            // triangle that only touches a boundary leaves fewer than three and is dropped.
            const std::vector<Vertex> kept = Clip(Clip(triangle, from, 1), to, -1);
            if (kept.size() >= 3) {
                slice.For(source.material).AddPolygon(kept);
            }
        }
    }
    return slice;
}

}  // namespace Orvessa::Keepwright::Content::Models
