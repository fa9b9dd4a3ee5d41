/*
 * Builds what stands and lies on a battlefield: the painted ground, the forest, the fortress and
 * the two camps. Furnish sets up the hills first and then builds, because the ground mesh and the
 * props take their places from the scene's G. The paint is worked out texel by texel from the
 * map's roads, the fortress yards and the walking grid, and goes to the ground's material as two
 * bitmaps of weights. Mesh and paint cover the same square, whose side BfGroundPaint reckons.
 */
#include "realtime/battlefield/scene/battle_scene.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "engine/math/vectors.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "engine/render/assets/mesh.hpp"
#include "net/wire/battlefield/map.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "stage/room.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/ground/par_for.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwnSpawn{0.125f, 0.325f, 0.5f, 0.5f};
constexpr Color kFoeSpawn{0.5f, 0.16f, 0.11f, 0.5f};
constexpr Color kDepot{0.5f, 0.375f, 0.15f, 0.5f};

/// Places things round the middle of a side's camp.
class Camp {
public:
    Camp(const MpScene& scene, MpPoint middle) : scene_(scene), middle_(middle) {}

    // Offsets are along the field's axes, before G turns the place into one of the scene.
    Vec3 At(float x, float z, float up = 0.0f) const {
        return scene_.G({middle_.x + x, up, middle_.z + z});
    }
    void Building(const char* asset, float height, Vec3 at, float yaw) const {
        MpKit::BfKit(scene_.root, {.path = asset, .height = height, .at = at, .yaw = yaw});
    }
    void Sacks(Vec3 at, float yaw) const {
        MpKit::BfLife(scene_.root, {.asset = "W_SACKS", .height = 0.8f, .at = at, .yaw = yaw});
    }
    void Ring(std::string name, float width, Color color) const {
        constexpr float kHeight = 0.04f;
        MpKit::GlowDisc(
            scene_.root,
            {.name = std::move(name), .width = width, .color = color, .at = At(0, 0, kHeight)});
    }

private:
    const MpScene& scene_;
    MpPoint middle_;
};

/// The camp of one side: its store, its depot, and the rings on the ground.
void BfCampProps(const MpScene& scene, const BfCamp& camp, int team, bool isOwn) {
    // Mirrors the store between the sides. For team 0 it stands at x -2.2 from bfKho and is turned
    // by 90, for team 1 at +2.2 and by -90.
    const float outward = team == 0 ? -1.0f : 1.0f;
    const Camp store(scene, camp.bfKho);
    store.Building("W_GRANARY_L8", 3.3f, store.At(2.2f * outward, 2), -90 * outward);
    store.Sacks(store.At(0, -1.2f), 20);

    const Camp depot(scene, camp.bfDepot);
    depot.Building("W_WAREHOUSE_L5", 3.1f, depot.At(0, 2.6f), 180);
    depot.Sacks(depot.At(-1.6f, 0), 0);
    depot.Sacks(depot.At(1.5f, -0.3f), 70);
    // The flag goes by whose side it is for this player, while the layout above goes by the team's
    // number.
    AddBfFlag(scene.root, {.at = depot.At(2.8f, 1.2f), .height = 4.2f, .isOwn = isOwn});
    depot.Ring("bfDepotRing" + std::to_string(team), 6.4f, kDepot);

    // Within it the shop sells.
    Camp(scene, camp.bfSpawn)
        .Ring("bfSpawnRing" + std::to_string(team), 12, isOwn ? kOwnSpawn : kFoeSpawn);
}

/// Two pictures of weights for the ground's shader, over a square with a margin round the field.
struct BfGroundPaint {
    static constexpr int kSide = 512;        ///< texels
    static constexpr float kMargin = 24.0f;  ///< metres

    /// Without a grid all ground is as dense as under trees.
    BfGroundPaint(const BfMap& map, const ZarnMpGrid* grid);

    float side = 0.0f;  ///< metres
    Bitmap first{kSide, kSide};
    Bitmap second{kSide, kSide};
};

struct Segment {
    Vec2 from;
    Vec2 to;
};

// Weights from 0 to 1.
struct Tracks {
    float road = 0.0f;
    float ruts = 0.0f;
};

void AddRoute(const BfRoute& route, std::vector<Segment>& roads) {
    // Starting at the second point, a route of one point or none adds no segment.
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
    // Both start at the reach, so without roads the early return below is taken.
    float distance = kReach;
    float rutDistance = kReach;
    for (const Segment& road : roads) {
        const float away = SegDist(point, road.from, road.to);
        distance = std::min(distance, away);
        // Distance from a road's middle line has no sign, so one offset makes a rut on either
        // side. On the line itself the weight is 0, at 0.6 metres it is 1, and at 0.75 it is a
        // half.
        rutDistance = std::min(rutDistance, std::abs(away - kRutAt));
    }
    // Leaves out the noise where it could not matter: at 2.6 metres the road's weight is -0.375
    // before the noise, which adds 0.25 at the most for noise between 0 and 1.
    if (distance >= kReach) {
        return {};
    }
    const float ragged = (PerlinNoise(0.4f * point.x, 0.4f * point.y) - 0.5f) * 0.5f;
    // At 1.9 metres from the line the weight is 0.5, give or take the ragged part; farther in it
    // soon reaches 1.
    return {.road = Clamp01((kHalfWidth - distance) / kEdge + ragged),
            .ruts = Clamp01(1.0f - rutDistance / kRutHalfWidth)};
}

/// Patches of noise, `scale` to a metre, of which the highest parts show.
float Patches(Vec2 point, float scale, float above, float contrast, float shift = 0.0f) {
    // With above at 0.35 and contrast at 4, noise of 0.35 or less gives 0 and 0.6 or more gives 1.
    // The shift reads another stretch of the noise, so that two layers need not have their patches
    // in the same spots.
    return Clamp01((PerlinNoise(scale * point.x + shift, scale * point.y) - above) * contrast);
}

// Clamped before the cast, as a float beyond the byte's range must not be converted. Fractions are
// cut off: 0.5 becomes 127.
std::uint8_t ToByte(float weight) {
    return static_cast<std::uint8_t>(Clamp01(weight) * 255.0f);
}

/// The ground is lit at its vertices, so it has some even where it is flat.
Ref<Mesh> TerrainMesh(const MpScene& scene, float side) {
    // Hills need a finer mesh than flat ground. A row of 150 steps has 151 vertices.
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
    // The triangles have to be there before normals can be reckoned from them.
    JoinRows(land, {rowLength, rowLength});
    land.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(land));
}

// The longer extent sets the side: a field of 100 by 60 metres gives 100 + 2 * 24 = 148. The
// square starts at -24 on both axes, so the shorter one has more spare ground at its far end.
BfGroundPaint::BfGroundPaint(const BfMap& map, const ZarnMpGrid* grid)
    : side(std::max(map.bfL, map.bfW) + 2 * kMargin) {
    const std::vector<Segment> roads = RoadsOf(map);
    const BfFortressPlan fortress(map.bfL);
    // A row writes its own texels and nothing else, and the roads, fortress and grid are just
    // read, so the rows may be done in any order.
    ParFor(0, kSide, [&](int row) {
        for (int column = 0; column < kSide; ++column) {
            // The half moves the sample to the texel's middle. With a side of 256 metres a texel
            // is 0.5 wide, and column 0 is sampled at x -23.75.
            const Vec2 point = (Vec2(column, row) + 0.5f) * (side / kSide) - kMargin;
            const auto [road, ruts] = TracksAt(point, roads);
            const bool isYard = fortress.IsYard(point.x, point.y);
            // A yard is open even where the grid is blocked. Open ground gets grass of about 0.25
            // to 0.5, the rest a flat 0.75.
            const bool isOpen = isYard || (grid != nullptr && !grid->Blocked(point.x, point.y, 0));
            const float grass =
                isOpen ? PerlinNoise(0.15f * point.x + 3, 0.15f * point.y) * 0.25f + 0.25f : 0.75f;
            const float stone = isYard ? 0.85f : 0.0f;
            const float mud = Patches(point, 0.3f, 0.35f, 4);
            const float puddles = Patches(point, 0.2f, 0.58f, 6, 7) * (180 / 255.0f);
            // The order of the channels is part of the agreement with the ground's material:
            // grass, road and muddy ruts here, puddles and stone in the second picture. In a yard
            // the stone of 0.85 leaves 15% of the ruts and puddles.
            first.At(column, row) = {255, ToByte(grass), ToByte(road),
                                     ToByte((1.0f - stone) * ruts * road * mud)};
            second.At(column, row) = {ToByte((1.0f - stone) * road * puddles), ToByte(stone), 0,
                                      255};
        }
    });
}

/// Puts the painted ground under the room's root.
void BfGround(const MpScene& scene, const BfMap& map, const ZarnMpGrid* grid) {
    BfGroundPaint paint(map, grid);
    const Vec3 corner =
        scene.root->ToWorld({-BfGroundPaint::kMargin, 0.0f, -BfGroundPaint::kMargin});
    // The corner is taken to the world and the side is scaled by U, while TerrainMesh below gets
    // the side in metres. The bitmaps are moved out here, but the side is a plain number and can
    // still be read afterwards.
    const Ref<Material> material = PaintedGroundMaterial({.first = std::move(paint.first),
                                                          .second = std::move(paint.second),
                                                          .corner = {corner.x, corner.z},
                                                          .side = paint.side * scene.U()});
    AddWorldMesh("~bf_ground", scene.root, TerrainMesh(scene, paint.side), material);
}

constexpr OnUnlessZero HasTrees{"-zarnbftrees"};
constexpr IntegerOption MostTrees{"-zarnbftreecap", 1500};

}  // namespace

/// The war has a scene of its own.
void MpBfScene::Furnish() {
    // The hills must come before the scene: TerrainMesh picks its steps by groundY, and props are
    // set down through G.
    if (MpBattlefield::BfActive() && !Stage::room.isWar) {
        TerrainBegin();
        BfBuildScene();
    }
}

void MpBfScene::TerrainBegin() {
    // Lets go of the former hills before new ones are made, and leaves none behind when terrain is
    // switched off.
    terrain_.reset();
    if (BfTerrain::BfTerrainOn()) {
        const BfTerrain hills = BfTerrain::Of(lab.Find<MpBattlefield>()->match.map);
        // The function holds its own copy of the hills, since the local one is gone when this
        // block ends.
        terrain_.emplace(lab.scene, [hills](float x, float z) { return hills.GroundY(x, z); });
    }
}

void MpBfScene::BfBuildScene() const {
    const double start = ZARN_MpLab::Now();
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    BfGround(lab.scene, match.map, lab.Grid());
    const int trees = HasTrees() ? BfForest() : 0;
    BfFortress(lab.scene, BfFortressPlan(match.map.bfL));
    for (const int team : {0, 1}) {
        BfCampProps(lab.scene, match.map.camps.at(team), team, team == lab.link.myTeam);
    }
    // Taken once, so both log lines give the same time.
    const std::string took = F(ZARN_MpLab::Now() - start);
    Log::Info("[BF] dung canh xong {} ms | cay {} | cong trinh {}", took, trees, match.bfB.size());
    lab.log.L(fmt::format("BF_SCENE,{},ms={},trees={}", F(ZARN_MpLab::Now()), took, trees));
}

/// Gives how many plants there are models for.
int MpBfScene::BfForest() const {
    // Planning the forest needs the grid, so without one there are no trees and the count is 0.
    if (lab.Grid() == nullptr) {
        return 0;
    }
    int count = 0;
    const BfMap& map = lab.Find<MpBattlefield>()->match.map;
    for (MpKit::Plant plant : PlanBfForest(map, *lab.Grid(), MostTrees())) {
        // The plan is in the field's coordinates, so each plant is converted on a copy of its own
        // before it is placed.
        plant.at = lab.scene.G(plant.at);
        count += MpKit::Tree(lab.scene.root, plant) ? 1 : 0;
    }
    return count;
}

}  // namespace Orvessa::Keepwright
