#include "world3d/ground/ground.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/device.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_mesh.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSkirtHeight = -0.02f;
// The square is drawn first, so that the depth test spares the skirt's pixels under it.
constexpr int kSquareOrder = -2;
constexpr int kSkirtOrder = -1;

}  // namespace

Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache) {
    const Ref<Material> material = GroundMaterial(cache.MapOf(layout), mapping);
    const Rect square =
        Rect::Between(Vec2(GroundMap::C0) * mapping.MPC, Vec2(GroundMap::CN) * mapping.MPC);

    const auto ground =
        AddWorldMesh("~ZARN_W3D_ground", sceneRoot, FlatQuad(square, /*height=*/0), material);
    ground->sortingOrder = kSquareOrder;
    if (ZARN_Device::Arg("-zarngroundskirt", "1") != "0") {
        AddWorldMesh("~ZARN_W3D_groundSkirt", ground,
                     FlatQuad(square.Expanded(square.width), kSkirtHeight), material)
            ->sortingOrder = kSkirtOrder;
    }

    Log::Info(
        "[W3D] GROUND cong trinh {} | tuong {} | cong {} | doan duong {} | mat dat {} m, splat {}, "
        "6 lop, PHANG, 2 tris",
        layout.foot.size(), layout.walls.size(), layout.gates.size(), layout.roads.size(),
        Format::Number(square.width, "0.0"), GroundMap::kSide);
    return ground;
}

}  // namespace Orvessa::Keepwright
