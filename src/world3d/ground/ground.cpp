#include "world3d/ground/ground.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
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

}  // namespace

Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache) {
    const Ref<Material> material = GroundMaterial(cache.MapOf(layout), mapping);
    const Rect square =
        Rect::Between(Vec2(GroundMap::C0) * mapping.MPC, Vec2(GroundMap::CN) * mapping.MPC);

    const auto ground =
        AddWorldMesh("~ZARN_W3D_ground", sceneRoot, FlatQuad(square, /*height=*/0), material);
    if (HasSkirt()) {
        AddWorldMesh("~ZARN_W3D_groundSkirt", ground, Skirt(square), material);
    }

    Log::Info(
        "[W3D] GROUND cong trinh {} | tuong {} | cong {} | doan duong {} | mat dat {} m, splat {}, "
        "6 lop, PHANG, 2 tris",
        layout.foot.size(), layout.walls.size(), layout.gates.size(), layout.roads.size(),
        Format::Number(square.width, "0.0"), GroundMap::kSide);
    return ground;
}

}  // namespace Orvessa::Keepwright
