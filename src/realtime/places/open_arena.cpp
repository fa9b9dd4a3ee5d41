/*
 * Builds the arena for rooms that don't play in the town's 3D world, and moves its camera. Start
 * makes the root with camera, lights, ground and plants, and only then lets each layer furnish,
 * since layers put their things under that root. Draw follows the player's own hero each frame.
 * While ZARN_MpLab::World is set, neither does anything.
 */
#include "realtime/places/open_arena.hpp"

#include "realtime/mp_lab.hpp"
#include "realtime/places/forest.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "sprites/look.hpp"
#include "world3d/city/planar_shadow.hpp"
#include "world3d/post/post.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Far from the town.
constexpr Vec3 kPlace{5000.0f, 0.0f, 5000.0f};

constexpr Color kSunlitGrass{1.38f, 1.4f, 1.15f};  // as bright as the town's
// The planes overlap, so each lies 0.01 above the larger one beneath it; at the same height they
// would flicker through each other.
constexpr MpKit::Ground kGrounds[] = {
    {"ground", "ZARN_World3D/w3d_forest_ground_04", {80.0f, 52.0f}, 5.0f, -0.02f},
    {"grass", "ZARN_World3D/w3d_grass_ground", {44.0f, 26.0f}, 4.5f, -0.01f, kSunlitGrass},
    {"path", "ZARN_World3D/w3d_stony_dirt_path", {42.0f, 3.2f}, 3.2f, 0.0f},
};

constexpr Vec3 kCameraFrom{0.0f, 8.6f, -9.6f};
// From 8.6 up, this pitch meets the ground about 9.9 ahead, which is just past the hero, who is
// 9.6 ahead.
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
    // Set before the calls below, which read the root from the scene.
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

void MpOpenArena::AddLight() const {
    // Characters have lights of their own on their layer. The sun below leaves that layer out, so
    // that they aren't lit twice.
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
    // The hero may not be known yet; the camera then looks at the middle of the arena.
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    const Vec3 vis = own != nullptr ? own->vis : Vec3(0.0f);
    // Only x and z are limited, the height follows the hero. For a hero at (20, 0, 0) the focus
    // stays at x 16, and the camera goes to (16, 8.6, -9.6).
    const Vec2 focus = glm::clamp(Vec2(vis.x, vis.z), kLeastFocus, kMostFocus);
    const Vec3 goal = Vec3(focus.x, vis.y, focus.y) + kCameraFrom;

    ZARN_Post::Ensure(lab.scene.cam);  // the town's scene switches it off as it goes
    const Handle<Node> cam = lab.scene.cam->GetNode();
    // The first frame jumps straight to the goal; otherwise the camera would glide in from where
    // it was created. Later frames close a part of the gap that depends on the frame's time.
    const float share = isPlaced_ ? ClosingShare(kCameraPace, dt) : 1.0f;
    cam->SetLocalPosition(Lerp(cam->LocalPosition(), goal, share));
    cam->SetLocalRotation(Euler(kCameraPitch, 0, 0));
    isPlaced_ = true;
}

}  // namespace Orvessa::Keepwright
