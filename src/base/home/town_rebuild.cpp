// Matches the buildings of a sync to the objects that stand on the grid.
#include <unordered_set>

#include "base/home/town_queries.hpp"
#include "base/home/ui_main.hpp"
#include "base/widgets/ui_bar.hpp"
#include "base/widgets/ui_button.hpp"
#include "session/player.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

/// A building that the player placed takes the record that confirms it, whatever its level: the
/// server lists a new construction at level 0.
Handle<Building> Adopt(BuildGrid& grid, const Data::Building& record, Int2 cell) {
    // Looks by kind and cell, since the record's ID has matched nothing on the grid by now.
    const Handle<Building> building = grid.GetBuilding(record.id, cell.x, cell.y);
    if (building) {
        // The object moves from the unidentified list to the regular one and takes the server's
        // ID, so the next sync finds it by that ID in Match().
        grid.RemoveUnidentifiedBuilding(building);
        grid.buildings.push_back(building);
        building->databaseID = record.databaseID;
        building->ForceData(record);
    }
    return building;
}

Handle<Building> Create(const UI_Main& home, const Data::Building& record, Int2 cell) {
    const BuildingPrefab prefab = home.GetBuildingPrefab(record.id);
    if (!prefab) {
        Log::Warning("No template for the building kind {}.", Data::ToString(record.id));
        return {};
    }
    const Handle<Building> building = prefab.building->Instantiate();
    // The size comes from the level 1 row and is set before the building is placed;
    // TakeRecordsSize() corrects it later if the record names another.
    building->SetSize(prefab.row->rows, prefab.row->columns);
    building->databaseID = record.databaseID;
    building->PlacedOnGrid(cell.x, cell.y);
    building->ShowBase(false);
    building->ForceData(record);
    // So that the next answer is accepted too.
    building->lastChange = Player::instanse->lastUpdateSent.AddSeconds(-1);
    home._grid->buildings.push_back(building);
    return building;
}

// Tries the ID first, then a placed building of that kind on the record's cell, and only then
// makes a new one. Creating before adopting would put a second object on the cell that the
// player's own building holds.
Handle<Building> Match(const UI_Main& home, const Data::Building& record) {
    if (const Handle<Building> known = home._grid->GetBuilding(record.databaseID)) {
        known->SetData(record);
        return known;
    }
    const Int2 cell = Building::GetBuildingPosition(record, TownLayout::kCurrent);
    const Handle<Building> adopted = Adopt(*home._grid, record, cell);
    return adopted ? adopted : Create(home, record, cell);
}

Handle<UI_Button> CollectTemplate(const UI_Main& home, BuildingID mine) {
    if (mine == BuildingID::goldmine) {
        return home.buttonCollectGold;
    }
    // Whatever is neither gold nor elixir gets the dark button, so the caller checks IsMine()
    // first.
    return mine == BuildingID::elixirmine ? home.buttonCollectElixir : home.buttonCollectDarkElixir;
}

/// Gives it the widgets that it lacks, hidden like their templates.
void Complete(const UI_Main& home, Building& building) {
    // Complete() runs for each shown building on every sync, so the emptiness tests keep it from
    // copying a second bar or button and from connecting the click again.
    if (!building.buildBar) {
        building.buildBar = home.barBuild->GetNode()->Copy(home.buttonsParent)->Get<UI_Bar>();
    }
    if (IsMine(building.id) && !building.collectButton) {
        const Handle<Node> bubble = CollectTemplate(home, building.id);
        building.collectButton = bubble->Copy(home.buttonsParent)->Get<UI_Button>();
        building.collectButton->button->clicked.Connect(&building, &Building::Collect);
    }
}

void TakeRecordsSize(Building& building) {
    const Data::Building& record = building.data();
    // A record with 0 rows or columns leaves the size alone; a 3 by 3 record on a 2 by 2 building
    // resizes it.
    if (record.rows > 0 && record.columns > 0 &&
        (record.rows != building.rows() || record.columns != building.columns())) {
        building.SetSize(record.rows, record.columns);
    }
}

void RemoveUnlisted(BuildGrid& grid, const std::vector<Data::Building>& records) {
    std::unordered_set<std::int64_t> listed;
    for (const Data::Building& record : records) {
        listed.insert(record.databaseID);
    }
    // Walks only the regular list, so buildings still waiting for their record stay. Empty handles
    // are erased too, and a sync without records clears the list.
    std::erase_if(grid.buildings, [&](const Handle<Building>& building) {
        if (building && listed.contains(building->data().databaseID)) {
            return false;
        }
        Destroy(Handle<Node>(building));
        return true;
    });
}

}  // namespace

Handle<Building> UI_Main::ShowBuilding(const Data::Building& record) {
    const Handle<Building> building = Match(*this, record);
    if (building) {
        // Comes after Match(), which hands the record to the building whose data() is compared
        // here.
        TakeRecordsSize(*building);
    }
    return building;
}

void UI_Main::DataSynced() {
    if (Stage::room.inWorld) {
        return;
    }
    const std::vector<Data::Building>& records = Player::instanse->data.buildings;
    workers = 0;
    busyWorkers = 0;
    for (const Data::Building& record : records) {
        // Counted before the building is shown, so work on a kind without a template still
        // occupies a builder.
        if (record.isConstructing && record.buildTime > 0) {
            ++busyWorkers;
        }
        if (const Handle<Building> building = ShowBuilding(record)) {
            Complete(*this, *building);
            workers += record.id == BuildingID::buildershut ? 1 : 0;
        }
    }
    // Before the refresh, so that no wall stays joined to one that is gone.
    RemoveUnlisted(*_grid, records);
    _grid->RefreshBuildings();
    // Three shown huts and one running construction give "2/3": free builders, then all of them.
    _buildersText->SetText(fmt::format("{}/{}", workers - busyWorkers, workers));
}

}  // namespace Orvessa::Keepwright
