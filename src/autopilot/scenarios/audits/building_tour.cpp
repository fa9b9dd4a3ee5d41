/*
 * Tours the screens behind building options and then those behind home screen buttons, as listed
 * in two tables, and ends with a picture of home. VisitBuildingScreen selects the building,
 * presses its button, takes the picture, dumps the UI and then closes and deselects, so the next
 * visit starts afresh. A missing building or button is logged and skipped, and the tour goes on.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/scenarios/audits/tour_steps.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/options/ui_building_options.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A screen behind a button of the building's row.
struct BuildingScreen {
    Data::BuildingID building;
    // A pointer to member lets the table be constant; it is applied to the live options panel only
    // during the visit.
    Handle<Button> OptionsWidgets::* button;
    std::string_view option;
    std::string_view number;  ///< of its picture
    std::string_view name;
};

constexpr BuildingScreen kBuildingScreens[] = {
    {Data::BuildingID::townhall, &OptionsWidgets::infoButton, "info", "01", "THONG_TIN"},
    {Data::BuildingID::townhall, &OptionsWidgets::upgradeButton, "upgrade", "02", "NANG_CAP"},
    {Data::BuildingID::barracks, &OptionsWidgets::trainButton, "train", "03", "LUYEN_QUAN"},
};

constexpr HudScreen kHudScreens[] = {
    {&HomeWidgets::_battleReportsButton, "_battleReportsButton", "04", "BAO_CAO_TRAN",
     "BAO_CAO_TRAN"},
    {&HomeWidgets::_chatButton, "_chatButton", "05", "CHAT_BANG", "CHAT_BANG"},
};

Steps VisitBuildingScreen(Autopilot& run, BuildingScreen screen) {
    const Handle<Building> building = HomeBuilding(screen.building);
    if (!building) {
        run.L("THIEU cong trinh {}", Data::ToString(screen.building));
        co_return;
    }
    building->Selected();
    co_await Seconds(0.8f);
    const Handle<UI_BuildingOptions> options = UI_BuildingOptions::instanse;
    // The member is read only if the panel exists; otherwise an empty handle goes on to the test
    // below.
    const Handle<Button> button = options ? (*options).*screen.button : Handle<Button>();
    if (!IsOnOffer(button)) {
        run.L("KHONG CO nut {}", screen.option);
        // The building is already selected here, so leaving early has to undo that.
        building->Deselected();
        co_return;
    }
    options->Press(button->GetNode(), building);
    co_await Seconds(2);
    // The first row gives ns2_01_THONG_TIN.
    co_await run.Shot(fmt::format("ns2_{}_{}", screen.number, screen.name));
    DumpUi(run, screen.name);
    co_await CloseAnyTemplate(run, std::string(screen.name));
    Deselect(building);
    co_await Seconds(0.6f);
}

}  // namespace

Steps NsScreens2(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "vao thanh");
    co_await Seconds(2);
    for (const BuildingScreen& screen : kBuildingScreens) {
        co_await VisitBuildingScreen(run, screen);
    }
    for (const HudScreen& screen : kHudScreens) {
        co_await VisitHudScreen(run, "ns2", screen);
    }
    co_await run.Shot("ns2_99_HOME_END");
}

}  // namespace Orvessa::Keepwright
