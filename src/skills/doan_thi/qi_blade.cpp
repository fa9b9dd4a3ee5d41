/*
 * Builds the sword's mesh from code: a hollow blade, then a box for the guard and one for the
 * grip, all appended to the same vertex and index lists. The parts lie along z, with the tip at 1
 * and the grip's end at -0.2. The mesh is built on the first request and shared by all later ones.
 */
#include <array>
#include <span>

#include "skills/doan_thi/qi_sword.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

using Triangle = std::array<std::uint32_t, 3>;

void Append(MeshData& mesh, std::span<const Vec3> corners, std::span<const Triangle> triangles) {
    // Has to be read before the corners are added, since the triangles count from 0 within their
    // own part. The blade brings 9 corners, so the guard starts at 9 and the grip at 17.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec3 corner : corners) {
        mesh.positions.push_back(corner);
        mesh.uvs.emplace_back(0.5f, Clamp01(corner.z));
    }
    for (const Triangle& triangle : triangles) {
        for (const std::uint32_t corner : triangle) {
            mesh.indices.push_back(first + corner);
        }
    }
}

/// A point, and two diamonds behind it. The guard covers its open end.
void AppendBlade(MeshData& mesh) {
    constexpr float kShoulder = 0.78f;
    constexpr float kHalfWidth = 0.045f;
    constexpr float kHalfDepth = 0.012f;
    std::vector<Vec3> corners{{0, 0, 1}};
    for (const float z : {kShoulder, 0.0f}) {
        corners.insert(
            corners.end(),
            {{-kHalfWidth, 0, z}, {0, kHalfDepth, z}, {kHalfWidth, 0, z}, {0, -kHalfDepth, z}});
    }
    // Corner 0 is the tip, 1 to 4 the shoulder and 5 to 8 the base. The triangles run the same way
    // round seen from outside; keep that order when adding some.
    constexpr Triangle kFaces[] = {{0, 2, 1}, {0, 3, 2}, {0, 4, 3}, {0, 1, 4},
                                   {1, 2, 6}, {1, 6, 5}, {2, 3, 7}, {2, 7, 6},
                                   {3, 4, 8}, {3, 8, 7}, {4, 1, 5}, {4, 5, 8}};
    Append(mesh, corners, kFaces);
}

// Expects low to be below high on each axis; swapping one pair would turn the faces inside out.
void AppendBox(MeshData& mesh, Vec3 low, Vec3 high) {
    std::vector<Vec3> corners;
    for (const float z : {low.z, high.z}) {
        corners.insert(
            corners.end(),
            {{low.x, low.y, z}, {high.x, low.y, z}, {high.x, high.y, z}, {low.x, high.y, z}});
    }
    constexpr Triangle kFaces[] = {{0, 2, 1}, {0, 3, 2}, {4, 5, 6}, {4, 6, 7},
                                   {0, 1, 5}, {0, 5, 4}, {2, 3, 7}, {2, 7, 6},
                                   {1, 2, 6}, {1, 6, 5}, {3, 0, 4}, {3, 4, 7}};
    Append(mesh, corners, kFaces);
}

}  // namespace

const MeshDef& QiBlade() {
    static const MeshDef def = [] {
        MeshData blade;
        AppendBlade(blade);
        AppendBox(blade, {-0.11f, -0.02f, -0.015f}, {0.11f, 0.02f, 0.015f});  // the guard
        AppendBox(blade, {-0.018f, -0.018f, -0.2f}, {0.018f, 0.018f, 0});     // the grip
        blade.RecalculateNormals();
        // From the tip at 1 to the grip's end at -0.2; it has to follow when either of them moves.
        constexpr float kLength = 1.2f;
        return MeshDef{.mesh = std::make_shared<Mesh>(std::move(blade), "DT_BLADE"),
                       .size = kLength};
    }();
    return def;
}

}  // namespace Orvessa::Keepwright::Skills
