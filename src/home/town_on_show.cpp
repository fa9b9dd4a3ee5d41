/*
 * Finds the grid through the game scene's UI, takes the living buildings from it, and settles how
 * one of them is drawn: as a gate, lifted while it is moved, or without its template's art.
 */
#include "home/town_on_show.hpp"

#include "base/home/ui_main.hpp"
#include "base/town_sprites.hpp"

namespace Orvessa::Keepwright {

Handle<BuildGrid> TownGrid() {
    return UI_Main::instanse ? UI_Main::instanse->_grid : Handle<BuildGrid>();
}

std::vector<Handle<Building>> BuildingsOnShow() {
    std::vector<Handle<Building>> buildings;
    if (const Handle<BuildGrid> grid = TownGrid()) {
        // A copy, so dropping the empty handles below leaves the grid's own list as it was.
        buildings = grid->buildings;
        std::erase_if(buildings, std::logical_not());
    }
    return buildings;
}

bool IsGate(const Building& building) {
    return building.id == Data::BuildingID::wall &&
           building.data().zarnTag == Data::BuildingTag::kGate;
}

int OrderOrLifted(const Building& building, int standingOrder) {
    return building.look._baseArea->GetNode()->ActiveSelf() ? TownSorting::kLifted : standingOrder;
}

void HideTemplateArt(const Building& building) {
    for (const auto& part : building.GetNode()->GetAllInTree<Renderer>(Inactive::Include)) {
        if (part.Id() != building.look._baseArea.Id() &&
            !part->GetNode()->Name().starts_with("~ZARN")) {
            part->forcedOff = true;
        }
    }
}

}  // namespace Orvessa::Keepwright
