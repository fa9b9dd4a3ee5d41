/*
 * Runs a building of the town: its record, its place on the grid, its selection and the widgets
 * that float over it. Records from the server enter through SetData, which refuses those that
 * would undo what has happened here since, and ForceData stores them. A drag goes from
 * UpdateGridPosition to SaveLocation, which asks the server for the move or puts the building
 * back. `selectedInstanse` and `buildInstanse` are shared by all buildings, so at most one is
 * selected and one is being placed. AdjustUI counts time by the frame's delta and is to be called
 * once a frame.
 */
#include "base/building/building.hpp"

#include "base/building/floating_widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/progression.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/stage.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

// A radius of 0 leaves the ring at its old scale; Selected then keeps it hidden.
void ScaleRing(Handle<Node> ring, float radius) {
    if (ring && radius > 0) {
        ring->SetLocalScale({radius, radius, ring->LocalScale().z});
    }
}

BuildGrid& Grid() {
    return *UI_Main::instanse->_grid;
}

// SetBaseColor reads `buildInstanse` to decide who may set the confirm button, so it must be
// emptied whenever a placement ends.
void EndPlacement() {
    Building::buildInstanse = {};
    UI_Build::instanse->SetStatus(false);
    CameraController::instanse->isPlacingBuilding = false;
}

/// The mine holds enough, and the town has room for it.
bool IsWorthCollecting(BuildingID mine, const Data::Building& record, const Player& player) {
    switch (mine) {
        case BuildingID::goldmine:
            return record.goldStorage >= Data::minGoldCollect && player.gold < player.maxGold;
        case BuildingID::elixirmine:
            return record.elixirStorage >= Data::minElixirCollect &&
                   player.elixir < player.maxElixir;
        // Every other kind is judged by its dark elixir, so callers must first make sure that it
        // is a mine.
        default:
            return record.darkStorage >= Data::minDarkElixirCollect &&
                   player.darkElixir < player.maxDarkElixir;
    }
}

}  // namespace

int TownLayout::Current() {
    return Stage::IsShowing(Stage::View::WarLayout) ? kWar : kHome;
}

Handle<Building> Building::Instantiate() const {
    const Handle<Building> building = GetNode()->Copy()->Get<Building>();
    // Counts as a change made just now, so that SetData at home refuses records until an update
    // has been sent after it.
    building->lastChange = Clock::Steady();
    return building;
}

void Building::OnDestroyed() {
    for (const Handle<Node>& widget :
         {Handle<Node>(buildBar), Handle<Node>(collectButton), Handle<Node>(healthBar)}) {
        Orvessa::Destroy(widget);
    }
    // Its name and its options must not outlive it.
    if (selectedInstanse.Get() == this) {
        // Cleared directly and not through Deselected, which could ask the server to move a
        // building that is being destroyed.
        selectedInstanse = {};
        if (UI_SelectedBuilding::instance) {
            ShowIfPresent(UI_SelectedBuilding::instance->_elements, false);
        }
        if (UI_BuildingOptions::instanse) {
            UI_BuildingOptions::instanse->SetStatus(false);
        }
    }
}

// A change made at the very moment of the last update counts as pending too.
bool Building::HasPendingChange() const {
    return lastChange >= Player::instanse->lastUpdateSent;
}

void Building::SetData(const Data::Building& record) {
    // The player's own change holds against a record only in the home view; elsewhere the record
    // wins.
    const bool stale = HasPendingChange() && Stage::IsShowing(Stage::View::Home);
    // AdjustConstruction raises the level before the server reports it, so a record with a lower
    // level is taken as outdated. `trustsNextRecord_` lets one such record through.
    const bool lower = record.level < _data.level && !trustsNextRecord_;
    if (!stale && !lower) {
        const bool isTurned = lastTurn >= Player::instanse->lastUpdateSent;
        // Chosen before ForceData overwrites `_data`. A turn made since the last update thus
        // outlives a record that still has the old side.
        const int side = isTurned ? _data.zarnRot : record.zarnRot;
        ForceData(record);
        _data.zarnRot = side;
    }
}

void Building::ForceData(const Data::Building& record) {
    _data = record;
    // The permission holds for a single record and is used up here, also when it was not needed.
    trustsNextRecord_ = false;
    DataSet();
}

// `lastChange` goes a full second before the last update, because HasPendingChange would still
// count an equal time as pending.
void Building::DataSet() {
    // What the server has told is no change of the player's, whenever it is shown.
    lastChange = Player::instanse->lastUpdateSent.AddSeconds(-1);
    ScaleRing(look._rangeEffects, _data.radius);
    ScaleRing(look._blindRangeEffects, _data.blindRange);
}

// `kCurrent` is first resolved by the view on show. After that, only `kWar` picks the war
// coordinates.
Int2 Building::GetBuildingPosition(const Data::Building& record, int layout) {
    if (layout == TownLayout::kCurrent) {
        layout = TownLayout::Current();
    }
    return layout == TownLayout::kWar ? Int2(record.warX, record.warY) : Int2(record.x, record.y);
}

void Building::CheckLevel() {
    look.ShowLevel(_data.level);
    CheckWall();
}

void Building::CheckWall() {
    if (id != Data::BuildingID::wall) {
        return;
    }
    bool joinsAlongX = false;
    bool joinsAlongY = false;
    for (const Handle<Building>& other : UI_Main::instanse->_grid->buildings) {
        if (other && other->id == Data::BuildingID::wall) {
            // Looks only at the next cell along x and along y, so each joint is drawn by one wall
            // of the pair: the wall at (4, 7) joins the one at (5, 7), but not the other way
            // round. When a wall moves, the neighbour before it shows the change only after its
            // own CheckWall.
            joinsAlongX |= other->current_ == current_ + Int2(1, 0);
            joinsAlongY |= other->current_ == current_ + Int2(0, 1);
        }
    }
    look.ShowWall(joinsAlongX, joinsAlongY);
}

std::string Building::GetProjectile() const {
    const Level* shown = look.ShownLevel();
    return shown != nullptr ? shown->projectile : "";
}

void Building::SetSize(int rowCount, int columnCount) {
    _rows = rowCount;
    _columns = columnCount;
    look.Arrange(Grid().grid, GetFootprint());
}

// Makes this cell the start of the drag and the place to return to, so the building counts as not
// moved. CheckLevel comes after `current_` is set, since walls look for their neighbours from
// there.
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

// Moves only the picture; `current_` is for the caller to set.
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
    // The way is measured from the start of the drag and not from the last frame, so rounding to
    // cells does not add up. Starting in cell 3, a drag of 0.3 cells along x stays in 3, and one
    // of 0.6 gives 4.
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
        // Comes before the new selection is stored, because Deselected empties `selectedInstanse`.
        // It may also send off the old building's move.
        selectedInstanse->Deselected();
    }
    // A building whose move is still unanswered cannot be selected, yet tapping it has already
    // ended the other selection.
    if (waitingReplaceResponse) {
        return;
    }
    ShowIfPresent(look._rangeEffects, _data.radius > 0);
    ShowIfPresent(look._blindRangeEffects, _data.radius > 0 && _data.blindRange > 0);
    selectedInstanse = this;
    UI_SelectedBuilding::instance->WriteName();
    UI_SelectedBuilding::instance->_elements->SetActive(true);
    // In a scouted town only the name and the ranges are shown, with no options and no moving.
    if (!scout) {
        ShowIfPresent(look._selectEffects, true);
        // Remembers where to put the building back if its new place is refused.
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
        // Leaving a moved building settles its place: SaveLocation either requests the move or
        // returns it to `original_`.
        if (current_ != original_) {
            SaveLocation(true);
        }
        ShowIfPresent(look._selectEffects, false);
    }
    selectedInstanse = {};
}

void Building::SaveLocation(bool resetIfNot) {
    // A request goes out only for a free place other than the start of the drag, and only while no
    // earlier one is unanswered. `resetIfNot` matters only when none is sent.
    if (Grid().CanPlaceBuilding(this) && current_ != dragStart_ && !waitingReplaceResponse) {
        waitingReplaceResponse = true;
        lastMove = Clock::Steady();
        Requests::Replace(databaseID, current_.x, current_.y,
                          static_cast<Requests::Layout>(TownLayout::Current()));
        ShowBase(false);
        return;
    }
    // While an answer is awaited the building stays where it is, as that move may still be
    // granted.
    if (resetIfNot && !waitingReplaceResponse) {
        PlacedOnGrid(original_.x, original_.y);
    }
    // Comes after PlacedOnGrid, which tints the base again. Without a reset, the base stays
    // visible as long as the building is away from `original_`.
    if (resetIfNot || current_ == original_) {
        ShowBase(false);
    }
}

void Building::RemovedFromGrid() {
    // Ends the placement first, so that `buildInstanse` does not point at a destroyed building.
    EndPlacement();
    GetNode()->Destroy();
}

void Building::BuildForFirstTimeStarted() {
    // Reads `_data`, so the record must be in place before this call. With a build time of 0 no
    // construction is shown.
    ShowIfPresent(look._constructionEffects, _data.buildTime > 0);
    Grid().AddUnidentifiedBuilding(this);
    EndPlacement();
    ShowBase(false);
}

void Building::AdjustUI(bool checkLevel) {
    if (checkLevel) {
        CheckLevel();
    }
    if (collectButton && !scout) {
        AdjustCollectButton();
    }
    // `boost` is the moment at which the boost ends, compared with the player's synced time.
    ShowIfPresent(look._boostEffects, _data.boost > Player::instanse->data.nowTime);
    AdjustConstruction();
}

void Building::AdjustCollectButton() {
    // During the pause the button is neither shown nor moved. The call that ends the pause returns
    // as well, so the button can come back with the next one at the earliest.
    if (collectTimeout) {
        if (collectTimer > 0) {
            collectTimer -= Time::Delta();
        } else {
            collectTimeout = false;
        }
        return;
    }
    if (IsMine(id)) {
        // The end of the pause is not enough to bring the button back: `collecting` must have been
        // cleared too.
        ShowIfPresent(collectButton, !collecting && !_data.isConstructing &&
                                         IsWorthCollecting(id, _data, *Player::instanse));
    }
    collectButton->rect->SetAnchoredPosition(ScreenAnchorOf(this));
}

void Building::AdjustConstruction() {
    bool underway = _data.isConstructing && _data.buildTime > 0;
    const TimeSpan remaining = _data.constructionTime - Player::instanse->data.nowTime;
    // Finishes the construction here without waiting for the server. The new `lastChange` protects
    // the raised level from records already on their way, and the hurried sync fetches the
    // confirmed state.
    if (underway && remaining <= TimeSpan{}) {
        _data.isConstructing = false;
        ++_data.level;
        lastChange = Clock::Steady();
        Player::RushSync();
        if (Stage::IsShowing(Stage::View::Home)) {
            ZARN_Sfx::Ui("ui_notify", /*volume=*/0.9f, /*minGap=*/1);
        }
        // Hides the bar and the effects in this same call.
        underway = false;
    }
    if (underway && buildBar) {
        const double seconds = remaining.TotalSeconds();
        buildBar->texts.at(0)->SetText(Tools::SecondsToTimeFormat(seconds));
        // The share that is done: with 150 of 600 seconds left, the bar is filled to 0.75.
        // `underway` rules out a division by 0.
        buildBar->bar->fillAmount = static_cast<float>(std::abs(1 - seconds / _data.buildTime));
        buildBar->rect->SetAnchoredPosition(ScreenAnchorOf(this));
    }
    ShowIfPresent(buildBar, underway);
    ShowIfPresent(look._constructionEffects, underway);
}

void Building::Collect() {
    constexpr float kCollectPauseSeconds = 60;
    constexpr float kCollectVolume = 0.9f;
    constexpr float kCollectSoundGap = 0.25f;
    ShowIfPresent(collectButton, false);
    // Two separate locks: `collecting` holds until it is cleared elsewhere, and `collectTimeout`
    // runs out by itself after the pause.
    collecting = true;
    collectTimeout = true;
    collectTimer = kCollectPauseSeconds;
    Requests::Collect(_data.databaseID);
    // The third kind of mine is collected without a sound.
    if (SoundManager::instanse && (id == BuildingID::goldmine || id == BuildingID::elixirmine)) {
        SoundManager::instanse->PlayZarn(
            id == BuildingID::goldmine ? "ui_gold_collect" : "ui_food_collect", kCollectVolume,
            kCollectSoundGap);
    }
}

// The middle of the whole footprint, not of its first cell.
Vec3 CellCenter(const Building& building) {
    return UI_Main::instanse->_grid->GetCenterPosition(building.currentX(), building.currentY(),
                                                       building.rows(), building.columns());
}

Vec3 VisualCenter(const Building& building) {
    const Handle<ZARN_GuardSkin> skin = building.GetNode()->Get<ZARN_GuardSkin>();
    // A guard skin may draw its figure away from the footprint's middle, so the position of the
    // drawn node is preferred when there is one.
    return skin && skin->ds ? skin->ds->GetNode()->Position() : CellCenter(building);
}

}  // namespace Orvessa::Keepwright
