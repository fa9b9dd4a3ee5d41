// A building's place: putting it down, selecting it, dragging it and saving the move.
#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/options/ui_selected_building.hpp"
#include "base/placement/ui_build.hpp"
#include "base/widgets/ui_button.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
namespace {

BuildGrid& Grid() {
    return *UI_Main::instanse->_grid;
}

// Ends the placement for both outcomes; whether the building is kept or destroyed is up to the
// caller.
void EndPlacement() {
    Building::buildInstanse = {};
    UI_Build::instanse->SetStatus(false);
    CameraController::instanse->isPlacingBuilding = false;
}

}  // namespace

void Building::SetSize(int rowCount, int columnCount) {
    _rows = rowCount;
    _columns = columnCount;
    look.Arrange(Grid().grid, GetFootprint());
}

// All three cells become equal, so a SaveLocation right after this finds no move to send.
void Building::PlacedOnGrid(int x, int y, bool notMovingIntended) {
    ShowIfPresent(collectButton, false);
    current_ = {x, y};
    dragStart_ = current_;
    original_ = current_;
    SetPosition(x, y);
    if (notMovingIntended) {
        ShowBase(false);
    } else {
        SetBaseColor();
    }
    CheckLevel();
}

// Moves and sorts the picture but leaves `current_` alone. Callers set that first, or GetFootprint
// would disagree with what is shown.
void Building::SetPosition(int x, int y) {
    GetNode()->SetPosition(Grid().CellToWorld(x, y));
    look.Arrange(Grid().grid, {x, y, _rows, _columns});
}

void Building::SetBaseColor() {
    const bool fits = Grid().CanPlaceBuilding(this);
    // A building that a sync puts down during a placement has no say in the confirm button.
    if (!buildInstanse || buildInstanse.Get() == this) {
        UI_Build::instanse->clickConfirmButton->interactable = fits;
    }
    look.TintBase(fits);
}

void Building::UpdateGridPosition(Vec3 basePosition, Vec3 currentPosition) {
    // From the middle of the cell: from its corner, a tremor of one pixel would be a move.
    const Vec3 start = Grid().GetCenterPosition(dragStart_.x, dragStart_.y, 1, 1);
    current_ = Grid().WorldToCell(currentPosition - basePosition + start);
    SetPosition(current_.x, current_.y);
    if (current_ != dragStart_) {
        ShowBase(true);
    }
    SetBaseColor();
}

void Building::Selected() {
    if (selectedInstanse.Get() == this) {
        return;
    }
    if (selectedInstanse) {
        // Must come before this building is entered: it may send or undo the other's move, hides
        // the shared panel and clears `selectedInstanse`.
        selectedInstanse->Deselected();
    }
    if (waitingReplaceResponse) {
        return;
    }
    ShowIfPresent(look._rangeEffects, _data.radius > 0);
    ShowIfPresent(look._blindRangeEffects, _data.radius > 0 && _data.blindRange > 0);
    selectedInstanse = this;
    UI_SelectedBuilding::instance->WriteName();
    UI_SelectedBuilding::instance->_elements->SetActive(true);
    if (!scout) {
        ShowIfPresent(look._selectEffects, true);
        // The cell to return to if a later move does not fit.
        original_ = current_;
        UI_BuildingOptions::instanse->SetStatus(true);
    }
}

void Building::Deselected() {
    ShowIfPresent(look._rangeEffects, false);
    ShowIfPresent(look._blindRangeEffects, false);
    UI_SelectedBuilding::instance->_elements->SetActive(false);
    if (!scout) {
        UI_BuildingOptions::instanse->SetStatus(false);
        CameraController::instanse->isReplacingBuilding = false;
        if (current_ != original_) {
            SaveLocation(true);
        }
        ShowIfPresent(look._selectEffects, false);
    }
    selectedInstanse = {};
}

void Building::SaveLocation(bool resetIfNot) {
    // A move is sent only if it fits, has left the drag's first cell and no earlier one is
    // unanswered. While an answer is awaited, the building is not put back either.
    if (Grid().CanPlaceBuilding(this) && current_ != dragStart_ && !waitingReplaceResponse) {
        waitingReplaceResponse = true;
        Requests::Replace(databaseID, current_.x, current_.y,
                          static_cast<Requests::Layout>(TownLayout::Current()));
        ShowBase(false);
        return;
    }
    if (resetIfNot && !waitingReplaceResponse) {
        PlacedOnGrid(original_.x, original_.y);
    }
    // A blocked building that is not reset keeps its base on show, unless it is back on its
    // original cell.
    if (resetIfNot || current_ == original_) {
        ShowBase(false);
    }
}

void Building::RemovedFromGrid() {
    // Clears `buildInstanse` before the node it refers to is destroyed.
    EndPlacement();
    GetNode()->Destroy();
}

void Building::BuildForFirstTimeStarted() {
    ShowIfPresent(look._constructionEffects, _data.buildTime > 0);
    // The server has not confirmed it yet, so it has no database ID to be registered by.
    Grid().AddUnidentifiedBuilding(this);
    EndPlacement();
    ShowBase(false);
}

}  // namespace Orvessa::Keepwright
