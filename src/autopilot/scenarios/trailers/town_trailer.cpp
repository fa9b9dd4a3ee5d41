/*
 * Films a glide over the player's town in which one building is raised. AdHome frames the town,
 * turns the frame into a TrailerPlan and picks the Showpiece before recording. PlayTrailer then
 * runs the moves, each from the shot where the last one ended, with Raise between the move in and
 * the move out.
 */
#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/recording/shot_log.hpp"
#include "autopilot/recording/town_framing.hpp"
#include "autopilot/scenarios/trailers/phases.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "base/home/town_queries.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kFilm = "ad_home";

/// The building that is raised in the film, the finest first. Empty when the town has none of them.
Handle<Building> Showpiece() {
    using enum Data::BuildingID;
    // Tried in this order, so a storage is raised only in a town that has none of the four kinds
    // before it.
    for (const Data::BuildingID kind :
         {voduong, donthu, goldmine, elixirmine, goldstorage, elixirstorage}) {
        if (const Handle<Building> building = HomeBuilding(kind)) {
            return building;
        }
    }
    return {};
}

struct TrailerPlan {
    explicit TrailerPlan(const TownFraming& framing)
        : hall(framing.hall),
          village(VillageZoom.Or(framing.Zoom(1.1f, 3.6f, 7))),
          close(framing.Zoom(0.7f, 2.8f, 5)) {
        const Vec3 side(std::min(framing.bounds.extents.x * 0.4f + 0.4f, 3.0f), 0, 0);
        // The pan runs from one side of the centre to the other and closes in by 0.3 on the way.
        // Both shots need village, which the initialisers above have set by then.
        opening = {framing.bounds.center - side, village};
        panned = {framing.bounds.center + side, village - 0.3f};
    }

    Vec3 hall;
    float village;  ///< the zoom of the whole town
    float close;
    CameraShot opening;
    CameraShot panned;
};

/// As a player does it, with time to look at each step.
Steps Raise(Autopilot& run, Handle<Building> building) {
    building->Selected();
    co_await Seconds(1.2f);
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(2.4f);
    UI_BuildingUpgrade::instanse->Upgrade();
    co_await Seconds(7);
    // Lets the film go on after 5 without a busy builder, since a missing answer should not end
    // the run.
    co_await run.Wait([] { return BusyBuilders() > 0; }, 5, "server nhan nang cap",
                      /*fatal=*/false);
    run.L("ADHOME da bam nang cap, dang xay={}", BusyBuilders());
}

// The plan and the handle are taken by value, so they live in the coroutine's frame across its
// waits.
Steps PlayTrailer(Autopilot& run, TrailerPlan plan, Handle<Building> showpiece) {
    co_await Move(run, kFilm, {"PAN", plan.opening, plan.panned, 10});
    if (!showpiece) {
        co_await Move(run, kFilm, {"VE_NHA_CHINH", plan.panned, {plan.hall, plan.close}, 12});
        co_return;
    }
    // The floor of 2.6 applies once the plan's close zoom is below about 3.7.
    const CameraShot nearby{showpiece->GetNode()->Position(), std::max(plan.close * 0.7f, 2.6f)};
    co_await Move(run, kFilm, {"VAO_NHA", plan.panned, nearby, 4});
    co_await Raise(run, showpiece);
    Deselect(showpiece);
    co_await Move(run, kFilm, {"RA_XA", nearby, {plan.hall, plan.village}, 7});
}

}  // namespace

Steps AdHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 90, "ve thanh");
    co_await Seconds(7);
    co_await DismissNotice();

    const TownFraming town = FrameOwnTown();
    const TrailerPlan plan(town);
    const Handle<Building> showpiece = Showpiece();
    run.L("ADHOME cong trinh {} | zoom {}/{} | xay {}", town.buildings,
          Format::Number(plan.village, "0.0"), Format::Number(plan.close, "0.0"),
          showpiece ? Data::ToString(showpiece->id) : "khong co");
    // The camera has 1.5 seconds at the opening shot before the first recorded frame.
    CutTo(plan.opening);
    co_await Seconds(1.5f);
    ZARN_ContentRecorder::Begin(FilmFile(run, kFilm));
    co_await PlayTrailer(run, plan, showpiece);
    co_await ZARN_ContentRecorder::End();
}

}  // namespace Orvessa::Keepwright
