/*
 * Builds the town's ground in two steps: a painted map, then the meshes that show it.
 * `BuildGround` asks the cache for the map, turns it into a material and lays that on the land and
 * its skirt. The cache compares the new layout with the one that it painted last, and so reuses
 * the map, repaints some rows or starts anew.
 */
#include "world3d/ground/ground.hpp"

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/mesh.hpp"
#include "launch/option.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps the town's ground while a battle's is on show.
constexpr OnUnlessZero KeepsBothGrounds{"-zarnground2slot"};

/// Paints only the rows that have changed.
constexpr OnUnlessZero PaintsChangesOnly{"-zarngroundinc"};

/// Compares such a ground with one painted anew, and logs the differences.
constexpr OnWhenOne ChecksChanges{"-zarngroundverify"};

// Only logs the result and changes neither map. It paints a whole ground for this, so it costs as
// much as the partial repaint saves.
void Verify(const GroundMap& repainted, const GroundLayout& layout) {
    constexpr float kTolerance = 1e-5f;
    GroundMap fresh;
    fresh.Paint(layout);
    const float difference = repainted.LargestDifference(fresh);
    Log::Info("[W3D] GROUND_VERIFY tung phan vs day du: lech toi da {}{}",
              Format::Number(difference, "0.000000"),
              difference < kTolerance ? " -> GIONG HET" : " -> KHAC");
}

/// Carries the ground on beyond the map.
constexpr OnUnlessZero HasSkirt{"-zarngroundskirt"};

// Slightly below the land, so that the two do not flicker where they overlap.
constexpr float kSkirtHeight = -0.02f;
// The hole is this much smaller than the land on each side, so that no gap shows at the seam.
constexpr float kSkirtOverlap = 0.5f;

/// A frame round the square. It has a hole, because a software rasteriser shades hidden pixels too.
Ref<Mesh> Skirt(const Rect& square) {
    MeshData frame;
    // The outer rim comes first, as corners 0 to 3, then the inner one as 4 to 7. A margin of the
    // square's own width makes the frame three times as wide: 100 becomes 300.
    for (const float margin : {square.width, -kSkirtOverlap}) {
        const Ref<Mesh> rim = FlatQuad(square.Expanded(margin), kSkirtHeight);
        std::ranges::copy(rim->Data().positions, std::back_inserter(frame.positions));
    }
    constexpr std::uint32_t kCorners = 4;
    for (std::uint32_t corner = 0; corner < kCorners; ++corner) {
        const std::uint32_t next = (corner + 1) % kCorners;
        // Joins one side of the outer rim to the same side of the inner one. The last corner wraps
        // round: 3, 7, 4, 0.
        frame.AddQuad(corner, corner + kCorners, next + kCorners, next);
    }
    frame.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(frame));
}

/// It is lit at its vertices, so that clouds need no texture read for each pixel.
Ref<Mesh> Land(const Rect& square) {
    constexpr int kSteps = 24;
    // 24 steps need 25 points a row, the last on the far edge, so there are 625 in all.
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

const GroundMap& GroundCache::MapOf(const GroundLayout& layout) {
    // With one slot for both, home and battle push each other out, and `Refresh` paints in full at
    // each change between them.
    std::optional<Slot>& slot = layout.home || !KeepsBothGrounds() ? gStashH : gStashB;

    const double started = Clock::MachineSeconds();
    // Fills the slot in every case, so it can be read below.
    const std::string work = Refresh(slot, layout);
    Log::Info("[W3D] mat dat: {} trong {} ms", work,
              RoundToInt((Clock::MachineSeconds() - started) * 1000));
    return slot->map;
}

std::string GroundCache::Refresh(std::optional<Slot>& slot, const GroundLayout& layout) {
    if (slot && slot->layout == layout) {
        return "DUNG LAI (bo cuc nen khong doi)";
    }
    // Rows are compared only between layouts of the same kind. The new slot is painted aside and
    // then moved in, so the old one stays whole until the paint is done.
    if (!slot || slot->layout.home != layout.home || !PaintsChangesOnly()) {
        Slot fresh{.layout = layout};
        fresh.map.Paint(layout);
        slot = std::move(fresh);
        return fmt::format("tinh {0}x{0} diem", GroundMap::kSide);
    }

    // Must come before the stored layout is replaced, as it needs both the old and the new one.
    const GroundMap::Rows rows = GroundMap::ChangedRows(slot->layout, layout);
    slot->map.Paint(layout, rows);
    slot->layout = layout;
    if (ChecksChanges()) {
        Verify(slot->map, layout);
    }
    return fmt::format("tinh lai {}/{} hang (tung phan)", rows.count(), GroundMap::kSide);
}

Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache) {
    const Ref<Material> material = GroundMaterial(cache.MapOf(layout), mapping);
    // The map's first and last cell, scaled by `MPC`, give the square in the world.
    const Rect square =
        Rect::Between(Vec2(GroundMap::C0) * mapping.MPC, Vec2(GroundMap::CN) * mapping.MPC);

    const Ref<Mesh> land = Land(square);
    const Handle<Node> ground = AddWorldMesh("~ZARN_W3D_ground", sceneRoot, land, material);
    if (HasSkirt()) {
        // A child of the ground, with the same material, so both are placed and removed together.
        AddWorldMesh("~ZARN_W3D_groundSkirt", ground, Skirt(square), material);
    }

    Log::Info(
        "[W3D] GROUND cong trinh {} | tuong {} | cong {} | doan duong {} | mat dat {} m, splat {}, "
        "6 lop, PHANG, {} tris",
        layout.foot.size(), layout.walls.size(), layout.gates.size(), layout.roads.size(),
        Format::Number(square.width, "0.0"), GroundMap::kSide, land->TriangleCount());
    return ground;
}

}  // namespace Orvessa::Keepwright
