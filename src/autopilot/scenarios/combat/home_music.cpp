/*
 * Captures the town frame by frame while the camera sways, then keeps capturing for five more
 * seconds with the strongholds' panel open. FilmTown puts the camera back but leaves the panel
 * open for HomeMusicCtx to close.
 */
#include "autopilot/scenarios/combat/home_music.hpp"

#include <cmath>

#include "engine/render/camera.hpp"
#include "engine/scene/fixed_step.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPanelSeconds = 5;

/// A slow sway to the sides, and a slower rise.
Vec3 Sway(float seconds) {
    // At 4.5 seconds this is about 1.2 to the side and 0.36 up; at 9 seconds the side offset is
    // back near 0 and the rise is 0.72.
    return {1.2f * std::sin(0.35f * seconds), 0.08f * seconds, 0};
}

Steps FilmTown(Autopilot& run, float seconds, FrameSeries& frames) {
    const FixedStep step(1.0f / 30);
    const Handle<Camera> camera = Camera::Main();
    const Vec3 home = camera ? camera->GetNode()->Position() : Vec3(0.0f);
    const float began = Time::Now();
    bool panelOpen = false;
    for (float now = 0; now < seconds + kPanelSeconds; now = Time::Now() - began) {
        if (camera && now < seconds) {
            camera->GetNode()->SetPosition(home + Sway(now));
        }
        // `exchange` lets the panel open once, on the first frame past `seconds`.
        if (now >= seconds && !std::exchange(panelOpen, true)) {
            ZARN_SliceUI::I->OpenPve();
        }
        co_await EndOfFrame();
        run.Capture(frames);
        // Traced once, right after the first capture, to tie the audio trace to the start of the
        // pictures.
        if (frames.Count() == 1) {
            ZARN_AudioMix::Trace("#FRAMEH0", /*volume=*/0, /*pitch=*/1);
        }
        co_await NextFrame();
    }
    if (camera) {
        camera->GetNode()->SetPosition(home);
    }
}

}  // namespace

Steps HomeMusicCtx(Autopilot& run) {
    const float seconds = run.NumberOption("-zarnmuctxsec", 9);
    FrameSeries frames(run.PathFor("cap_home"), {.jpegQuality = 85});
    co_await Seconds(2);
    co_await FilmTown(run, seconds, frames);
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    run.L("MUCTX nha {} khung, nhac {}", frames.Count(), ZARN_Music::Mode());
    co_await Seconds(0.5f);
}

}  // namespace Orvessa::Keepwright
