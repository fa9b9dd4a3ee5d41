/*
 * Runs the building shop, from its list of cards to the start of a placement. `Start` copies one
 * card for each kind, and every opening goes through `SetStatus`, which refreshes purses and cards
 * before they are seen. A pressed card calls `PlaceBuilding`, which closes the shop, makes the
 * building and hands it to `UI_Build`. That one comes back to `PlaceBuilding` with a fixed cell to
 * go on with a row of walls.
 */
#include "base/shop/ui_shop.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "base/home/town_queries.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/placement/ui_build.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/widgets/price_label.hpp"
#include "data/building_limits.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/copy_map.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/stage.hpp"
#include "ui/assets_bank.hpp"
#include "ui/language_adapters.hpp"
#include "ui/layout/free_view.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gems for the next builder's hut, by how many the town has.
constexpr std::array kHutPrices{0, 250, 500, 1000, 2000};
constexpr Color kOutOfReach{0.5f, 0.46f, 0.44f, 1.0f};

/// The town hall that is the next to allow more than `count`; empty when none does.
std::string HallForMore(Data::BuildingID id, int count) {
    // The number of availability entries is the bound, and the level itself is not included.
    const int levels = Count(Data::buildingAvailability());
    for (int level = SyncedTownHallLevel() + 1; level < levels; ++level) {
        const auto limit = Data::GetBuildingLimits(level, id);
        if (limit && limit->count > count) {
            return fmt::format("Nhà Chính {}", level);
        }
    }
    return "";
}

/// The shop chooses a cell wherever there is room. Off the screen, or below its buttons, the new
/// building and its confirm bar would have to be searched for.
void BringIntoView(Vec3 point) {
    constexpr Vec2 kConfirmBar{0.3f, 0.1f};  ///< in heights of the screen
    // On a screen 1080 high the bar counts as 324 by 108 pixels, so half of it is 162 by 54 round
    // the point.
    const Vec2 half = kConfirmBar * Screen::Size().y / 2.0f;
    CameraController& camera = *CameraController::instanse;
    const Vec2 middle = camera.WorldToScreen(point);
    // A building that already lies in the free view leaves the camera where the player put it.
    if (!IsInFreeView(Rect::Between(middle - half, middle + half))) {
        camera.FocusCamera(point, camera.ZarnZoom());
    }
}

}  // namespace

void UI_Building::Start() {
    _button->clicked.Connect(this, &UI_Building::Clicked);
    _buttonInfo->clicked.Connect(this, &UI_Building::Info);
}

void UI_Building::Relink(const CopyMap& copies) {
    copies.Relink(_button);
    copies.Relink(_buttonInfo);
    copies.Relink(_icon);
    copies.Relink(_resourceIcon);
    // The loop goes over pointers to the members, so that the handles themselves are changed and
    // not copies of them.
    for (Handle<Label>* label :
         {&_titleText, &_resourceText, &_timeText, &_countText, &_unlockText}) {
        copies.Relink(*label);
    }
}

void UI_Building::Clicked() {
    SoundManager::Click();
    UI_Shop::instanse->PlaceBuilding(id);
}

void UI_Building::Info() {
    SoundManager::Click();
    BaseHooks::openBuildingInfo(id, 1);
}

void UI_Building::Initialize(bool haveWorker) {
    ShowKind();
    // A kind without a first-level row still gets a card, with zeros in it and its button off.
    if (Data::ServerBuilding* row = FirstLevelRow(id)) {
        const int count = SyncedCount(id);
        const bool allowed = ShowCount(count);
        const bool affordable = ShowCost(*row, count);
        _timeText->SetText(Tools::SecondsToTimeFormat(row->buildTime));
        _button->interactable = haveWorker && allowed && affordable;
    } else {
        _timeText->SetText("0");
        _countText->SetText("0/0");
        ShowPrice(*_resourceText, 0, true);
        _resourceIcon->sprite = Template::Art("Icons/gems");
        _button->interactable = false;
    }
    // Follows the button's final state, so it has to come after both branches.
    _icon->color = _button->interactable ? kWhite : kOutOfReach;
}

void UI_Building::ShowKind() {
    _titleText->SetText(Language::GetBuildingName(id));
    StartAtRightSide(*_titleText);
    if (Ref<Sprite> icon = AssetsBank::GetBuildingIcon(id)) {
        _icon->sprite = std::move(icon);
    }
}

bool UI_Building::ShowCount(int count) {
    const auto limit = Data::GetBuildingLimits(SyncedTownHallLevel(), id);
    _countText->SetText(limit ? fmt::format("{}/{}", count, limit->count) : "0/0");
    const bool allowed = limit && count < limit->count;
    _unlockText->SetText(allowed ? "" : HallForMore(id, count));
    return allowed;
}

bool UI_Building::ShowCost(Data::ServerBuilding& row, int count) {
    const bool soldOut = !InRange(count, kHutPrices);
    // The row is asked for its currency first: a hut that is not priced in gems keeps the price of
    // its row.
    if (id == Data::BuildingID::buildershut && ShownCost::Of(Price::ToMake(row)).inGems) {
        // Into the shared row, so that the confirm bar charges what is shown here.
        row.requiredGems = soldOut ? 0 : kHutPrices[count];
    }
    const ShownCost cost = ShownCost::Of(Price::ToMake(row));
    _resourceIcon->sprite = Template::Art(cost.icon);
    const bool affordable = ShowPrice(*_resourceText, cost.amount, CanAfford(Price::ToMake(row)));
    if (cost.inGems && soldOut) {
        _resourceText->SetText("Xây đủ rồi");
    }
    return affordable;
}

using Data::BuildingID;

// Makes the cards but leaves them unfilled; `Refresh` does that whenever the shop opens.
void UI_Shop::Start() {
    std::vector<BuildingID> kinds;
    for (const BuildingID kind : _buildingsAvailable) {
        // Keeps the first of equal kinds and the order of the list, so no kind gets two cards from
        // it.
        if (std::ranges::count(kinds, kind) == 0) {
            kinds.push_back(kind);
        }
    }
    for (const BuildingID kind : ZARN_Buildings::ExtendShop(kinds)) {
        const Handle<UI_Building> entry =
            _buildingPrefab->GetNode()->Copy(_buildingsGrid)->Get<UI_Building>();
        // The copy carries the template's `id`, so it is set before `Refresh` can reach the entry.
        entry->id = kind;
        ui_buildings.push_back(entry);
    }
    _closeButton->clicked.Connect(this, &UI_Shop::CloseShop);
}

void UI_Shop::OnDestroyed() {
    // Without this the stage would go on counting a destroyed shop as an open panel.
    Stage::SetOpen(Stage::Panel::Shop, false);
}

bool UI_Shop::IsBuildingInShop(BuildingID id) const {
    // Asks the configured kinds, not the cards; what `ExtendShop` adds in `Start` is not in this
    // list.
    return std::ranges::count(_buildingsAvailable, id) > 0;
}

void UI_Shop::SetStatus(bool status) {
    // Refreshed while still hidden, so that old amounts and prices do not flash up.
    if (status) {
        Refresh();
    }
    _active = status;
    _elements->SetActive(status);
    Stage::SetOpen(Stage::Panel::Shop, status);
}

void UI_Shop::Refresh() {
    const Player& player = *Player::instanse;
    _goldText->SetText(std::to_string(player.gold));
    _elixirText->SetText(std::to_string(player.elixir));
    // Reads 0 as long as the slice client has no state.
    _darkText->SetText(
        std::to_string(ZARN_SliceClient::state ? ZARN_SliceClient::state->silver : 0));
    _gemsText->SetText(std::to_string(player.data.gems));
    // Scrolls back to the first card and leaves the vertical position as it is.
    _buildingsGrid->SetAnchoredPosition({0, _buildingsGrid->AnchoredPosition().y});

    // Each hut houses one builder: with two huts and one busy the cards can be bought, with both
    // busy all of them are off.
    const bool haveWorker = BusyBuilders() < SyncedCount(BuildingID::buildershut);
    for (const Handle<UI_Building>& entry : ui_buildings) {
        entry->Initialize(haveWorker);
    }
}

void UI_Shop::CloseShop() {
    SoundManager::Click();
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

// Leads from a kind to a building in the player's hand. Nothing is paid here; `UI_Build::Confirm`
// takes the price.
bool UI_Shop::PlaceBuilding(BuildingID id, int x, int y) {
    UI_Main& home = *UI_Main::instanse;
    const auto [prefab, row] = home.GetBuildingPrefab(id);
    // Tested before any screen is switched, so a refusal leaves the shop and the home screen as
    // they were.
    if (!prefab || !CanAfford(Price::ToMake(*row))) {
        return false;
    }
    // One negative coordinate is enough, so (5, -1) also asks for the best free cell.
    const bool anywhere = x < 0 || y < 0;
    const Int2 cell =
        anywhere ? home._grid->GetBestBuildingPlace(row->rows, row->columns) : Int2(x, y);
    SetStatus(false);
    home.SetStatus(true);

    Data::Building record;
    record.id = id;
    record.level = 1;
    record.x = cell.x;
    record.y = cell.y;
    record.columns = row->columns;
    record.rows = row->rows;
    record.buildTime = row->buildTime;

    const Handle<Building> building = prefab->Instantiate();
    // The distance from the first row is the row's index, which `UI_Build` later uses to find the
    // price. `row` therefore has to point into this very vector.
    building->serverIndex =
        static_cast<int>(row - Player::instanse->initializationData.serverBuildings.data());
    // Size and record have to be in place before `Begin`, which puts the building on the grid.
    building->SetSize(record.rows, record.columns);
    building->ForceData(record);
    UI_Build::instanse->Begin(building, cell);
    // A cell named by the caller leaves the view still, so that it does not jump from wall to
    // wall.
    if (anywhere) {
        BringIntoView(home._grid->GetEndPosition(cell.x, cell.y, record.rows, record.columns));
    }
    return true;
}

}  // namespace Orvessa::Keepwright
