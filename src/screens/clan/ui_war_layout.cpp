/*
 * Edits the war layout on the town's own grid. Opening the editor splits the player's buildings:
 * those with a war cell go on the grid, the others become tiles on a strip. Pressing a tile hides
 * it and hands its building to the build bar with callbacks, which later remove the tile, show it
 * again, or offer the building anew after a refusal. Because the grid is shared, it is cleared on
 * entering and on leaving.
 */
#include "screens/clan/ui_war_layout.hpp"

#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"
#include "ui/assets_bank.hpp"
#include "ui/escape_key.hpp"

namespace Orvessa::Keepwright {
namespace {

// Zero is a real cell, so (0, 0) counts as placed, while a negative value in either coordinate
// means that the building still waits.
bool HasWarCell(const Data::Building& record) {
    return record.warX >= 0 && record.warY >= 0;
}

const std::vector<Data::Building>& Records() {
    return Player::instanse->data.buildings;
}

BuildGrid& Grid() {
    return *UI_Main::instanse->_grid;
}

}  // namespace

void UI_WarLayoutBuilding::OnCreated() {
    using namespace Template;
    const Handle<Image> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    ZARN_NoTheme::Mark(plate);
    _button = Kit::Clickable(plate, [this] { Clicked(); });
    _icon = AddIcon(plate, "Picture", Fractions({0.1f, 0.24f}, {0.9f, 0.96f}),
                    Art("ZARN_UI2/ui2_hud_tools"));
    _name = AddLabel(plate, "Name", Fractions({0.06f, 0.04f}, {0.94f, 0.26f}), "",
                     {.size = 24, .color = Palette::INK});
}

void UI_WarLayoutBuilding::Initialized(const Data::Building& building) {
    // globalID is the kind, which many walls share; _id singles out one building and finds its
    // record again.
    globalID = building.id;
    _id = building.databaseID;
    _name->SetText(Language::GetBuildingName(building.id));
    // Without an icon of its own, the tile keeps the tools picture from OnCreated.
    if (Ref<Sprite> icon = AssetsBank::GetBuildingIcon(building.id)) {
        _icon->sprite = std::move(icon);
    }
}

void UI_WarLayoutBuilding::Clicked() {
    UI_WarLayout::instanse->Drop(this);
}

void UI_WarLayoutBuilding::PlaceWall(int x, int y) {
    // A cell such as (4, 7) is used as given. A negative coordinate empties the wish, and Drop
    // then lets the grid choose.
    preferedCell = x >= 0 && y >= 0 ? std::optional(Int2(x, y)) : std::nullopt;
    Clicked();
}

void UI_WarLayout::Build(Handle<Node> canvas) {
    using namespace Template;
    constexpr float kMargin = 22;
    constexpr float kStripHeight = UI_WarLayoutBuilding::kLength + 2 * kMargin;
    const auto [root, elements] = AddScreen(canvas, "WarLayout");
    const auto editor = root->Add<UI_WarLayout>();
    editor->_elements = elements;
    // The top is worked out from the height, so the strip's lower edge stays at 1070 whatever the
    // tile size.
    const Handle<Node> strip = AddPlate(
        elements, "Strip", Edges::Sized(16, 1070 - kStripHeight, 1888, kStripHeight), Plate::Wood);
    editor->buildingItems.list =
        AddList(strip, "List", Placement::Inset(kMargin + 4, kMargin), {.axis = kHorizontal});
    editor->emptyNote_ = AddEmptyNote(strip, "Mọi công trình đã vào trận thủ.");
    editor->_backButton = AddButton(elements, "ButtonBack", Edges{24, 24, 324, 112}, "Quay lại");
    elements->SetActive(false);

    editor->_backButton->clicked.Connect(editor.Get(), &UI_WarLayout::Back);
    SessionEvents::warLayoutSynced.Connect(editor.Get(), &UI_WarLayout::DataSynced);
}

void UI_WarLayout::OnDestroyed() {
    // Takes the view off the stage even if the editor is destroyed while open; otherwise the
    // confirm bar would go on sending war cells.
    Stage::SetShowing(Stage::View::WarLayout, false);
}

/// Escape first gives up a placement, then a selection, and then the editor.
void UI_WarLayout::Update() {
    if (isActive() && !Building::buildInstanse && !Building::selectedInstanse &&
        EscapeKey::IsFree()) {
        Back();
    }
}

void UI_WarLayout::SetStatus(bool status) {
    Stage::SetShowing(Stage::View::WarLayout, status);
    if (status) {
        UI_Main::instanse->SetStatus(false);
        // Uses the records at hand, so the editor is filled before the sync requested next has
        // been answered.
        PlaceBuildings();
        Player::RushSync();
    }
    _elements->SetActive(status);
}

void UI_WarLayout::Back() {
    SoundManager::Click();
    // A pending drop is given up first, while its tile and the grid still hold their contents.
    UI_Build::instanse->Cancel();
    ClearItems();
    // SetStatus hides the town's screen on entering but does not bring it back, so that is done
    // here, after the war buildings have left the grid.
    UI_Main::instanse->SetStatus(true);
    SetStatus(false);
}

void UI_WarLayout::ClearItems() {
    buildingItems.Clear();
    Grid().Clear();
}

void UI_WarLayout::PlaceBuildings() {
    ClearItems();
    for (const Data::Building& record : Records()) {
        if (!HasWarCell(record)) {
            buildingItems.Add()->Initialized(record);
        }
    }
    emptyNote_->SetActive(buildingItems.empty());
    DataSynced();
}

void UI_WarLayout::DataSynced() {
    // Touches the grid only. After opening, the strip changes through DropEnded and OfferAgain.
    for (const Data::Building& record : Records()) {
        if (HasWarCell(record)) {
            UI_Main::instanse->ShowBuilding(record);
        }
    }
    Grid().RefreshBuildings();
}

void UI_WarLayout::Drop(Handle<UI_WarLayoutBuilding> tile) {
    // An earlier drop is given up before placingItem changes, so that ending it concerns its own
    // tile and not this one.
    UI_Build::instanse->Cancel();
    const auto record = std::ranges::find(Records(), tile->_id, &Data::Building::databaseID);
    // The building may have left the records since its tile was made.
    if (record == Records().end()) {
        return;
    }
    const BuildingPrefab prefab = UI_Main::instanse->GetBuildingPrefab(record->id);
    if (!prefab) {
        return;
    }
    // A town hall grows with its level.
    const int rows = std::max(record->rows, prefab.row->rows);
    // The larger size wins: 4 in the record and 3 in the prefab's row give 4.
    const int columns = std::max(record->columns, prefab.row->columns);
    // The cell stays on the tile, so a drop that is given up and tried again starts from the same
    // place.
    if (!tile->preferedCell) {
        tile->preferedCell = Grid().GetBestBuildingPlace(rows, columns);
    }
    placingItem = tile;
    // Hidden rather than removed, because the player may still give the drop up.
    tile->GetNode()->SetActive(false);

    const Handle<Building> building = prefab.building->Instantiate();
    building->SetSize(rows, columns);
    building->ForceData(*record);
    building->CheckLevel();
    // The refusal handler keeps the database id and not the tile, which a confirmed drop has
    // removed by then. offerWall starts the next waiting wall at the given cell, and does nothing
    // when none is left.
    UI_Build::instanse->Begin(
        building, *tile->preferedCell,
        WarDrop{.databaseID = record->databaseID,
                .ended = [this](bool confirmed) { DropEnded(confirmed); },
                .refused = [this, id = record->databaseID] { OfferAgain(id); },
                .offerWall =
                    [this](Int2 cell) {
                        if (const auto wall = FirstWall()) {
                            wall->PlaceWall(cell.x, cell.y);
                        }
                    }});
}

void UI_WarLayout::DropEnded(bool confirmed) {
    // Emptied before the tile is removed, so placingItem does not go on naming it.
    const Handle<UI_WarLayoutBuilding> tile = std::exchange(placingItem, {});
    if (confirmed) {
        buildingItems.Remove(tile);
        emptyNote_->SetActive(buildingItems.empty());
    } else if (tile) {
        tile->GetNode()->SetActive(true);
    }
}

void UI_WarLayout::OfferAgain(std::int64_t id) {
    const auto record = std::ranges::find(Records(), id, &Data::Building::databaseID);
    const bool hasTile = std::ranges::any_of(
        buildingItems, [id](const Handle<UI_WarLayoutBuilding>& tile) { return tile->_id == id; });
    // The refusal may come late: the editor may be closed, the building gone, or the strip rebuilt
    // with a tile for it already. Each case would otherwise give a stray or double tile.
    if (isActive() && record != Records().end() && !hasTile) {
        buildingItems.Add()->Initialized(*record);
        emptyNote_->SetActive(false);
    }
}

Handle<UI_WarLayoutBuilding> UI_WarLayout::FirstWall() const {
    // Looks for the kind and not for an id, since any waiting wall will do.
    const auto wall = std::ranges::find(buildingItems, Data::BuildingID::wall,
                                        [](const auto& tile) { return tile->globalID; });
    return wall != buildingItems.end() ? *wall : Handle<UI_WarLayoutBuilding>();
}

}  // namespace Orvessa::Keepwright
