/*
 * Takes four bursts of ten pictures of arrows in flight, once a first arrow has appeared. Each
 * burst turns the camera to the last arrow in the live list, lets the view settle at normal speed,
 * and slows time only for its pictures. An ArrowProof is shared by all bursts and adds its pairs
 * between the pictures. The waits for arrows use unscaled time, so a slow pace doesn't stretch
 * them.
 */
#include "autopilot/steps/arrow_stills.hpp"

#include "autopilot/steps/arrow_proof.hpp"
#include "base/camera/camera_controller.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The time scale during a burst.
constexpr NumberOption BurstPace{"-zarnarrowslow", 1};
// The zoom for the look at an arrow before each burst.
constexpr NumberOption Zoom{"-zarnarrowzoom", 1.6f};

constexpr int kBursts = 4;
constexpr int kPictures = 10;  ///< in each

bool AnyInFlight() {
    return std::ranges::any_of(ZARN_Arrow3D::Live(),
                               [](const auto& arrow) { return arrow->InFlight(); });
}

/// Gives whether the condition came about by that moment of `Time::Unscaled`.
StepsOf<bool> AwaitUntil(float end, std::function<bool()> condition) {
    bool holds = false;
    co_await Until([&] {
        // The condition is asked before the clock, so one that comes true at the very end still
        // counts.
        holds = condition();
        return holds || Time::Unscaled() >= end;
    });
    co_return holds;
}

void LookAtNewestArrow(Autopilot& run) {
    const auto arrows = ZARN_Arrow3D::Live();
    if (!arrows.empty()) {
        // Following is switched off first, or it could pull the view away from the arrow again.
        run.camFollow = false;
        const Vec3 place = ZARN_World3D::To2D(arrows.back()->GetNode()->Position());
        CameraController::instanse->FocusCamera(place, Zoom());
    }
}

Steps TakeBurst(Autopilot& run, int burst, ArrowProof& proof) {
    constexpr float kPatience = 3;
    for (int picture = 0; picture < kPictures; ++picture) {
        const bool inFlight = co_await AwaitUntil(Time::Unscaled() + kPatience, AnyInFlight);
        co_await EndOfFrame();
        // A picture is taken even when no arrow came within three seconds, and its name says so:
        // "arrow_2_07.png" becomes "arrow_2_07_none.png".
        run.Capture(run.PathFor(
            fmt::format("arrow_{}_{:02}{}.png", burst, picture, inFlight ? "" : "_none")));
        // Aims at one pair for each burst, and catches up on missed ones: if burst 0 gave none,
        // burst 1 goes on until the count is 2.
        if (proof.Count() <= burst) {
            // The proof stops time, and has to set the burst's pace again, not the normal one.
            co_await proof.Take(BurstPace());
        }
        co_await Autopilot::Settle(0.13f);
    }
}

}  // namespace

Steps ArrowCaps(Autopilot& run) {
    constexpr float kPatience = 40;
    const bool anyShot = co_await AwaitUntil(Time::Unscaled() + kPatience,
                                             [] { return !ZARN_Arrow3D::Live().empty(); });
    run.L("ARROW3D bat dau chup: {}", ZARN_Arrow3D::Line());
    if (!anyShot) {
        run.L("ARROW3D: KHONG CO MUI TEN 3D NAO (skipped {})", ZARN_Arrow3D::Skipped);
        // Leaves before the camera or the time scale has been touched, so there is nothing to
        // restore.
        co_return;
    }
    ArrowProof proof(run);
    for (int burst = 0; burst < kBursts; ++burst) {
        LookAtNewestArrow(run);
        co_await Autopilot::Settle(0.5f);
        Time::SetScale(BurstPace());
        co_await TakeBurst(run, burst, proof);
        // Normal speed returns before the next arrow is sought.
        Time::SetScale(1);
        co_await Autopilot::Settle(1.2f);
    }
    run.L("ARROW3D chup {} anh | {}", kBursts * kPictures, ZARN_Arrow3D::Line());
}

}  // namespace Orvessa::Keepwright
