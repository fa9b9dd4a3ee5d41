/*
 * Sells buildings from a scrolling list of cards, one for each kind. Opening the shop, or a change
 * of resources while it is open, refreshes the purses and every card; a card works out from the
 * synced counts, limits, builders and goods whether it can be pressed, and keeps the reason when
 * it cannot. A press goes from the card to PlaceBuilding, which closes the shop, makes a building
 * of level 1 and hands it to the confirm bar. The cards are copies of one hidden template.
 */
#include "base/ui_shop.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "base/home/price.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/ui_build.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/progression.hpp"
#include "data/building_limits.hpp"
#include "data/economy.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/copy_map.hpp"
#include "engine/ui/layout_groups.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/language_adapters.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

using Data::BuildingID;

/// The level of the town hall that is the next to allow more than `count`; 0 when none does.
int HallForMore(Data::BuildingID id, int count) {
    const int levels = Count(Data::buildingAvailability());
    for (int level = SyncedTownHallLevel() + 1; level < levels; ++level) {
        // What the server has said of walls holds for the present hall alone.
        const auto limit = Data::LimitsByTable(level, id);
        if (limit && limit->count > count) {
            return level;
        }
    }
    return 0;
}

using enum Data::BuildingID;

/// The kinds that some town-hall level allows, but for the bomb, which does nothing in a battle.
constexpr Data::BuildingID kOnSale[] = {
    goldmine,   elixirmine, goldstorage, elixirstorage, buildershut, armycamp, barracks,
    laboratory, clancastle, wall,        cannon,        archertower, mortor};

constexpr Vec2 kCardSize{326, 392};
/// The footer reaches the sides of the longest screen.
constexpr float kFooterOvershoot = 1000;

// With 2 huts and 2 builders at work there is none free. With no huts there is none either, which
// is why Initialize exempts the hut itself.
bool HasFreeBuilder() {
    return BusyBuilders() < SyncedCount(BuildingID::buildershut);
}

Handle<Label> AddPurse(Handle<Node> footer, const char* name, int index, const char* icon) {
    // The footer begins 1000 units left of the page, so places measured on the page are moved by
    // as much: 200 on the page is 1200 in the footer.
    const Handle<Node> purse = AddRect(
        footer, name, Edges{200, 24, 1720, 88}.Moved(kFooterOvershoot, 0).Column(index, 4, 40));
    AddWidget<Image>(purse, "Image", {}, Art("Template/UI_ETCBAR"), ImageType::Sliced);
    AddIcon(purse, "Icon", Edges::Sized(12, 4, 56, 56), Art(icon));
    return AddLabel(purse, "Text", {.offsetMin = {80, 4}, .offsetMax = {-24, -4}}, "",
                    {.size = 32, .align = TextAlign::Right, .color = Palette::INK});
}

}  // namespace

void UI_Building::Start() {
    // The reason is read at the press, so it is the one from the latest Initialize.
    _button->refused.Connect(this, [this] { MessageBox::Refuse(whyClosed_); });
    _button->clicked.Connect(this, &UI_Building::Clicked);
    _buttonInfo->clicked.Connect(this, &UI_Building::Info);
}

// A copied card starts with the handles of the template, and this points them at its own widgets.
// A handle added to the class has to be added here too, or the copies would go on writing to the
// template.
void UI_Building::Relink(const CopyMap& copies) {
    copies.Relink(_button);
    copies.Relink(_buttonInfo);
    copies.Relink(_icon);
    copies.Relink(_resourceIcon);
    for (Handle<Label>* label : {&_titleText, &_resourceText, &_timeText, &_countText}) {
        copies.Relink(*label);
    }
}

void UI_Building::Clicked() {
    SoundManager::Click();
    UI_Shop::instanse->PlaceBuilding(id);
}

void UI_Building::Info() {
    SoundManager::Click();
    // Level 1, since that is what the shop sells.
    BaseHooks::openBuildingInfo(id, 1);
}

// Brings the card up to date with the synced state. Safe to repeat: the reason is cleared first
// and every text is written anew. A kind without a first-level row shows zeros and stays closed.
void UI_Building::Initialize(bool haveWorker) {
    constexpr Color kOutOfReach{0.5f, 0.46f, 0.44f, 1.0f};
    ShowKind();
    whyClosed_.clear();
    if (Data::ServerBuilding* row = FirstLevelRow(id)) {
        const int count = SyncedCount(id);
        const bool allowed = ShowCount(count);
        // Count and cost are both worked out before they are combined. Called inside the condition
        // below, ShowCost would be skipped once the limit is reached, and the card would keep an
        // old price.
        const bool affordable = ShowCost(*row, count);
        _timeText->SetText(Tools::SecondsToTimeFormat(row->buildTime));
        // A hut stands at once, and needs no builder.
        const bool canBegin = haveWorker || id == BuildingID::buildershut;
        _button->interactable = canBegin && allowed && affordable;
        if (!_button->interactable) {
            whyClosed_ = Language::GetBuildingName(id) + ": " + WhyClosed(*row, count, canBegin);
        }
    } else {
        _timeText->SetText("0");
        _countText->SetText("0/0");
        ShowPrice(*_resourceText, 0, true);
        _resourceIcon->sprite = Template::Art("Icons/gems");
        _button->interactable = false;
    }
    _icon->color = _button->interactable ? kWhite : kOutOfReach;
}

void UI_Building::ShowKind() {
    _titleText->SetText(Language::GetBuildingName(id));
    StartAtRightSide(*_titleText);
    // Without an icon in the bank the card keeps the picture it has.
    if (Ref<Sprite> icon = AssetsBank::GetBuildingIcon(id)) {
        _icon->sprite = std::move(icon);
    }
}

// Names one reason, the most lasting first: the limit of the hall, then the builders, then the
// goods. Someone who has reached the limit is therefore not told to gather resources that would
// not help.
std::string UI_Building::WhyClosed(const Data::ServerBuilding& row, int count,
                                   bool canBegin) const {
    const auto limit = Data::GetBuildingLimits(SyncedTownHallLevel(), id);
    if (!limit || count >= limit->count) {
        // A level above 0 is the hall to build up to; 0 means that no later hall allows more.
        const int hall = HallForMore(id, count);
        return hall > 0 ? fmt::format("Cần Nhà Chính cấp {}.", hall) : "Xây đủ rồi.";
    }
    if (!canBegin) {
        return "Thợ đang bận.";
    }
    const std::string missing = MissingGoods(Price::ToMake(row));
    // Nothing missing among the goods leaves only the gems as the reason.
    return missing.empty() ? "Không đủ Kim Nguyên Bảo."
                           : fmt::format("Không đủ tài nguyên: còn thiếu {}.", missing);
}

// Writes the count against the limit and tells whether one more is allowed: 2/3 is open, 3/3 is
// closed. A kind without a limit at this hall counts as not allowed.
bool UI_Building::ShowCount(int count) {
    const auto limit = Data::GetBuildingLimits(SyncedTownHallLevel(), id);
    _countText->SetText(limit ? fmt::format("{}/{}", count, limit->count) : "0/0");
    return limit && count < limit->count;
}

bool UI_Building::ShowCost(Data::ServerBuilding& row, int count) {
    // The table holds one price for each number of huts already owned, so the count is the index:
    // with 2 huts the next one costs kHutGems[2]. A count past its end has no price.
    const bool soldOut = !InRange(count, Data::kHutGems);
    if (id == Data::BuildingID::buildershut && ShownCost::Of(Price::ToMake(row)).inGems) {
        // Into the shared row, so that the confirm bar charges what is shown here.
        row.requiredGems = soldOut ? 0 : Data::kHutGems[count];
    }
    // Worked out only now, because the row's gems may just have been changed.
    const ShownCost cost = ShownCost::Of(Price::ToMake(row));
    _resourceIcon->sprite = Template::Art(cost.icon);
    const bool affordable = ShowPrice(*_resourceText, cost.amount, CanAfford(Price::ToMake(row)));
    const bool hasPrice = !cost.inGems || !soldOut;
    _resourceIcon->GetNode()->SetActive(hasPrice);
    if (!hasPrice) {
        _resourceText->SetText("Xây đủ rồi");
    }
    return affordable;
}

void UI_Shop::OnCreated() {
    instanse = this;
    // What was collected just before arrives with a sync, and a builder may have finished.
    SessionEvents::resourcesChanged.Connect(this, [this] {
        // A closed shop needs no refresh, as SetStatus does one before it is shown.
        if (_active) {
            Refresh();
        }
    });
}

// Makes one card for each kind. A kind listed twice gets a single card at its first place, and
// ExtendShop has the last word on the list. The cards are filled by Initialize later, so the id is
// all that is set here.
void UI_Shop::Start() {
    std::vector<BuildingID> kinds;
    for (const BuildingID kind : _buildingsAvailable) {
        if (std::ranges::count(kinds, kind) == 0) {
            kinds.push_back(kind);
        }
    }
    for (const BuildingID kind : ZARN_Buildings::ExtendShop(kinds)) {
        const Handle<UI_Building> entry =
            _buildingPrefab->GetNode()->Copy(_buildingsGrid)->Get<UI_Building>();
        entry->id = kind;
        ui_buildings.push_back(entry);
    }
    _closeButton->clicked.Connect(this, &UI_Shop::CloseShop);
}

bool UI_Shop::IsBuildingInShop(BuildingID id) const {
    return std::ranges::count(_buildingsAvailable, id) > 0;
}

void UI_Shop::SetStatus(bool status) {
    if (status) {
        Refresh();
        // Each opening starts at the beginning of the list; only the x of the scrolling content is
        // reset.
        _buildingsGrid->SetAnchoredPosition({0, _buildingsGrid->AnchoredPosition().y});
    }
    _active = status;
    _elements->SetActive(status);
}

void UI_Shop::Refresh() {
    const Player& player = *Player::instanse;
    _goldText->SetText(WrittenNumber(player.gold));
    _elixirText->SetText(WrittenNumber(player.elixir));
    // Shows 0 as long as the client has no state yet.
    _darkText->SetText(
        WrittenNumber(ZARN_SliceClient::state ? ZARN_SliceClient::state->silver : 0));
    _gemsText->SetText(WrittenNumber(player.data.gems));
    // Asked once for the whole round, so all the cards judge by the same answer.
    const bool hasBuilder = HasFreeBuilder();
    for (const Handle<UI_Building>& entry : ui_buildings) {
        entry->Initialize(hasBuilder);
    }
}

void UI_Shop::Update() {
    if (!_active) {
        return;
    }
    // A longer screen shows more cards.
    constexpr float kSlack = 0.5f;
    LayoutRect& list = *_buildingsGrid->ParentRect();
    const LayoutRect& page = *list.ParentRect();
    // The distance from the page's left side to the right edge of the screen, in the page's own
    // units. If the page begins at -960 and the screen ends at 1200, this is 2160.
    const float edge = page.ToLocal(Screen::Size()).x - page.LocalRect().x;
    // Differences from rounding are passed over, so the list is not laid out again every frame.
    if (std::abs(list.OffsetMax().x - edge) > kSlack) {
        list.SetOffsetMax({edge, list.OffsetMax().y});
    }
}

// Closing by hand brings the main screen back, as PlaceBuilding does when a purchase goes on.
void UI_Shop::CloseShop() {
    SoundManager::Click();
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

// A negative x or y lets the grid choose the cell and moves the camera there; otherwise the given
// cell is used and the camera stays. Returns false, with the shop left as it was, when the kind
// has no prefab or cannot be paid for.
bool UI_Shop::PlaceBuilding(BuildingID id, int x, int y) {
    UI_Main& home = *UI_Main::instanse;
    const auto [prefab, row] = home.GetBuildingPrefab(id);
    if (!prefab || !CanAfford(Price::ToMake(*row))) {
        return false;
    }
    const bool anywhere = x < 0 || y < 0;
    const Int2 cell =
        anywhere ? home._grid->GetBestBuildingPlace(row->rows, row->columns) : Int2(x, y);
    // Only after the checks above, so that a purchase that fails does not close the shop.
    SetStatus(false);
    home.SetStatus(true);

    // The first level's size and build time come from the server's row; fields not set here keep
    // their defaults.
    Data::Building record;
    record.id = id;
    record.level = 1;
    record.x = cell.x;
    record.y = cell.y;
    record.columns = row->columns;
    record.rows = row->rows;
    record.buildTime = row->buildTime;

    const Handle<Building> building = prefab->Instantiate();
    // The position of the row within the server's list, found by subtracting pointers. This holds
    // only while the row points into that very list and not at a copy.
    building->serverIndex =
        static_cast<int>(row - Player::instanse->initializationData.serverBuildings.data());
    building->SetSize(record.rows, record.columns);
    building->ForceData(record);
    // Nothing is paid yet: that happens when the player confirms. Size and record are set before
    // this, so the bar receives a finished building.
    UI_Build::instanse->Begin(building, cell);
    if (anywhere) {
        // The cell may lie off the screen or below its buttons, where the new building and its
        // confirm bar would have to be searched for. Which buttons those are is not known yet: some
        // come back only after the shop has closed.
        CameraController& camera = *CameraController::instanse;
        // The camera's own zoom is handed back to it, so only its position is meant to change.
        camera.FocusCamera(home._grid->GetEndPosition(cell.x, cell.y, record.rows, record.columns),
                           camera.ZarnZoom());
    }
    return true;
}

Handle<UI_Building> UI_Building::Build(Handle<Node> parent) {
    const auto entry = AddWidget<UI_Building>(parent, "UI_Building", Centered(kCardSize));
    const Handle<Node> card = AddPlate(entry, "Button", {}, Plate::Card);
    card->Get<Image>()->color = Color::Hex(0xfff0d8);
    // The whole card is the button, and Initialize opens or closes it.
    entry->_button = card->Add<Button>();
    entry->_button->tints.disabled = Color::Hex(0x6e6660);

    const Handle<Image> board = AddPlate(card, "Board", Edges{18, 18, 308, 70}, Plate::Well);
    entry->_titleText =
        AddLabel(board, "Title", Placement::Inset(12, 4), "", {.size = 28, .color = Palette::INK});
    entry->_icon = AddIcon(card, "Picture", Edges{48, 72, 278, 284}, {});
    AddIcon(card, "Clock", Edges::Sized(22, 270, 34, 34), Art("Icons/time"));
    const LabelOptions note{
        .size = 25, .align = TextAlign::Left, .color = Palette::INK, .outlined = true};
    entry->_timeText = AddLabel(card, "Time", Edges{60, 268, 200, 306}, "", note);
    entry->_countText = AddLabel(card, "Count", Edges{200, 268, 298, 306}, "", note);
    entry->_countText->SetAlign(TextAlign::Right);

    const Handle<Node> price = AddRect(card, "Resource", Edges{20, 310, 306, 374});
    AddWidget<Image>(price, "Image", {}, Art("Template/BTN_GREEN_RECT_OUT"), ImageType::Sliced);
    // A dark well, on which a price in red can be read.
    const Handle<Image> well = AddPlate(price, "Well", Edges{68, 9, 276, 55}, Plate::Well);
    entry->_resourceIcon = AddIcon(price, "Currency", Edges::Sized(14, 8, 48, 48), {});
    entry->_resourceText = AddLabel(well, "Text", Placement::Inset(8, 2), "", {.color = kWhite});
    // Beside the card and not inside it, and added last: it lies over the picture and remains a
    // button of its own, so the info can be read while the card is closed.
    entry->_buttonInfo = AddPictureButton(entry, "ButtonInfo", Edges::Sized(254, 76, 52, 52),
                                          Art("ZARN_UI2/ui2_hud_info"));
    return entry;
}

Handle<UI_Shop> UI_Shop::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddPage(canvas, "Shop");
    // Can be added before its widgets exist, because OnCreated touches none of them and its
    // handler does nothing until the shop is active.
    const auto shop = screen.root->Add<UI_Shop>();
    shop->_elements = screen.elements;
    shop->_buildingsAvailable.assign(std::begin(kOnSale), std::end(kOnSale));

    AddBackdrop(screen.elements);
    AddTitle(screen.elements, Edges{620, 22, 1300, 114}, "Cửa hàng");
    shop->_closeButton =
        AddClose(screen.elements, Edges::Sized(1792, 22, 92, 92), Stage::Panel::Shop);
    constexpr float kMargin = 36;
    shop->_buildingsGrid =
        AddList(screen.elements, "List", Edges{kMargin, 136, 1920, 948},
                {.axis = kHorizontal, .spacing = 16, .cell = kCardSize, .lines = 2})
            ->content;
    // The same gap after the last card as before the first.
    shop->_buildingsGrid->GetNode()->Get<GridLayout>()->Edit().padding.right = kMargin;

    const Handle<Node> footer =
        AddWidget<Image>(screen.elements, "Footer",
                         Edges{0, 968, 1920, 1080}.Inset(-kFooterOvershoot, 0), Palette::CARD);
    ZARN_NoTheme::Mark(footer);
    shop->_goldText = AddPurse(footer, "Gold", 0, "Icons/gold");
    shop->_elixirText = AddPurse(footer, "Elixir", 1, "Icons/elixir");
    shop->_darkText = AddPurse(footer, "Dark", 2, "Template/Minerals");
    shop->_gemsText = AddPurse(footer, "Gem", 3, "Template/Crystal");

    // The template sits under an inactive node, so it is never seen itself; Start copies it into
    // the grid.
    const Handle<Node> templates = AddRect(screen.root, "Templates");
    templates->SetActive(false);
    shop->_buildingPrefab = UI_Building::Build(templates);
    return shop;
}

}  // namespace Orvessa::Keepwright
