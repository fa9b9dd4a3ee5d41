// What the options bar and the labels tell about a hall's ground, and about walls.
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "home/tiers/visual_tier.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

// Names the two pictures of ShowFootprint. It goes through ToUpper there, so a tag "sw" gives SW
// for the panel and SW_MAP for the town.
constexpr TextOption PictureTag{"-zarntag", "SW"};

// Reads the preview's shared state at the moment of the call, so it has to be called while the
// preview in question is on show.
std::string PreviewText() {
    return fmt::format("xem truoc={} vua={} o chan={}", Format::Bool(ZARN_FootPreview::showing),
                       Format::Bool(ZARN_FootPreview::fits), ZARN_FootPreview::blockedCells);
}

// Hands back a wall that is already selected and in view, so callers can read its label or its
// buttons at once. The lines after the check use the handle as it is and rely on Abort to end the
// run when there is no plain wall.
StepsOf<Handle<Building>> SelectPlainWall(Autopilot& run) {
    const Handle<Building> wall = FirstWall(/*gate=*/false);
    if (!wall) {
        run.Abort("SAI: khong co o tuong thuong");
    }
    co_await LookAt(run, wall, /*zoom=*/4.6f, /*settle=*/0.8f, /*raise=*/0.6f);
    wall->Selected();
    co_await Seconds(0.8f);
    co_return wall;
}

// Gives 0 while there is no state, so that the wait in RaiseHallAtOnce goes on until a state with
// a higher cap is there.
int WallCap() {
    const auto state = Autopilot::S();
    return state ? state->wallCap : 0;
}

/// Upgrades the hall and pays for its end. The server then allows more walls.
Steps RaiseHallAtOnce(Autopilot& run, Handle<Building> hall) {
    // Has to be read before the upgrade, as both the wait and the log line compare the new cap
    // with it.
    const int before = WallCap();
    Requests::Upgrade(hall->databaseID);
    co_await Seconds(1.5f);
    // Pays for an upgrade that must already be under way, hence the pause after the first request.
    Requests::InstantBuild(hall->databaseID);
    co_await Seconds(2.5f);
    co_await SyncAndPause(1.5f);
    // The cap is part of the state, so a fresh state is asked for before the wait looks at it.
    ZARN_SliceClient::RequestState();
    // Not fatal: when the cap does not rise in time, the run goes on and the log shows the same
    // number on both sides of the arrow.
    co_await run.Wait([before] { return WallCap() > before; }, Driver::Patience(10),
                      "tran tuong tang", /*fatal=*/false);
    co_await LookAt(run, hall, /*zoom=*/6, /*settle=*/0.3f);
    run.L("INCREASE: {} -> {} | Sanh Chinh cap {}", before, WallCap(),
          ZARN_VisualTier::serverTownHall);
}

}  // namespace

// Looks at the preview twice, first with the upgrade panel open and then with the hall merely
// selected in the town. Each log line is written just before its picture, so that the two tell of
// the same moment.
Steps ShowFootprint(Autopilot& run) {
    co_await ArriveHome(run);
    const std::string tag = Unicode::ToUpper(PictureTag());
    const Handle<Building> hall = NeedBuilding(run, townhall);
    co_await LookAt(run, hall, /*zoom=*/5.4f, /*settle=*/0.8f);
    co_await OpenUpgradePanel(hall);
    co_await Seconds(1.5f);
    run.L("FOOT {}x{} cap {} | {} cong trinh chan={}", hall->columns(), hall->rows(), hall->level(),
          PreviewText(), ZARN_FootPreview::blockers);
    co_await run.Shot(tag);

    // The panel must be gone before the hall is selected again, or the second picture would show
    // the panel instead of the town.
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(0.4f);
    hall->Selected();
    co_await Seconds(1);
    run.L("FOOT_MAP {}", PreviewText());
    co_await run.Shot(tag + "_MAP");
}

// Opens the question about removing a wall and closes it without an answer.
Steps ShowWallRemoval(Autopilot& run) {
    co_await ArriveHome(run);
    const Handle<Building> wall = co_await SelectPlainWall(run);
    // Comes on top of the 0.8 s in SelectPlainWall, so 3 s pass between the selection and the
    // reading of the buttons.
    co_await Seconds(2.2f);
    const ExtraOptions& options = *ExtraOptions::instance;
    run.L("RM nut={} chu={} | nut1={}", Format::Bool(IsOnOffer(options.removeButton.button)),
          LblOf(options.removeButton.button), LblOf(options.optionButton.button));
    co_await run.Shot("WALL_REMOVE_BUTTON");

    // Asks directly instead of tapping the button, so the box is tried even if the log above says
    // that the button is not on offer.
    ZARN_Buildings::AskRemoveWall(wall->databaseID);
    co_await Seconds(0.8f);
    run.L("RM khung={}", Format::Bool(bool(Node::FindActive("~ZARN_Confirm"))));
    co_await run.Shot("WALL_REMOVE_CONFIRM");
    ConfirmBox::CloseConfirm();
}

// Reads the same wall's label before and after a request for one more wall, then raises the hall
// to show the new cap. The hall comes last because its upgrade changes the cap that the first two
// pictures are about.
Steps ShowWallCap(Autopilot& run) {
    constexpr Int2 kFreeCorner{44, 44};
    co_await ArriveHome(run);
    const Handle<Building> wall = co_await SelectPlainWall(run);
    const auto state = Autopilot::S();
    // Writes the count over the cap, as in 100/100, or a dash when there is no state.
    run.L("NORMAL: {} | state {}", LabelOf(wall),
          state ? fmt::format("{}/{}", state->wallCount, state->wallCap) : "-");
    co_await run.Shot("WALL_CAP_UI_NORMAL");
    Deselect(wall);

    // Set before the request goes out, so that it already holds when the answer comes.
    Player::lastBuildWasWall = true;
    Requests::Build(Data::BuildingID::wall, kFreeCorner.x, kFreeCorner.y, Requests::Layout::Home,
                    /*warPlacementID=*/0);
    co_await SyncAndPause(1);
    // The wall was deselected before the request, so this is a new selection, and the label is
    // read after the sync.
    wall->Selected();
    co_await Seconds(0.5f);
    run.L("FULL: {}", LabelOf(wall));
    co_await run.Shot("WALL_CAP_UI_FULL");
    Deselect(wall);
    co_await Seconds(3.5f);

    co_await RaiseHallAtOnce(run, NeedBuilding(run, townhall));
    co_await run.Shot("WALL_CAP_INCREASE");
}

}  // namespace Orvessa::Keepwright
