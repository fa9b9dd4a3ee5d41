/*
 * Moves the town and battle camera, records series of frames, and hides what lies over the world.
 * Single shots go through `PointCamera` and a wait, while `FollowCam` runs beside a phase and
 * nudges the camera's root a little each frame. Both kinds of series share the loop in `Film` and
 * differ in where and how the frames are saved.
 */
#include "autopilot/steps/camera.hpp"

#include <algorithm>

#include "autopilot/driver/test_badge.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/world_text.hpp"
#include "launch/option.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Holds the camera at this zoom while frames are measured.
constexpr NumberOption MeasuredZoom{"-zarnperfzoom"};

// Covers a share of the remaining way each frame, so the camera slows as it nears the hero. At 60
// frames a second the share is 3/60, or 5%; the clamp keeps a frame longer than a third of a
// second from overshooting. The root's depth stays as it was.
void DriftToward(Vec2 hero) {
    constexpr float kRate = 3;
    // Unless the controls are hidden, the hero stands a little aside to keep clear of them.
    const Vec2 lead = ZARN_TestBadge::IsHidden() ? Vec2(0, 0.35f) : Vec2(0.9f, 0.2f);
    const Handle<Node> root = CameraController::instanse->_root;
    const Vec2 way = hero + lead - Vec2(root->Position());
    root->SetPosition(root->Position() + Vec3(way * Clamp01(kRate * Time::Delta()), 0.0f));
}

// Does nothing unless the option gives a zoom above 0. It is set again on each call, and logged on
// every 300th frame.
void HoldMeasuredZoom() {
    constexpr int kFramesBetweenLines = 300;
    const float zoom = MeasuredZoom();
    if (zoom <= 0) {
        return;
    }
    CameraController& camera = *CameraController::instanse;
    camera.ZarnSetZoom(zoom);
    if (Time::FrameCount() % kFramesBetweenLines == 0) {
        Log::Info("[ADCAM] zoom {} ortho {}", Format::Number(camera.ZarnZoom(), "0.00"),
                  Format::Number(camera._camera->orthographicSize, "0.00"));
    }
}

// `film` is a reference, so the caller must keep it alive until this ends, as both callers do by
// awaiting it. Each picture waits for the end of the frame, which comes on top of `every`.
Steps Film(Autopilot& run, FrameSeries& film, int count, float every) {
    while (film.Count() < count) {
        co_await EndOfFrame();
        run.Capture(film);
        co_await Seconds(every);
    }
}

}  // namespace

// Halfway between the middles of two cells, then raised a little.
Vec3 HomeCam() {
    constexpr float kRaise = 1.4f;
    return (Cell(13, 17) + Cell(40, 35)) / 2.0f + kUp * kRaise;
}

Vec3 Cell(int x, int y) {
    return UI_Main::instanse->_grid->GetCenterPosition(x, y, 1, 1);
}

void PointCamera(Vec3 point, float zoom) {
    CameraController::instanse->ZarnSetZoom(zoom);
    CameraController::instanse->FocusCamera(point, zoom);
}

Steps Cam(Autopilot& run, Vec3 point, float zoom, float settle) {
    constexpr float kSlowMotion = 0.9f;
    PointCamera(point, zoom);
    if (Time::Scale() < kSlowMotion) {
        run.L("(timeScale {} khi dat camera)", Format::Number(Time::Scale(), "0.00"));
    }
    co_await Autopilot::Settle(settle);
}

// Keeps running while there is no hero node yet, and picks the hero up once it appears. Once it
// has ended, setting `camFollow` again doesn't revive it; it must be started anew.
Steps FollowCam(Autopilot& run) {
    while (run.camFollow && Stage::IsShowing(Stage::View::Battle)) {
        if (const Handle<Node> hero = Stage::HeroNode()) {
            DriftToward(hero->Position());
            HoldMeasuredZoom();
            // Repeated every frame, so that an overlay created or enabled during the battle is
            // hidden as well.
            if (ZARN_TestBadge::IsHidden()) {
                HudVisible(/*show=*/false, /*worldToo=*/false);
            }
        }
        co_await NextFrame();
    }
}

Steps GifFrames(Autopilot& run, std::string name, int count, float every) {
    FrameSeries film(run.PathFor(name));
    co_await Film(run, film, count, every);
    run.L("GIF frames {} = {}", name, film.Count());
}

Steps Burst(Autopilot& run, std::string prefix, int count, float every) {
    const std::string name = Files::SafeName(prefix) + "_";
    FrameSeries film(run.PathFor("gif"), {.prefix = name, .digits = 2, .ending = ".png"});
    co_await Film(run, film, count, every);
    run.L("GIF {} {} khung", prefix, film.Count());
}

// Returns at once. The name is moved into the coroutine, which therefore doesn't depend on the
// caller's string.
void StartFilm(Autopilot& run, std::string name, int count, float every) {
    run.Run(GifFrames(run, std::move(name), count, every));
}

// Only root canvases are switched. Showing enables every match, even one that was off before the
// hiding; `HiddenHud` restores just what it hid itself.
void HudVisible(bool show, bool worldToo) {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>(Inactive::Include)) {
        if (canvas->IsRoot() && (worldToo || canvas->Space() == CanvasSpace::Overlay)) {
            canvas->SetEnabled(show);
        }
    }
    if (worldToo) {
        for (const Handle<WorldText>& text : FindAll<WorldText>(Inactive::Include)) {
            text->SetEnabled(show);
        }
    }
}

HiddenHud::HiddenHud() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->IsRoot() && canvas->Space() == CanvasSpace::Overlay && canvas->Enabled()) {
            canvas->SetEnabled(false);
            hidden_.push_back(canvas);
        }
    }
}

HiddenHud::~HiddenHud() {
    for (const Handle<Canvas>& canvas : hidden_) {
        // A canvas may have been destroyed in the meantime; its handle is then empty and is
        // skipped.
        if (canvas) {
            canvas->SetEnabled(true);
        }
    }
}

}  // namespace Orvessa::Keepwright
