/*
 * Builds a forest clearing as the scene of a room outside the town, and moves the camera over it.
 * Start makes a root, then the camera, the lights, the ground and the plants below it, and then
 * lets the layers furnish, so the root and camera in lab.scene are there by then. Draw follows the
 * own hero within bounds. Both leave the scene alone while the room plays in the town. Plants take
 * their kind, height and turn from running numbers, and their spots from tables or a fixed seed.
 */
#include "realtime/scene/open_arena.hpp"

#include "core/random.hpp"
#include "engine/scene/node.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sprites/look.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- Over the rocks

struct GrovePlant {
    std::string_view species;
    Vec2 offset{0.0f};  ///< in radii of the rock
    float height = 0.0f;
    int turn = 0;  ///< degrees for each rock before it
};
constexpr GrovePlant kGrove[] = {
    {"W_BAMBOO_A", {0.0f, 0.0f}, 3.4f, 41},    {"W_BAMBOO_A", {0.45f, 0.3f}, 2.9f, 77},
    {"W_BAMBOO_A", {-0.4f, -0.35f}, 3.1f, 13}, {"W_SHRUB_A", {-0.6f, 0.5f}, 1.0f, 29},
    {"W_SHRUB_B", {0.7f, -0.5f}, 0.9f, 61},
};

void PlantGroves(Handle<Node> root) {
    for (int k = 0; k < Count(ZarnMpCore::ROCKS); ++k) {
        const ZarnMpCore::Rock& rock = ZarnMpCore::ROCKS[k];
        // An offset of 0.45 lies 0.9 m from the middle of a rock with a radius of 2 m. A grove so
        // spreads with its rock, while its plants keep their height.
        const auto at = [&](Vec2 offset) {
            return Vec3(rock.x + offset.x * rock.radius, 0.0f, rock.z + offset.y * rock.radius);
        };
        // The first rock has k = 0 and leaves its plants unturned; at the third, a turn of 41
        // gives 82 degrees.
        const auto plant = [&](const GrovePlant& one) {
            MpKit::Tree(root, {.species = one.species,
                               .at = at(one.offset),
                               .height = one.height,
                               .yaw = static_cast<float>(one.turn * k)});
        };
        std::ranges::for_each(kGrove, plant);
        // Rocks 0 and 4 get the first shrub here, rock 2 the second, and odd ones none, so that
        // groves next to each other in the list differ.
        if (k % 2 == 0) {
            plant({MpKit::kShrubs[k % 4 == 0 ? 0 : 1], {0.9f, 0.5f}, 0.8f, 53});
        }
        MpKit::Kit(root, {.path = "ZARN_W3DKIT/P_ROCKS",
                          .texture = "ZARN_W3DKIT/P_ROCKS_01_0",
                          .height = 0.35f,
                          .at = at({-0.9f, -0.6f}),
                          .yaw = 37.0f * static_cast<float>(k)});
    }
}

// ---- All round

constexpr Vec2 kClearing{22.6f, 13.6f};   // half its size
constexpr float kLowPlantsFrom = -13.0f;  // toward the camera, which looks over them
constexpr float kNothingFrom = -17.0f;

// The number alone decides the plant: 7 is no multiple of 3, so it gives the second shrub, 0.7 +
// 0.1 * 3 = 1.0 m high.
MpKit::Plant LowPlant(int i) {
    return {.species = i % 3 == 0 ? MpKit::kReed : MpKit::kShrubs[i % 2],
            .height = 0.7f + 0.1f * static_cast<float>(i % 4),
            .yaw = 41.0f * static_cast<float>(i)};
}

// Ten species and seven heights have no common divisor, so a pair of them returns only after 70
// numbers. Number 17 gives W_TREE_ARECA_A, 6.0 * (0.85 + 0.05 * 3) = 6.0 m high.
MpKit::Plant TallTree(int i) {
    const std::string_view species = MpKit::kTrees[i % Count(MpKit::kTrees)];
    return {.species = species,
            .height = MpKit::HeightOfTree(species) * (0.85f + 0.05f * static_cast<float>(i % 7)),
            .yaw = 67.0f * static_cast<float>(i)};
}

void PlantRing(Handle<Node> root) {
    constexpr int kSpots = 220;
    constexpr std::uint64_t kSeed = 1810;
    Random random(kSeed);
    for (int i = 0; i < kSpots; ++i) {
        // Both coordinates are drawn before a spot can be dropped, so a change to the clearing
        // does not move the other plants.
        const float x = random.Range(-36.0f, 36.0f);
        const float z = random.Range(-24.0f, 24.0f);
        // A spot at x 0, z -15 is outside the clearing and gets a low plant; at z -20 it is
        // dropped. One at x 30, z 0 gets a tree.
        if ((std::abs(x) < kClearing.x && std::abs(z) < kClearing.y) || z < kNothingFrom) {
            continue;
        }
        MpKit::Plant plant = z < kLowPlantsFrom ? LowPlant(i) : TallTree(i);
        plant.at = {x, 0.0f, z};
        MpKit::Tree(root, plant);
    }
}

// ---- Along the edge

void PlantHedges(Handle<Node> root) {
    constexpr int kShrubCount = 40;
    constexpr float kEdge = 13.9f;
    // The row begins at -AW, and its last shrub stands one gap short of +AW.
    constexpr float kGap = 2 * ZarnMpCore::AW / kShrubCount;
    for (int i = 0; i < kShrubCount; ++i) {
        const auto number = static_cast<float>(i);
        const float x = number * kGap - ZarnMpCore::AW;
        MpKit::Tree(root, {.species = MpKit::kShrubs[i % 2],
                           .at = {x, 0.0f, kEdge},
                           .height = 0.9f,
                           .yaw = 29 * number});
        // The side toward the camera gets lower and sparser plants, one reed for three shrubs
        // opposite.
        if (i % 3 == 0) {
            MpKit::Tree(root, {.species = MpKit::kReed,
                               .at = {x + 0.6f, 0.0f, -kEdge},
                               .height = 0.6f,
                               .yaw = 31 * number});
        }
    }
}

/// Bamboo over the rocks that stop the heroes, trees all round, and hedges along the edge. Every
/// client grows the same forest. Toward the camera there is nothing tall.
void PlantForest(Handle<Node> root) {
    PlantGroves(root);
    PlantRing(root);
    PlantHedges(root);
}

/// Far from the town.
constexpr Vec3 kPlace{5000.0f, 0.0f, 5000.0f};

// The larger a plane, the lower it lies. The centimetre between them keeps the smaller ones on top
// and stops surfaces at one height from flickering through each other.
constexpr MpKit::Ground kGrounds[] = {
    {"ground", "ZARN_World3D/w3d_forest_ground_04", {80.0f, 52.0f}, 5.0f, -0.02f},
    {"grass", "ZARN_World3D/w3d_grass_ground", {44.0f, 26.0f}, 4.5f, -0.01f},
    {"path", "ZARN_World3D/w3d_stony_dirt_path", {42.0f, 3.2f}, 3.2f, 0.0f},
};

constexpr Vec3 kCameraFrom{0.0f, 8.6f, -9.6f};
// Degrees downward. From 8.6 m up, the middle of the view meets level ground about 9.9 m ahead,
// which is 0.3 m beyond the focus.
constexpr float kCameraPitch = 41.0f;
constexpr float kCameraPace = 6.0f;  // a second
// The farthest points that it looks at.
constexpr Vec2 kLeastFocus{-16.0f, -8.5f};
constexpr Vec2 kMostFocus{16.0f, 8.0f};

}  // namespace

void MpOpenArena::Start() {
    if (!ZARN_MpLab::World) {
        BuildArena();
        lab.EachLayer([](MpLayer& layer) { layer.Furnish(); });
    }
}

void MpOpenArena::BuildArena() {
    const Handle<Node> root = Node::Create("~MpArena");
    root->SetPosition(kPlace);
    lab.scene.root = root;
    AddCamera();
    AddLight();
    for (const MpKit::Ground& ground : kGrounds) {
        MpKit::Plane(root, ground);
    }
    PlantForest(root);
}

void MpOpenArena::AddCamera() const {
    const auto cam = Node::Create("MpCam", lab.scene.root)->Add<Camera>();
    cam->background = {0.16f, 0.21f, 0.14f};
    cam->fieldOfView = 40;
    cam->nearPlane = 0.5f;
    cam->farPlane = 140;
    cam->depth = 50;
    lab.scene.cam = cam;
}

// The sun leaves out the layer that the rig is given, so that the two do not light the same
// figures.
void MpOpenArena::AddLight() const {
    ZARN_Look::Rig(lab.scene.root, LayerBit(ZARN_Look::CHAR_LAYER), "MpChar");
    ZARN_Look::Ambient();
    // The town's sun sets with its scene, which goes while no camera shows it.
    ZARN_W3DShadow::SetSun(
        AddDirectionalLight("MpSun", lab.scene.root,
                            {.color = {1.0f, 0.95f, 0.86f},
                             .intensity = 1.1f,
                             .angles = {50, -30, 0},
                             .layers = kAllLayers & ~LayerBit(ZARN_Look::CHAR_LAYER)}));
}

void MpOpenArena::Draw(float dt) {
    if (ZARN_MpLab::World) {
        return;
    }
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    // Without an own hero the camera looks at the middle of the clearing.
    const Vec3 vis = own != nullptr ? own->vis : Vec3(0.0f);
    // A hero at x 20, z -10 is held to 16 and -8.5, which puts the camera at z -18.1. His height
    // is not clamped.
    const Vec2 focus = glm::clamp(Vec2(vis.x, vis.z), kLeastFocus, kMostFocus);
    const Vec3 goal = Vec3(focus.x, vis.y, focus.y) + kCameraFrom;

    ZARN_Post::Ensure(lab.scene.cam);  // the town's scene switches it off as it goes
    const Handle<Node> cam = lab.scene.cam->GetNode();
    // The first frame takes the whole way at once, or the view would glide in from wherever the
    // new camera stood.
    const float share = isPlaced_ ? ClosingShare(kCameraPace, dt) : 1.0f;
    cam->SetLocalPosition(Lerp(cam->LocalPosition(), goal, share));
    cam->SetLocalRotation(Euler(kCameraPitch, 0, 0));
    isPlaced_ = true;
}

}  // namespace Orvessa::Keepwright
