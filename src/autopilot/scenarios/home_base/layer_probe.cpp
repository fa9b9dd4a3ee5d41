// Which layers the flat town is drawn in, and by which cameras.
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "home/tiers/tier_scanner.hpp"
#include "home/walls/wall_autotile.hpp"

namespace Orvessa::Keepwright {
namespace {

// Takes pictures of the flat town whole, without its grass and without its buildings, so that
// comparing them shows what each layer draws, and then logs the cameras. Grass is found by the
// node name alone and can be switched back on. The buildings are hidden together with the
// components that refresh their skins, and nothing here brings them back, so that step comes last.
void ShowGrass(bool shown) {
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
        if (sprite->GetNode()->Name() == "grass") {
            sprite->SetEnabled(shown);
        }
    }
}

/// And keeps the skins from bringing them back. Gives how many parts of theirs were on show.
int HideBuildings() {
    int shown = 0;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        for (const Handle<Renderer>& part : building->GetNode()->GetAllInTree<Renderer>()) {
            // Counted before the part is switched off, since afterwards it would no longer be
            // visible.
            shown += part->IsVisible() ? 1 : 0;
            part->SetEnabled(false);
        }
    }
    FindFirst<ZARN_WallAutotile>()->SetEnabled(false);
    FindFirst<ZARN_TierScanner>()->SetEnabled(false);
    return shown;
}

void LogCameras(Autopilot& run) {
    // Indexed by the number of the camera's clear mode, so the names must keep the order of that
    // enum and cover all its values.
    constexpr const char* kClears[] = {"Color", "DepthOnly", "Nothing"};
    const Handle<Camera> main = Camera::Main();
    run.L("camera {} cams={}",
          main ? fmt::format("{} bg={} clear={}", main->GetNode()->Name(), main->background.ToHex(),
                             kClears[static_cast<int>(main->clear)])
               : "none",
          FindAll<Camera>().size());
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        run.L("cam {} depth {} mask {} ortho {}", camera->GetNode()->Name(),
              Format::Number(camera->depth), camera->layers,
              Format::Number(camera->orthographicSize));
    }
}

}  // namespace

Steps ProbeLayers(Autopilot& run) {
    co_await Seconds(2);
    co_await Cam(run, BaseCenter(), /*zoom=*/9.5f, /*settle=*/2);
    co_await run.Shot("probe_a_normal");
    ShowGrass(false);
    co_await run.Shot("probe_b_nograss");
    // The grass returns first, so that the next picture lacks the buildings alone.
    ShowGrass(true);
    run.L("an {} phan nha dang ve", HideBuildings());
    co_await Seconds(0.3f);
    co_await run.Shot("probe_c_nobuildings");
    LogCameras(run);
}

}  // namespace Orvessa::Keepwright
