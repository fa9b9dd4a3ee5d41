/*
 * Carries a building from the player's hand into the town. `Begin` takes it up, `LateUpdate` keeps
 * the confirm and cancel buttons beside it, and `Confirm` or `Cancel` ends the placement.
 * `Confirm` charges the purse and sends the request without waiting; the building then stays in a
 * queue until `BuildAnswered` keeps it or takes it back with a refund. After a wall, `CheckeWall`
 * offers the next cell, through the shop or through the war drop that supplied the wall.
 */
#include "base/ui_build.hpp"

#include <vector>

#include "base/building/floating_widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_shop.hpp"
#include "base/upgrade/progression.hpp"
#include "data/building_limits.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "stage/stage.hpp"
#include "ui/escape_key.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

/// Null for a building that is not bought.
const Data::ServerBuilding* RowOf(const Building& building) {
    // The shop sets the index when it makes the building. An index past the last row throws here.
    const auto& rows = Player::instanse->initializationData.serverBuildings;
    return building.serverIndex >= 0 ? &rows.at(building.serverIndex) : nullptr;
}

// Walls have a cap of their own. For other kinds, no limit at this hall means there is room.
bool HasRoomFor(BuildingID kind) {
    const int count = SyncedCount(kind);
    if (kind == BuildingID::wall) {
        return count < Data::ZarnWallCap(SyncedTownHallLevel());
    }
    const auto limit = Data::GetBuildingLimits(SyncedTownHallLevel(), kind);
    return !limit || count < limit->count;
}

/// Adds the building's placement costs to the player's purse, `times` over.
void Credit(const Building& building, int times) {
    // `times` is -1 to take and 1 to give back, so a cost of 250 gems moves the purse by -250 or
    // 250.
    Player& player = *Player::instanse;
    player.data.gems += times * building.placeGemCost;
    player.elixir += times * building.placeElixirCost;
    player.gold += times * building.placeGoldCost;
    player.darkElixir += times * building.placeDarkElixirCost;
    player.UpdateResourcesUI();
}

// The costs are copied onto the building first, so a refusal gives back exactly what was taken,
// even if the shop has since written another price into the shared row.
void Pay(Building& building) {
    if (const Data::ServerBuilding* row = RowOf(building)) {
        building.placeGemCost = row->requiredGems;
        building.placeElixirCost = row->requiredElixir;
        building.placeGoldCost = row->requiredGold;
        building.placeDarkElixirCost = row->requiredDarkElixir;
        Credit(building, -1);
    }
}

std::vector<Footprint> TownWalls() {
    std::vector<Footprint> walls;
    for (const Data::Building& record : Player::instanse->data.buildings) {
        if (record.id == BuildingID::wall) {
            const Int2 cell = Building::GetBuildingPosition(record, TownLayout::kCurrent);
            walls.push_back({cell.x, cell.y, record.rows, record.columns});
        }
    }
    return walls;
}

}  // namespace

// Goes on in the direction that led to the last wall. After (3, 5) and (4, 5) it tries (5, 5),
// then the sides (4, 6) and (4, 4). `chain` must hold at least one cell.
Int2 NextWallCell(std::span<const Int2> chain, std::span<const Footprint> townWalls,
                  const std::function<bool(const Footprint&)>& fits) {
    const Int2 last = chain.back();
    std::vector<Footprint> earlier;
    if (chain.size() >= 2) {
        const Int2 previous = chain[chain.size() - 2];
        earlier.push_back({.x = previous.x, .y = previous.y});
    }
    // The town's walls come after the previous one of the chain, so the player's own direction
    // wins. They matter most for the first wall, which has no previous one.
    earlier.insert(earlier.end(), townWalls.begin(), townWalls.end());

    for (const Footprint& wall : earlier) {
        const Int2 onward = last - Int2(wall.x, wall.y);
        // Only a direct neighbour shows a direction: the last cell itself gives 0 and a diagonal
        // one gives 2.
        if (std::abs(onward.x) + std::abs(onward.y) != 1) {
            continue;
        }
        // Swapping the axes turns the step by a right angle: (-1, 0) becomes (0, 1).
        const Int2 aside(std::abs(onward.y), std::abs(onward.x));
        for (const Int2 cell : {last + onward, last + aside, last - aside}) {
            if (fits({cell.x, cell.y, wall.rows, wall.columns})) {
                return cell;
            }
        }
    }
    // This cell is not tested with `fits`, so the result cannot be taken for a free one.
    return last + Int2(1, 0);
}

Handle<UI_Build> UI_Build::Build(Handle<Node> parent) {
    const auto bar = AddWidget<UI_Build>(parent, "Build");
    bar->_elements = AddRect(bar, "Shown");
    // Hides the buttons but not the bar, whose own node carries the component.
    bar->_elements->SetActive(false);
    const auto addButton = [&](const char* name, const char* picture, void (UI_Build::*action)()) {
        const Handle<Button> button = Template::AddPictureButton(
            bar->_elements, name, {.anchorMax = Anchor::kBottomLeft}, Template::Art(picture));
        button->clicked.Connect(bar.Get(), action);
        return button;
    };
    bar->clickConfirmButton = addButton("ButtonConfirm", "Icons/confirm", &UI_Build::Confirm);
    bar->clickConfirmButton->repeats = true;  // it lays one wall after another
    bar->clickConfirmButton->refused.Connect(
        [] { Toast("Không đặt được ở đây. Hãy kéo tới chỗ đất trống."); });
    bar->buttonConfirm = bar->clickConfirmButton->GetRect();
    bar->buttonCancel =
        addButton("ButtonCancel", "ZARN_UI2/ui2_hud_close", &UI_Build::Cancel)->GetRect();
    return bar;
}

void UI_Build::OnCreated() {
    instanse = this;
    // Requests from before this sign-in are closed as refused. Each call takes one from the queue,
    // so the loop ends, and buildings that already have a database ID are kept.
    SessionEvents::signedIn.Connect(this, [this] {
        while (!awaitingAnswer_.empty()) {
            BuildAnswered(false);  // what was accepted comes with the sync
        }
    });
}

void UI_Build::LateUpdate() {
    constexpr float kLargerForFingers = 1.45f;
    constexpr float kGap = 10;
    // Counted from the last wall. After a press at 10.0 the buttons stay put until the time, less
    // the last frame, reaches 10.5.
    constexpr float kUntilNextPress = 0.5f;  // seconds
    // The bar's canvas lies over the home screen, and so would lie over a panel of that.
    GetNode()->GetInParents<Canvas>()->SetEnabled(!Stage::AnyOpen(&Stage::PanelRow::hidesNotices));
    // Worked out before the early returns, so `size` is also current while nothing is being
    // placed.
    size = SizeOnScreen(Platform().IsMobile() ? height * kLargerForFingers : height, 1);
    if (!Building::buildInstanse || !CameraController::instanse->isPlacingBuilding) {
        return;
    }
    if (EscapeKey::IsFree()) {
        Cancel();
        return;
    }
    // Whoever lays one wall after another goes on pressing at the same place. What he pressed
    // during the last frame is heard of only in the next.
    if (Time::Unscaled() - Time::UnscaledDelta() - confirmedAt_ < kUntilNextPress) {
        return;
    }
    // The buttons grow and shrink with the town, but within bounds: a magnification of 2 counts as
    // 1.25.
    const Vec2 shown = size * Clamp(TownMagnification(), 0.8f, 1.25f);
    const Vec2 anchor = ScreenAnchorOf(Building::buildInstanse);
    const Vec2 aside(shown.x + kGap, 0);
    buttonConfirm->SetSize(shown);
    buttonCancel->SetSize(shown);
    buttonConfirm->SetAnchoredPosition(anchor + aside);
    buttonCancel->SetAnchoredPosition(anchor - aside);
}

void UI_Build::Begin(Handle<Building> building, Int2 cell, std::optional<WarDrop> drop) {
    // Replaces the former drop even when there is none now, so a bought building cannot inherit
    // the callbacks of a war drop.
    drop_ = std::move(drop);
    Building::buildInstanse = building;
    building->PlacedOnGrid(cell.x, cell.y);
    building->ShowBase(true);
    CameraController::instanse->isPlacingBuilding = true;
    SetStatus(true);
}

// Empty means that nothing stands in the way. The limit is tested before the price, so it is what
// the player reads when both fail. The texts are literals and outlive the call.
std::string_view UI_Build::CheckLimit() const {
    if (!HasRoomFor(Building::buildInstanse->id)) {
        return "Đã đạt giới hạn số công trình này ở cấp Nhà Chính hiện tại.";
    }
    const Data::ServerBuilding* row = RowOf(*Building::buildInstanse);
    return row == nullptr || CanAfford(Price::ToMake(*row)) ? "" : "Không đủ tài nguyên để xây.";
}

void UI_Build::Confirm() {
    const Handle<Building> building = Building::buildInstanse;
    if (!building) {
        return;
    }
    // What comes from a war drop is not bought, so it skips both the limit and the payment.
    if (!drop_) {
        if (const std::string_view refusal = CheckLimit(); !refusal.empty()) {
            Toast(refusal);
            Cancel();
            return;
        }
        // Paid before the next wall is offered, since `PlaceBuilding` tests the purse that this
        // leaves.
        Pay(*building);
    }
    // The next wall brings its own.
    const std::optional<WarDrop> drop = std::exchange(drop_, std::nullopt);
    // The kind and the cell are noted now, because `CheckeWall` goes on from them after the
    // building has been handed over.
    isBuildingWall = building->id == BuildingID::wall;
    Player::lastBuildWasWall = isBuildingWall;
    wallX = building->currentX();
    wallY = building->currentY();
    building->lastChange = Clock::Steady();
    Requests::Build(building->id, wallX, wallY,
                    static_cast<Requests::Layout>(TownLayout::Current()),
                    drop ? drop->databaseID : 0);
    // Answers are matched by order alone: the front belongs to the oldest request. One entry per
    // request keeps the two in step.
    awaitingAnswer_.push_back({building, drop ? drop->refused : nullptr});
    BuildConf(drop);
    if (isBuildingWall) {
        // Set before `CheckeWall` brings the next wall, so that `LateUpdate` does not move the
        // buttons to it at once.
        confirmedAt_ = Time::Unscaled();
        CheckeWall(drop);
    } else {
        // Any other building ends the chain, and the next wall starts a new direction.
        wallsBuilt.clear();
        if (SoundManager::instanse) {
            SoundManager::instanse->PlaySound(SoundManager::instanse->buildStart);
        }
    }
}

void UI_Build::BuildConf(const std::optional<WarDrop>& drop) {
    Building::buildInstanse->BuildForFirstTimeStarted();
    if (drop) {
        drop->ended(true);
    }
}

void UI_Build::Cancel() {
    if (!Building::buildInstanse) {
        return;
    }
    Building::buildInstanse->RemovedFromGrid();
    // `drop_` is emptied before the callback runs, so a new drop begun in there is not wiped out
    // afterwards.
    if (const std::optional<WarDrop> drop = std::exchange(drop_, std::nullopt)) {
        drop->ended(false);
    }
}

void UI_Build::BuildAnswered(bool accepted) {
    if (awaitingAnswer_.empty()) {
        return;
    }
    const auto [building, refused] = awaitingAnswer_.front();
    // Taken off before the answer is looked at, since an accepted request is finished too.
    awaitingAnswer_.pop_front();
    // Nothing is undone for a building that is gone or already has a database ID, even if the
    // answer was no.
    if (accepted || !building || building->databaseID > 0) {
        return;
    }
    // Empty for a bought building; a war drop hears of the refusal here.
    if (refused) {
        refused();
    }
    // The grid and the refund both still need the building, so it is destroyed after them.
    UI_Main::instanse->_grid->RemoveUnidentifiedBuilding(building);
    Credit(*building, 1);
    building->GetNode()->Destroy();
    Player::RushSync();
}

// Ends the row quietly once the town is full of walls. A drop is not held to that limit here.
void UI_Build::CheckeWall(const std::optional<WarDrop>& drop) {
    if (!drop && !HasRoomFor(BuildingID::wall)) {
        return;
    }
    // Added first, because `NextWallCell` goes on from the last cell of the chain.
    wallsBuilt.emplace_back(wallX, wallY);
    const Int2 next = NextWallCell(wallsBuilt, TownWalls(), [](const Footprint& place) {
        return UI_Main::instanse->_grid->CanPlaceBuilding(place.x, place.y, place.rows,
                                                          place.columns);
    });
    if (drop) {
        drop->offerWall(next);
    } else {
        // If the purse no longer covers a wall, this returns false and the row ends without a
        // message.
        UI_Shop::instanse->PlaceBuilding(BuildingID::wall, next.x, next.y);
    }
}

}  // namespace Orvessa::Keepwright
