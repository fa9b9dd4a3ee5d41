/*
 * Builds one 3D town under a root node, switches between it and the flat view, and gives the 2D
 * world back when destroyed. The constructor makes a bare frame; `Fill` must follow, and ends by
 * showing the result. From then on `Follow` runs once a frame and falls back to the flat view when
 * the main camera cannot be followed. The city, the shadows and the ground events are shared state
 * outside the object, so scenes must not overlap in time.
 */
#include "world3d/scene/world_scene.hpp"

#include "core/log.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "launch/profile.hpp"
#include "stage/stage.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/hooks.hpp"
#include "world3d/post.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Starts with the developer's overlay on.
constexpr OnWhenOne ShowsOverlay{"-zarnw3ddebug"};

// Counted in unscaled seconds from the moment the 3D view is switched on.
constexpr float kCensusDelay = 6;
constexpr std::string_view kGridSprite = "grid";

/// The plain land of the town. Its node is left alone: the 2D grounds switch that.
void HideTownLand(bool hidden) {
    for (const Handle<Node>& root : Node::Roots()) {
        if (root->Name() != "Ground") {
            continue;
        }
        // Inactive parts are included, or a ground that is switched on later would come up
        // unhidden.
        for (const Handle<Renderer>& part : root->GetAllInTree<Renderer>(Inactive::Include)) {
            // Grid sprites get false either way, which leaves them to `ShowGridSprites`.
            part->forcedOff = hidden && part->GetNode()->Name() != kGridSprite;
        }
    }
}

void ShowGridSprites(bool shown) {
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>(Inactive::Include)) {
        if (sprite->GetNode()->Name() == kGridSprite) {
            sprite->SetEnabled(shown);
        }
    }
}

}  // namespace

// The other members hang under `root`, so it must stay declared before them: members are
// initialised in the order of the class.
WorldScene::WorldScene(const WorldMapping& sceneMapping, bool home)
    : mapping(sceneMapping),
      homeMode(home),
      root(Node::Create("~ZARN_W3D_root")),
      camera(Node::Create("~ZARN_W3D_cam", root)->Add<WorldCamera>()),
      lights(root),
      effects(root) {}

WorldScene::~WorldScene() {
    Guarded([this] {
        // The two handles are empty if the engine's scene went first. The shared state is reset in
        // either case.
        if (camera) {
            camera->ReleaseMain();
        }
        ZARN_W3DCity::Clear();
        ZARN_W3DShadow::Reset();
        if (root) {
            // The next scene may be built, and drawn, before this one is gone.
            root->SetActive(false);
            root->Destroy();
        }
        HideTownLand(false);
        ShowGridSprites(true);
        WorldEvents::hideBattleGround.Raise(false);
        WorldEvents::hideHomeGround.Raise(false);
    });
}

void WorldScene::Fill(const WorldBuildings& buildings, GroundCache& cache) {
    if (homeMode) {
        WorldEvents::homeLit.Raise();
    }
    if (worldWeather.Active) {
        lights.ApplyWeather();
    }

    // One layout serves the ground and the city, so that roads and gates agree in both.
    const GroundLayout layout = GroundLayout::Of(buildings, homeMode);
    ground = BuildGround(root, mapping, layout, cache);
    effects.ground = ground;
    lines_.emplace(root, mapping, buildings);
    ZARN_W3DCity::Build({.parent = root,
                         .metresPerCell = mapping.MPC,
                         .layer = ZARN_World3D::LAYER,
                         .buildings = buildings,
                         .roads = layout.roads,
                         .gates = layout.gates,
                         .home = homeMode});

    // Comes after the ground, the lines and the city, because it switches all of them.
    SetShow(true);
    SetOverlay(ShowsOverlay());
}

void WorldScene::SetShow(bool on) {
    show3D = on;
    camera->GetCamera()->SetEnabled(on);
    // The camera's node is a child too, but stays active: `SetOverlay` can switch its camera on
    // while the 3D view is off.
    for (const Handle<Node>& child : root->Children()) {
        if (child == ground || child->Name().starts_with("Quad")) {
            child->SetActive(on);
        }
    }
    HideFlatGrounds(on);
    ZARN_W3DCity::SetShow(on);
    if (on) {
        camera->TakeMain();
        ZARN_Post::Ensure(Camera::Main());
        censusAt = Time::Unscaled() + kCensusDelay;
    } else {
        camera->ReleaseMain();
        ZARN_Post::Disable();
    }
    // The value is the same, but its effect depends on `show3D`. It must come after the switches
    // above, some of which it overrides.
    SetOverlay(overlay);
    Log::Info("[W3D] hien thi {}", on ? "3D" : "2D cu");
}

void WorldScene::HideFlatGrounds(bool hidden) const {
    HideTownLand(hidden);
    if (!homeMode) {
        WorldEvents::hideBattleGround.Raise(hidden);
    }
    // Outside the home, the scout view needs both grounds hidden; a battle hides only its own.
    if (homeMode || Stage::IsShowing(Stage::View::Scout)) {
        WorldEvents::hideHomeGround.Raise(hidden);
    }
}

void WorldScene::SetOverlay(bool on) {
    overlay = on;
    if (lines_) {
        lines_->SetShown(on && show3D);
    }
    if (on && !show3D && ground) {
        camera->GetCamera()->SetEnabled(true);
        ground->SetActive(false);
    }
    // The grid sprites disappear in one case of four: 3D shown and overlay off.
    ShowGridSprites(on || !show3D);
}

void WorldScene::Follow() {
    if (show3D && ZARN_World3D::ShadowsOn()) {
        TickShadows();
    }
    WorldEvents::cameraSyncing.Raise();
    // The camera is synced in the flat view too. A failure there is ignored, so the message is
    // logged once and not in every frame after the fallback.
    if (!camera->SyncCamera(mapping) && show3D) {
        ZARN_Profile::RequiredFail(
            "WORLD3D",
            "camera chinh khong truc giao -> tat 3D (fallback 2D KHONG an toan, can sua)");
        SetShow(false);
    }
    // Copies the projection and view that the sync has just set, so it cannot run earlier.
    effects.Follow(camera->GetCamera(), mapping, show3D);
    if (lines_ && overlay) {
        lines_->DrawDynamic();
    }
    ZARN_W3DCity::Tick();
    if (lines_ && homeMode) {
        lines_->HomeGrid(show3D);
    }
}

void WorldScene::TickShadows() {
    // `std::exchange` returns the old flag, so the sun is aligned in the first tick alone. Once is
    // enough, as the scene's mapping is constant.
    if (!std::exchange(sunAligned, true)) {
        lights.AlignSun(mapping);
    }
    ZARN_W3DShadow::Tick();
    if (censusAt && Time::Unscaled() > *censusAt) {
        // Emptied so that the census is logged once for each time the 3D view is switched on.
        censusAt.reset();
        Log::Info("[CENSUS2D] {} {}", homeMode ? "NHA" : "TRAN", ZARN_W3DShadow::Census2D());
    }
}

}  // namespace Orvessa::Keepwright
