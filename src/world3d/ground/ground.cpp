#include "world3d/ground/ground.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/vertex_grid.hpp"
#include "launch/option.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_mesh.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Carries the ground on beyond the map.
constexpr OnUnlessZero HasSkirt{"-zarngroundskirt"};

constexpr float kSkirtHeight = -0.02f;
constexpr float kSkirtOverlap = 0.5f;

/// A frame round the square. It has a hole, because a software rasteriser shades hidden pixels too.
Ref<Mesh> Skirt(const Rect& square) {
    MeshData frame;
    for (const float margin : {square.width, -kSkirtOverlap}) {
        const Ref<Mesh> rim = FlatQuad(square.Expanded(margin), kSkirtHeight);
        std::ranges::copy(rim->Data().positions, std::back_inserter(frame.positions));
    }
    constexpr std::uint32_t kCorners = 4;
    for (std::uint32_t corner = 0; corner < kCorners; ++corner) {
        const std::uint32_t next = (corner + 1) % kCorners;
        frame.AddQuad(corner, corner + kCorners, next + kCorners, next);
    }
    frame.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(frame));
}

/// It is lit at its vertices, so that clouds need no texture read for each pixel.
Ref<Mesh> Land(const Rect& square) {
    constexpr int kSteps = 24;
    constexpr int kRow = kSteps + 1;
    MeshData land;
    for (int y = 0; y < kRow; ++y) {
        for (int x = 0; x < kRow; ++x) {
            const Vec2 point = square.Min() + square.Size() * Vec2(x, y) / float(kSteps);
            land.positions.emplace_back(point.x, 0, point.y);
        }
    }
    JoinRows(land, {kRow, kRow});
    land.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(land));
}

}  // namespace

Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache) {
    const Ref<Material> material = GroundMaterial(cache.MapOf(layout), mapping);
    const Rect square =
        Rect::Between(Vec2(GroundMap::C0) * mapping.MPC, Vec2(GroundMap::CN) * mapping.MPC);

    const auto ground = AddWorldMesh("~ZARN_W3D_ground", sceneRoot, Land(square), material);
    if (HasSkirt()) {
        AddWorldMesh("~ZARN_W3D_groundSkirt", ground, Skirt(square), material);
    }

    Log::Info(
        "[W3D] GROUND cong trinh {} | tuong {} | cong {} | doan duong {} | mat dat {} m, splat {}, "
        "6 lop, PHANG, {} tris",
        layout.foot.size(), layout.walls.size(), layout.gates.size(), layout.roads.size(),
        Format::Number(square.width, "0.0"), GroundMap::kSide, ground->mesh->TriangleCount());
    return ground;
}

}  // namespace Orvessa::Keepwright
