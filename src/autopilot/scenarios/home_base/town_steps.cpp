/*
 * Brings the run into the town, forces or releases the looks of its buildings, and turns buildings
 * into short texts for the log. The texts and counts rest on one filtered list of houses, which is
 * a copy of the grid's list without walls. Changing the looks goes through static preview state,
 * which stays in force until it is set again.
 */
#include "autopilot/scenarios/home_base/town_steps.hpp"

#include <algorithm>

#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "home/buildings/tier_skin.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/buildings/wall_autotile.hpp"

namespace Orvessa::Keepwright {

Steps ArriveHome(Autopilot& run, float pause) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(pause);
}

Steps SpineSet(Autopilot& run, int level, std::string sect) {
    // The preview is set first, then the skins and walls are refreshed from it at once, and the
    // hall's look is read only after a pause.
    ZARN_VisualTier::Preview(level, sect);
    ZARN_TierScanner::ScanNow();
    ZARN_WallAutotile::RefreshNow();
    co_await Seconds(1.2f);
    run.L("VIS level {} sect '{}' -> townhall {} | wall {} gate {}", level, sect,
          LookOf(HomeBuilding(Data::BuildingID::townhall)), ZARN_VisualTier::WallFamily(level),
          ZARN_VisualTier::GateFamily(level));
}

std::string LookOf(Handle<Building> building) {
    const auto skin = building ? building->GetNode()->Get<ZARN_TierSkin>() : nullptr;
    return skin ? skin->Visual() : "-";
}

std::string PlaceOf(const Building& building) {
    return fmt::format("o ({},{}) {}x{}", building.currentX(), building.currentY(),
                       building.columns(), building.rows());
}

Vec3 BaseCenter() {
    return (Cell(18, 17) + Cell(35, 34)) / 2.0f;
}

std::vector<Handle<Building>> Houses() {
    // A copy, so the erasing below leaves the grid's own list alone. Empty handles go too, and
    // callers may dereference what is left.
    std::vector<Handle<Building>> houses = UI_Main::instanse->_grid->buildings;
    std::erase_if(houses, [](const Handle<Building>& building) {
        return !building || building->id == Data::BuildingID::wall;
    });
    return houses;
}

std::string Layout() {
    std::vector<std::string> places;
    for (const Handle<Building>& house : Houses()) {
        places.push_back(fmt::format("{}@{},{}", Data::ToString(house->id), house->currentX(),
                                     house->currentY()));
    }
    // Sorting makes the text independent of the grid's order, so two runs with equal positions
    // give equal texts.
    std::ranges::sort(places);
    return Strings::Join(places, " ");
}

std::string LabelOf(Handle<Building> building) {
    return Strings::Replace(ZARN_BaseProgression::SelectedLabel(building), "\n", " | ");
}

}  // namespace Orvessa::Keepwright
