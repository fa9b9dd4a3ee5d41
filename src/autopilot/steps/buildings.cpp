/*
 * Works the home town through its screens and keeps two views of it apart: the buildings on the
 * home grid, which can be selected and filmed, and the player's data, which tells what is
 * finished. Building and upgrading act on the first, then wait on the second through `DataLevel`.
 * Short pauses separate the presses, and a wait that runs out of time is fatal to the run.
 */
#include "autopilot/steps/buildings.hpp"

#include <algorithm>

#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "base/ui_building_options.hpp"
#include "base/ui_shop.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

// How long a build or an upgrade may take before the wait for it gives up.
constexpr float kWorkLimit = 90;

}  // namespace

// With several of a kind, the first in the grid's order wins and the others can't be reached from
// here.
Handle<Building> HomeBuilding(Data::BuildingID id) {
    if (UI_Main::instanse && UI_Main::instanse->_grid) {
        for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
            if (building && building->id == id) {
                return building;
            }
        }
    }
    return {};
}

Handle<Building> NeedBuilding(Autopilot& run, Data::BuildingID id) {
    const Handle<Building> building = HomeBuilding(id);
    if (!building) {
        run.Abort("SAI: khong co {}", Data::ToString(id));
    }
    return building;
}

// Needs the main screen and its grid to exist. Comparing with `gate` serves both questions: false
// finds the first wall whose tag is anything but `kGate`.
Handle<Building> FirstWall(bool gate) {
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building->id == Data::BuildingID::wall &&
            (building->data().zarnTag == Data::BuildingTag::kGate) == gate) {
            return building;
        }
    }
    return {};
}

// Levels 3, 4 and an unfinished 5 give 4.
int DataLevel(Data::BuildingID id) {
    int level = 0;
    for (const Data::Building& building : Player::instanse->data.buildings) {
        if (building.id == id && !building.isConstructing) {
            level = std::max(level, building.level);
        }
    }
    return level;
}

// A building still under construction counts as level 0 here, so it doesn't stop a second one from
// being placed.
Steps BuildBuilding(Autopilot& run, Data::BuildingID id) {
    const std::string kind(Data::ToString(id));
    if (DataLevel(id) > 0) {
        run.L("{} da co", kind);
        co_return;
    }
    if (!UI_Shop::instanse->PlaceBuilding(id)) {
        run.Fail("KHONG DAT DUOC {} (thieu tai nguyen/gioi han?)", kind);
        co_return;
    }
    co_await Seconds(0.6f);
    // Read before `Confirm`, and only for the log; an empty handle is logged as "?".
    const Handle<Building> placed = Building::buildInstanse;
    run.L("XAY {} tai ({})", ZARN_Buildings::Name(id),
          placed ? fmt::format("{},{}", placed->currentX(), placed->currentY()) : "?");
    UI_Build::instanse->Confirm();
    co_await run.Wait([id] { return DataLevel(id) > 0; }, kWorkLimit, "xay xong " + kind,
                      /*fatal=*/true);
    co_await Seconds(1);
}

Steps LookAt(Autopilot& run, Handle<Building> building, float zoom, float settle, float raise) {
    co_await Cam(run, CellCenter(*building) + kUp * raise, zoom, settle);
}

void Deselect(Handle<Building> building) {
    if (building) {
        building->Deselected();
    }
    UI_BuildingOptions::instanse->SetStatus(false);
}

// `Open` is not told which building it is for, so the selection has to come first.
Steps OpenUpgradePanel(Handle<Building> building) {
    building->Selected();
    co_await Seconds(0.5f);
    UI_BuildingUpgrade::instanse->Open();
}

// `toLevel` only sets what is waited for; the button is pressed once. From level 2, a `toLevel` of
// 4 would wait until the time limit. `DataLevel` takes the highest of the kind, so if another
// building already has that level, the wait ends at once.
Steps UpgradeBuilding(Autopilot& run, Data::BuildingID id, int toLevel) {
    const Handle<Building> building = HomeBuilding(id);
    if (!building) {
        run.Fail("khong thay {}", Data::ToString(id));
        co_return;
    }
    co_await OpenUpgradePanel(building);
    co_await Seconds(0.6f);
    UI_BuildingUpgrade::instanse->Upgrade();
    run.L("NANG CAP {} -> {}", ZARN_Buildings::Name(id), toLevel);
    co_await run.Wait([=] { return DataLevel(id) >= toLevel; }, kWorkLimit,
                      fmt::format("nang xong {} cap {}", Data::ToString(id), toLevel),
                      /*fatal=*/true);
    co_await Seconds(1);
}

Steps OpenViaBuilding(Autopilot& run, Data::BuildingID id, std::string panel) {
    const Handle<Building> building = HomeBuilding(id);
    if (!building) {
        run.Fail("khong thay cong trinh {}", Data::ToString(id));
        co_return;
    }
    co_await Cam(run, building->GetNode()->Position(), 2.6f, 0.4f);
    building->Selected();
    co_await Seconds(0.6f);
    // Looked up only after the selection and its pause. Without an options bar, `Click` receives
    // an empty button along with the name to report.
    const Handle<ExtraOptions> options = ExtraOptions::instance;
    run.Click(options ? options->optionButton.button : Handle<Button>(),
              fmt::format("nut chuc nang cua {}", ZARN_Buildings::Name(id)));
    // An open panel alone is not enough: the hero's state must be there too before the phase goes
    // on.
    co_await run.Wait([panel] { return IsPanelOpen(panel) && Autopilot::S(); }, 10,
                      fmt::format("mo man {} tu cong trinh", panel), /*fatal=*/true);
    co_await Seconds(1.4f);
}

}  // namespace Orvessa::Keepwright
