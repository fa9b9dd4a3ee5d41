// One frame of the room client.
#include "core/log.hpp"
#include "engine/platform/memory.hpp"
#include "engine/scene/time.hpp"
#include "realtime/log/trials.hpp"
#include "realtime/mp_lab.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {

// The order counts: `KeepOthersHidden` runs first and may clear `worldReady`, which then holds
// back `Draw` in the same frame. The link, the input and the ticks go on even while nothing is
// drawn.
void ZARN_MpLab::Update() {
    const float dt = Time::UnscaledDelta();
    statistics.BeginFrame();
    KeepOthersHidden();
    EachLayer([](MpLayer& layer) { layer.Prepare(); });
    link.Tick();
    MpTrials::Tick(*this);
    controls.ReadInput(*this);
    ticks.Pass(dt);
    if (!World || worldReady) {
        Draw();
    }
    if (const auto second = statistics.EndFrame(dt)) {
        constexpr std::int64_t kMegabyte = 1 << 20;
        log.L(fmt::format("FPS,{},{:.1f},{:.1f},{},{},{}", F(SrvNow()), second->fps,
                          second->slowFrameMs, AllocatedBytes() / kMegabyte,
                          ResidentBytes() / kMegabyte, F(clock.rttLast)));
    }
    log.FlushLog(/*force=*/false, link.joined);
    EachLayer([](MpLayer& layer) { layer.RefreshHud(); });
}

/// Others may have switched something on meanwhile.
void ZARN_MpLab::KeepOthersHidden() {
    // Counted in frames, not seconds: at 60 frames a second the cameras get a look once a second,
    // at 30 once in two.
    constexpr int kCameraFrames = 60;
    constexpr int kCanvasFrames = 30;
    if (!World && Time::FrameCount() % kCameraFrames == 0) {
        curtain_.HideCameras(scene.cam);
    }
    if (World && Time::FrameCount() % kCanvasFrames == 0) {
        curtain_.HideCanvases(scene.hud);
    }
    if (World && arena.arenaPlaced) {
        arena.EnforceArena(*this);
    }
    if (World && worldReady && !scene.root) {
        // The town's scene was built anew, without the room. It is put there again soon.
        constexpr double kSettledMs = 1600.0;
        worldReady = false;
        // Dated back by 1600 ms, so that a measure of the time since the arena was placed finds
        // that much gone already: at 10000 this stores 8400.
        arena.arenaPlacedMs = Now() - kSettledMs;
        log.L("WORLD_REBUILT," + F(Now()));
    }
}

// Due acts are replayed and `motion` has placed its own before the layers draw. Shadows and fires
// come after `EndDrawing`, so the statistics do not count them as drawing.
void ZARN_MpLab::Draw() {
    const float dt = Time::UnscaledDelta();
    statistics.BeginDrawing();
    remoteActs.ReplayDue();
    motion.PlaceAll(dt);
    EachLayer([dt](MpLayer& layer) { layer.Draw(dt); });
    statistics.EndDrawing();
    if (!World) {
        ZARN_W3DShadow::Tick();
    }
    FeedFires();
}

void ZARN_MpLab::FeedFires() {
    constexpr float kLife = 1.9f;
    constexpr float kWidth = 0.32f;  // metres of the room
    if (!fireT_.IsDue(Time::Now())) {
        return;
    }
    for (const Vec3& fire : fires) {
        ZARN_W3DFx::Fire(scene.WP(fire), kWidth * scene.U(), kLife);
    }
}

}  // namespace Orvessa::Keepwright
