/*
 * Lends the home grid to another town: foreign buildings are made from prefabs and listed in the
 * grid beside whatever it holds, so the caller must clear it first. ShowOwnTown ends the loan.
 */
#include "battle/field/borrowed_grid.hpp"

#include "base/building/building.hpp"
#include "battle/field/field_templates.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

Handle<Building> PlaceForeignBuilding(const BuildingPrefab& prefab, const Data::Building& record) {
    const Handle<Building> building = prefab.building->Instantiate();
    building->databaseID = record.databaseID;
    // The footprint is settled before the building is placed on its cell, first from the prefab's
    // row, then corrected for this record.
    building->SetSize(prefab.row->rows, prefab.row->columns);
    FieldTemplates::FixFootprint(*building, record);
    building->PlacedOnGrid(record.x, record.y, /*notMovingIntended=*/true);
    building->ShowBase(false);
    building->ForceData(record);
    UI_Main::instanse->_grid->buildings.push_back(building);
    return building;
}

void ShowOwnTown() {
    // In this order: a sync redraws only the view that is showing.
    UI_Main::instanse->SetStatus(true);
    Player::instanse->SyncData(Player::instanse->data);
}

int LastTownHallLevel(const std::vector<Data::Building>& buildings) {
    // Searches from the back, so with halls of level 3 and then 5 the answer is 5.
    const auto hall = std::ranges::find(buildings.rbegin(), buildings.rend(),
                                        Data::BuildingID::townhall, &Data::Building::id);
    return hall == buildings.rend() ? 1 : hall->level;
}

}  // namespace Orvessa::Keepwright
