/*
 * Shows the enemy's town, as one still or one slow pan. ContentVillage waits for the sites of the
 * 3D city, HousePlaces picks the houses, and ViewOf turns them into a frame that PoseVillage or
 * PanOver uses.
 */
#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/recording/golden_stills.hpp"
#include "autopilot/recording/shot_log.hpp"
#include "autopilot/recording/town_framing.hpp"
#include "autopilot/scenarios/films/battle_film.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hidden_hud.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The houses of the enemy's town, seen whole.
struct VillageView {
    int houses = 0;
    Vec3 middle{0.0f};
    float zoom = 0;
    Vec3 side{0.0f};  ///< how far the pan goes to each side
};

/// The middles of the houses' footprints, in cells.
std::vector<Vec3> HousePlaces() {
    std::vector<Vec3> places;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // A gate or a piece of decor far out would otherwise widen the frame.
        if (!site.decor && site.type != "GATE") {
            places.emplace_back(site.foot.Center(), 0.0f);
        }
    }
    return places;
}

VillageView ViewOf(const std::vector<Vec3>& houses) {
    const Bounds cells = Bounds::Around(houses);
    const auto corner = [](Vec3 cell) { return Cell(RoundToInt(cell.x), RoundToInt(cell.y)); };
    const Vec3 from = corner(cells.Min());
    const Vec3 to = corner(cells.Max());
    // abs makes the sizes hold whichever way Cell runs the axes.
    const float width = std::abs(to.x - from.x);
    const float height = std::abs(to.y - from.y);
    const float fit = std::max(height, width / FilmedAspect()) / 2;
    return {.houses = Count(houses),
            .middle = (from + to) / 2.0f,
            .zoom = Clamp((fit + 1) * 1.1f, 4, 7.4f),
            .side = {std::min(width * 0.25f + 0.5f, 3.0f), 0.4f, 0}};
}

Steps PoseVillage(Autopilot& run, VillageView village) {
    co_await GoldenPose(run, BattleTag(),
                        {"10_ENEMY_VILLAGE", {village.middle, village.zoom}, /*settle=*/2});
}

Steps PanOver(Autopilot& run, VillageView village) {
    const std::string film = "village_" + BattleTag();
    // The pan runs from one side of the middle to the other and closes in by 0.6 on the way: a
    // zoom of 4.95 goes from 5.35 to 4.75.
    const CameraShot start{village.middle - village.side, village.zoom + 0.4f};
    Aim(start);
    co_await Seconds(0.6f);
    ZARN_ContentRecorder::Begin(FilmFile(run, film));
    co_await Move(run, film,
                  {.kind = "WIDE_ENEMY_VILLAGE_PAN",
                   .from = start,
                   .to = {village.middle + village.side, village.zoom - 0.2f},
                   .seconds = 7},
                  [] { HudVisible(/*show=*/false, /*worldToo=*/false); });
    co_await ZARN_ContentRecorder::End();
}

}  // namespace

Steps ContentVillage(Autopilot& run) {
    // Running out of time is no failure here: after 10 seconds without a site the steps go on, and
    // the empty list of houses ends them.
    co_await run.Wait([] { return !ZARN_W3DCity::Sites().empty(); }, 10, "thanh 3D dung xong",
                      /*fatal=*/false);
    co_await Seconds(1.5f);
    const std::vector<Vec3> houses = HousePlaces();
    if (houses.empty()) {
        co_return;
    }
    const VillageView village = ViewOf(houses);
    // Comes after the check for houses, so a town without any leaves the HUD as it was.
    HudVisible(/*show=*/false, /*worldToo=*/false);
    if (Autopilot::Golden()) {
        co_await PoseVillage(run, village);
    } else {
        co_await PanOver(run, village);
    }
    run.L("CONTENT LANG doi thu {} cong trinh | dan {} | zoom {}", village.houses,
          ZARN_CityLife::Count(), Format::Number(village.zoom, "0.00"));
}

}  // namespace Orvessa::Keepwright
