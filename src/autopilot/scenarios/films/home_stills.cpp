/*
 * Takes the stills of the player's town: GoldenHome waits for the home screen, lets PoseTown take
 * four framed poses under a fixed step, then shows the HUD for one last shot.
 */
#include "autopilot/recording/golden_stills.hpp"
#include "autopilot/recording/town_framing.hpp"
#include "autopilot/scenarios/films/phases.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/hidden_hud.hpp"
#include "engine/scene/fixed_step.hpp"
#include "home/villagers/city_life.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kTag = "home";

/// Someone at work in the fields or in the town, if anybody is.
std::optional<Vec3> WorkerPlace() {
    const std::optional<Vec3> farmer = ZARN_CityLife::FindKind("FARMER");
    // With neither a farmer nor a worker about this is empty, and the still looks at the town's
    // heart instead.
    return farmer ? farmer : ZARN_CityLife::FindKind("WORKER");
}

Steps PoseTown(Autopilot& run, TownFraming town) {
    const FixedStep step(kGoldenStep);
    const float close = town.Zoom(0.85f, 3.0f, 6.4f);
    const auto pose = [&run](std::string name, CameraShot shot, float settle = 1.5f) {
        return GoldenPose(run, kTag, {std::move(name), shot, settle, /*worldLabelsOff=*/true});
    };
    co_await pose("01_VILLAGE_WIDE", {town.Heart(), town.Zoom(1.25f, 3.6f, 7.6f)}, 2);
    // The floor of 2.6 holds while close is below about 3.71: 3.0 * 0.7 = 2.1 becomes 2.6, but 6.0
    // * 0.7 = 4.2 stays.
    co_await pose("02_MAIN_HALL", {town.hall, std::max(close * 0.7f, 2.6f)});
    co_await pose("03_FARMERS_MID", {WorkerPlace().value_or(town.Heart()), 2.4f});
    // Half the width and 0.6 more to the left puts the middle of the picture just outside the
    // town.
    const Vec3 leftEdge = town.bounds.center - kRight * (town.bounds.extents.x + 0.6f);
    co_await pose("04_VEGETATION", {leftEdge, close * 0.8f});
}

}  // namespace

Steps GoldenHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 120, "ve thanh");
    co_await RealSeconds(6);
    co_await DismissNotice();
    co_await PoseTown(run, FrameOwnTown());
    HudVisible(/*show=*/true, /*worldToo=*/true);
    co_await RealSeconds(1);
    co_await GoldenShot(run, kTag, "05_HUD_NATIVE");
    run.L("GOLDEN HOME XONG | dan {}", ZARN_CityLife::Count());
}

}  // namespace Orvessa::Keepwright
