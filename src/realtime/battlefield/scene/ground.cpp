/*
 * Builds the battlefield's floor from a square mesh and two pictures of weights that cover the
 * same square. The map's lanes and cart routes are cut into straight segments; each texel takes
 * its road, ruts, mud and puddles from its distance to them, and its stone and grass from the
 * fortress plan and the walking grid. BfGround then gives the pictures to the material and puts
 * the mesh under the room's root.
 */
#include "realtime/battlefield/scene/ground.hpp"

#include "engine/math/segment.hpp"
#include "engine/render/vertex_grid.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/ground/par_for.hpp"
#include "world3d/world_mesh.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Segment {
    Vec2 from;
    Vec2 to;
};

struct Tracks {
    float road = 0.0f;
    float ruts = 0.0f;
};

// A route of n points gives n - 1 segments, so an empty one or a single point adds nothing.
void AddRoute(const BfRoute& route, std::vector<Segment>& roads) {
    for (std::size_t i = 1; i < route.size(); ++i) {
        roads.push_back({{route[i - 1].x, route[i - 1].z}, {route[i].x, route[i].z}});
    }
}

std::vector<Segment> RoadsOf(const BfMap& map) {
    std::vector<Segment> roads;
    for (const BfRoute& lane : map.bfLanes) {
        AddRoute(lane, roads);
    }
    for (const BfRoute& route : map.bfCart) {
        AddRoute(route, roads);
    }
    return roads;
}

/// Wheels have left two ruts in the middle of each road, whose edges are ragged.
Tracks TracksAt(Vec2 point, const std::vector<Segment>& roads) {
    constexpr float kReach = 2.6f;
    constexpr float kHalfWidth = 2.3f;
    constexpr float kEdge = 0.8f;
    constexpr float kRutAt = 0.6f;
    constexpr float kRutHalfWidth = 0.3f;
    // Both start at the reach, so a map without roads has no tracks. At 2.6 m even the most ragged
    // edge gives (2.3 - 2.6) / 0.8 + 0.25, which is below zero, so the early return cuts off
    // nothing that would show.
    float distance = kReach;
    float rutDistance = kReach;
    for (const Segment& road : roads) {
        const float away = SegDist(point, road.from, road.to);
        distance = std::min(distance, away);
        // The distance has no sign, so one offset makes a rut on either side of the middle line.
        // At 0.45 m from that line the weight is 1 - 0.15 / 0.3 = 0.5.
        rutDistance = std::min(rutDistance, std::abs(away - kRutAt));
    }
    if (distance >= kReach) {
        return {};
    }
    const float ragged = (PerlinNoise(0.4f * point.x, 0.4f * point.y) - 0.5f) * 0.5f;
    return {.road = Clamp01((kHalfWidth - distance) / kEdge + ragged),
            .ruts = Clamp01(1.0f - rutDistance / kRutHalfWidth)};
}

/// Patches of noise, `scale` to a metre, of which the highest parts show.
float Patches(Vec2 point, float scale, float above, float contrast, float shift = 0.0f) {
    // With `above` 0.35 and `contrast` 4, noise of 0.45 gives 0.4, and 0.6 or more gives 1.
    return Clamp01((PerlinNoise(scale * point.x + shift, scale * point.y) - above) * contrast);
}

// The clamp comes first, as converting a float outside a byte's range is undefined. The fraction
// is cut off, so 0.5 becomes 127.
std::uint8_t ToByte(float weight) {
    return static_cast<std::uint8_t>(Clamp01(weight) * 255.0f);
}

/// Lit at its vertices, so it has some even where it is flat.
Ref<Mesh> TerrainMesh(const MpScene& scene, float side) {
    // Only ground with a height function needs the fine grid; flat ground does with 40 steps.
    const int steps = scene.groundY ? 150 : 40;
    const int rowLength = steps + 1;
    MeshData land;
    for (int row = 0; row < rowLength; ++row) {
        for (int column = 0; column < rowLength; ++column) {
            const Vec2 at =
                Vec2(column, row) * (side / static_cast<float>(steps)) - BfGroundPaint::kMargin;
            land.positions.push_back(scene.G({at.x, 0.0f, at.y}));
        }
    }
    JoinRows(land, {rowLength, rowLength});
    land.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(land));
}

}  // namespace

// The square's side follows the longer side of the field: 120 by 90 m gives 120 + 48 = 168 m, or
// about 0.33 m a texel.
BfGroundPaint::BfGroundPaint(const BfMap& map, const ZarnMpGrid* grid)
    : side(std::max(map.bfL, map.bfW) + 2 * kMargin) {
    const std::vector<Segment> roads = RoadsOf(map);
    const BfFortressPlan fortress(map.bfL);
    // Rows may be painted at the same time, since each writes only its own texels and the roads,
    // plan and grid are only read.
    ParFor(0, kSide, [&](int row) {
        for (int column = 0; column < kSide; ++column) {
            const Vec2 point = (Vec2(column, row) + 0.5f) * (side / kSide) - kMargin;
            const auto [road, ruts] = TracksAt(point, roads);
            const bool isYard = fortress.IsYard(point.x, point.y);
            const bool isOpen = isYard || (grid != nullptr && !grid->Blocked(point.x, point.y, 0));
            const float grass =
                isOpen ? PerlinNoise(0.15f * point.x + 3, 0.15f * point.y) * 0.25f + 0.25f : 0.75f;
            const float stone = isYard ? 0.85f : 0.0f;
            const float mud = Patches(point, 0.3f, 0.35f, 4);
            const float puddles = Patches(point, 0.2f, 0.58f, 6, 7) * 0.7f;
            // Stone pushes mud and puddles back to 0.15 of their weight, so a road through a yard
            // stays mostly dry.
            first.At(column, row) = {255, ToByte(grass), ToByte(road),
                                     ToByte((1.0f - stone) * ruts * road * mud)};
            second.At(column, row) = {ToByte((1.0f - stone) * road * puddles), ToByte(stone), 0,
                                      255};
        }
    });
}

void BfGround(const MpScene& scene, const BfMap& map, const ZarnMpGrid* grid) {
    BfGroundPaint paint(map, grid);
    // The material works in world units, so the corner goes through the root's transform and the
    // side is scaled by U(). Without both, the paint would not lie on the mesh.
    const Vec3 corner =
        scene.root->ToWorld({-BfGroundPaint::kMargin, 0.0f, -BfGroundPaint::kMargin});
    const Ref<Material> material = PaintedGroundMaterial({.first = std::move(paint.first),
                                                          .second = std::move(paint.second),
                                                          .corner = {corner.x, corner.z},
                                                          .side = paint.side * scene.U()});
    AddWorldMesh("~bf_ground", scene.root, TerrainMesh(scene, paint.side), material);
}

}  // namespace Orvessa::Keepwright
