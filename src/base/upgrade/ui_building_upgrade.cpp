/*
 * Builds the upgrade window, fills it for one building and starts the upgrade. Open takes the
 * selected building and calls Fill, which looks up the player's record and the next level's row,
 * then shows either the costs or the maximum-level label beside the summary box. While the window
 * is open, Update refills it when the player's means change. Upgrade changes the building locally
 * before it sends the request. The summary box is reached through a static label: Preview sets its
 * text and width at once, and LateUpdate settles its height, so Preview must run before
 * PlacePreviewUnderTitle.
 */
#include "base/upgrade/ui_building_upgrade.hpp"

#include <algorithm>

#include "base/upgrade/progression.hpp"
#include "base/upgrade/upgrade_clarity.hpp"
#include "base/upgrade/upgrade_summary.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/layout_groups.hpp"
#include "launch/device.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

using Data::BuildingID;

// The x, like the width below, is also what FitWidth falls back on when it has no usable
// rectangles.
constexpr Vec2 kFirstPosition{-10, -300};
constexpr Vec2 kFirstSize{440, 150};
constexpr float kLeastHeight = 70;
constexpr float kMostHeight = 300;

Handle<Label> AddBox(Handle<Node> root) {
    constexpr Color kBackground{0.08f, 0.06f, 0.05f, 0.92f};
    constexpr Color kInk{0.96f, 0.92f, 0.84f, 1.0f};
    const Handle<Node> box = Kit::Panel(
        root, "~ZARN_UpgradePreview", "",
        Placement::At(Anchor::kTop, kFirstPosition, kFirstSize, Anchor::kTop), kBackground);
    ZARN_NoTheme::Mark(box);
    box->Add<UpgradePreview>();
    const Handle<Label> label =
        Kit::Text(box, "Text", "", 25, kInk, TextAlign::TopLeft, Placement::Inset(20, 10));
    label->SetWrap(true);
    label->SetAutoSize(15, 24);
    return label;
}

/// A server whose halls grow further than usual says so.
int LastTownHallLevel() {
    // A server value of 12 gives 12, while 8 or no state at all gives 10: the server can raise the
    // limit, not lower it.
    constexpr int kUsual = 10;
    const auto& state = ZARN_SliceClient::state;
    return state ? std::max(kUsual, state->thMax) : kUsual;
}

// In the window, whose top edge lies 180 below the screen's.
constexpr Vec2 kWindow{1500, 720};
constexpr Edges kTitle{470, 58, 1030, 106};
constexpr Edges kPicture{48, 120, 508, 580};
// Five rows of 56 with four gaps of 32 take 408 of the 414 available, so a sixth row would not
// fit.
constexpr Edges kCosts{1084, 146, 1444, 560};
// As wide as the summary box at its widest, 520, and centred on the same 789, midway between icon
// and costs once the gaps are taken off.
constexpr Edges kNotice{529, 450, 1049, 570};  ///< below the summary
// The maximum-level label uses this place too; Fill shows either that label or the details with
// the button.
constexpr Edges kButton{560, 596, 940, 688};
constexpr Vec2 kCostRow{kCosts.Width(), 56};
/// Between two costs: room for a caption.
constexpr float kCostSpacing = 32;

void AddPicture(UpgradeWidgets& widgets, Handle<Node> panel) {
    AddPlate(panel, "Frame", kPicture, Plate::Slot);
    Kit::Box(panel, "Glow", "zarn_fx_glow", kPicture.Inset(12, 12), Kit::GOLD.WithAlpha(0.35f));
    widgets._defaultIcon = Art("ZARN_UI2/ui2_hud_tools");
    widgets._icon = AddIcon(panel, "Picture", kPicture.Inset(14, 14), widgets._defaultIcon);
}

void AddCosts(UpgradeWidgets& widgets) {
    const Handle<Node> column = AddRect(widgets._detailsPanel, "Costs", kCosts);
    column->Add<VerticalLayout>(LinearOptions{.spacing = kCostSpacing, .alignment = Anchor::kTop});
    const auto addRow = [column](const char* name, const char* icon) {
        return AddCostTag(column, name, Centered(kCostRow), Art(icon)).text;
    };
    widgets.reqGold = addRow("Gold", "ZARN_UI2/ui2_ic_coin");
    widgets.reqElixir = addRow("Elixir", "ZARN_UI2/ui2_ic_rice");
    widgets.reqDark = addRow("Dark", "Template/Minerals");
    widgets.reqGems = addRow("Gem", "Template/Crystal");
    widgets.reqTime = addRow("Time", "Icons/time");
}

void AddDetails(UpgradeWidgets& widgets, Handle<Node> panel) {
    const Handle<Node> details = AddRect(panel, "UpgradeDetails");
    // Must be set before AddCosts, which hangs its column below this node. Whatever lies below it
    // is hidden in one call at the maximum level.
    widgets._detailsPanel = details;
    widgets._titleLevel = AddLabel(details, "Level", kTitle, "", {.size = 34, .color = Kit::GOLD});
    AddCosts(widgets);
    widgets._townHallRequiredPanel = AddPlate(details, "Required", kNotice, Plate::Slot);
    widgets._townHallRequiredText =
        AddLabel(widgets._townHallRequiredPanel, "Text", Placement::Inset(20, 6), "",
                 {.size = 28, .color = Palette::NO, .wrap = true});
    widgets._upgradeButton =
        AddButton(details, "ButtonConfirm", kButton, "Nâng cấp", {.primary = true, .size = 38});
    widgets._upgradeButton->heedsTapping = true;  // the bar's own button may have been there
}

}  // namespace

void UpgradePreview::FitRefs(Handle<LayoutRect> left, Handle<LayoutRect> right) {
    fitLeft = left;
    fitRight = right;
}

void UpgradePreview::Preview(Handle<Node> root, const std::string& text) {
    if (!previewText) {
        previewText = AddBox(root);
    }
    // The summary puts this exact separator before each gain, so every gain becomes a bullet on
    // its own line. The spelling must stay the same as in Change and Gain of the summary.
    previewText->SetText(Strings::Replace(text, "   ·   ", "\n• "));
    const Handle<Node> box = previewText->GetNode()->Parent();
    box->SetActive(true);
    box->Get<UpgradePreview>()->FitPreview();
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_UPGRADE_PREVIEW] {}", Strings::Replace(text, "\n", " | "));
    }
}

// Gives the box its width and, for the moment, the greatest height; LateUpdate then shrinks it to
// the text.
void UpgradePreview::FitPreview() {
    LayoutRect& box = *GetNode()->Get<LayoutRect>();
    box.SetSize({FitWidth(box), kMostHeight});
    // An empty optional equals no string, not even an empty one, so the next LateUpdate is sure to
    // measure again.
    last.reset();
}

float UpgradePreview::FitWidth(LayoutRect& box) {
    constexpr float kGap = 14;
    constexpr float kLeastRoom = 200;
    constexpr float kLeastWidth = 300;
    constexpr float kMostWidth = 520;
    float x = kFirstPosition.x;
    float width = kFirstSize.x;

    const Handle<LayoutRect> area = box.ParentRect();
    if (area && fitLeft && fitLeft->IsActive() && fitRight && fitRight->IsActive()) {
        // The rectangles read below depend on layout that may just have changed.
        Canvas::UpdateAll();
        const float left = fitLeft->RectIn(area).Right() + kGap;
        const float right = fitRight->RectIn(area).x - kGap;
        // With edges at 508 and 758 the room is 250, so the width is raised to 300. The midpoint
        // 633 would overrun the right edge; 758 - 150 = 608 is taken instead, and the box reaches
        // 50 past the left edge.
        if (right - left > kLeastRoom) {
            width = Clamp(right - left, kLeastWidth, kMostWidth);
            // A box that is too wide covers the icon rather than the costs.
            x = std::min((left + right) / 2, right - width / 2) - area->LocalRect().Center().x;
        }
    }
    // Keeps y, so that refitting in LateUpdate does not undo PlacePreviewUnderTitle.
    box.SetAnchoredPosition({x, box.AnchoredPosition().y});
    return width;
}

void UpgradePreview::PlacePreviewUnderTitle(Handle<Label> title) {
    constexpr float kGap = 14;
    // Needs the label that Preview creates. With the area's top at 540 and the title's bottom at
    // 254, y becomes 254 - 540 - 14 = -300, the same as in kFirstPosition.
    LayoutRect& box = *previewText->GetRect()->ParentRect();
    const Handle<LayoutRect> area = box.ParentRect();
    const float titleBottom = title->GetRect()->RectIn(area).y;
    box.SetAnchoredPosition(
        {box.AnchoredPosition().x, titleBottom - area->LocalRect().Top() - kGap});
}

void UpgradePreview::LateUpdate() {
    constexpr float kMargins = 26;
    if (previewText->Text() == last) {
        return;
    }
    // The width comes first, because the height of wrapped text depends on it. This also clears
    // `last`, which is therefore set only after the measuring.
    FitPreview();
    LayoutRect& box = *GetNode()->Get<LayoutRect>();
    // A text 100 high gives a box of 126; one of 20 gives 46, which is raised to 70.
    box.SetHeight(Clamp(previewText->PreferredSize(previewText->GetRect()->Width()).y + kMargins,
                        kLeastHeight, kMostHeight));
    last = previewText->Text();
    Log::Info("[ZARN_UPG] khung thong tin {}x{} (chu {})", RoundToInt(box.Width()),
              RoundToInt(box.Height()), Unicode::Length(*last));
}

void UI_BuildingUpgrade::OnCreated() {
    instanse = this;
    _closeButton->clicked.Connect(this, &UI_BuildingUpgrade::Close);
    _upgradeButton->clicked.Connect(this, &UI_BuildingUpgrade::Upgrade);
    // The reason is read when the button is pressed, so it is the one from the latest ShowDetails.
    _upgradeButton->refused.Connect(this, [this] { MessageBox::Refuse(whyClosed_); });
}

void UI_BuildingUpgrade::Open() {
    // Keeps its own handle, so a later change of selection does not redirect an open window.
    selectedInstanse = Building::selectedInstanse;
    Fill();
}

void UI_BuildingUpgrade::Fill() {
    // Cleared first: if no record or no next row is found, Upgrade has nothing to act on and
    // merely closes.
    serverBuilding.reset();
    id = selectedInstanse->data().databaseID;

    const auto& town = Player::instanse->data.buildings;
    const auto record = std::ranges::find(town, id, &Data::Building::databaseID);
    if (record == town.end()) {
        return;
    }
    _titleBuilding->SetText(Progress::Name(record->id));
    const Ref<Sprite> icon = AssetsBank::GetBuildingIcon(record->id, record->level);
    _icon->sprite = icon ? icon : _defaultIcon;

    const Data::ServerBuilding* next =
        Player::instanse->GetServerBuilding(record->id, record->level + 1);
    // A town hall can be at its top although a next row exists: at level 10 with a limit of 10, a
    // row for 11 is ignored here.
    const bool atTop = next == nullptr ||
                       (record->id == BuildingID::townhall && record->level >= LastTownHallLevel());
    _maxLevelPanel->SetActive(atTop);
    _detailsPanel->SetActive(!atTop);
    // Set before Preview, which fits the box straight away. The label's parent is the whole gold
    // row, not just its number.
    UpgradePreview::FitRefs(_icon->GetRect(), reqGold->GetRect()->ParentRect());
    UpgradePreview::Preview(_elements,
                            UpgradeSummary::Of(*record, next, Progress::TownHallLevel()));
    if (next != nullptr) {
        serverBuilding = *next;
        ShowDetails(*record, *next);
    }
    // Comes after Preview, since on the first opening the box does not exist until then.
    UpgradePreview::PlacePreviewUnderTitle(_titleLevel);

    // The snapshot that Update compares with; taking it here means one change leads to one refill,
    // not one per frame.
    filledWith_ = Means::Now();
    _active = true;
    _elements->SetActive(true);
}

void UI_BuildingUpgrade::ShowDetails(const Data::Building& record,
                                     const Data::ServerBuilding& next) {
    _titleLevel->SetText((Language::IsPersian() ? "ارتقاء به سطح " : "Nâng lên cấp ") +
                         std::to_string(next.level));
    const std::vector<Obstacle> obstacles = ObstaclesTo(record, next, Progress::TownHallLevel());
    ZARN_UpgradeClarity::Apply(next, obstacles, *this);
    std::vector<std::string> reasons;
    for (const Obstacle& obstacle : obstacles) {
        reasons.push_back(InWords(obstacle, next));
    }
    whyClosed_ = fmt::format("{}: {}.", Progress::Name(record.id), Strings::Join(reasons, " · "));
}

UI_BuildingUpgrade::Means UI_BuildingUpgrade::Means::Now() {
    // Members are compared one by one in Update, so a value added here also triggers a refill when
    // it changes.
    const Player& player = *Player::instanse;
    return {player.gold, player.elixir, player.data.gems, BusyBuilders()};
}

void UI_BuildingUpgrade::Update() {
    // What was collected just before arrives with a sync, and a builder may have finished.
    if (_active && selectedInstanse && filledWith_ != Means::Now()) {
        Fill();
    }
}

void UI_BuildingUpgrade::Upgrade() {
    if (!serverBuilding || !selectedInstanse) {
        Close();
        return;
    }
    Building& building = *selectedInstanse;
    const int seconds = serverBuilding->buildTime;
    // isCons() gives a reference, so this sets the building's state. A build time of 0 skips
    // construction and raises the level at once.
    building.isCons() = seconds >= 1;
    if (building.isCons()) {
        // Holds the moment of completion: with 90 seconds, it lies 90 seconds after the player's
        // nowTime.
        building.data().constructionTime = Player::instanse->data.nowTime.AddSeconds(seconds);
        building.data().buildTime = seconds;
    } else {
        ++building.level();
        building.AdjustUI(true);
    }
    building.lastChange = Clock::Steady();
    Requests::Upgrade(id);
    // Without the click, which would otherwise sound together with the building sound.
    Close2();
    if (const Handle<SoundManager> sound = SoundManager::instanse) {
        sound->PlaySound(sound->buildStart);
    }
}

void UI_BuildingUpgrade::Close() {
    SoundManager::Click();
    Close2();
}

void UI_BuildingUpgrade::Close2() {
    // Both are switched together: were this left true, the next refill from Update would show the
    // window again.
    _active = false;
    _elements->SetActive(false);
}

Handle<UI_BuildingUpgrade> UI_BuildingUpgrade::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddPage(canvas, "Upgrade");
    const Window window =
        AddWindow(screen.elements, {.size = kWindow, .page = Stage::Panel::BuildingUpgrade});

    UpgradeWidgets widgets;
    widgets._elements = screen.elements;
    widgets._closeButton = window.close;
    widgets._titleBuilding = window.title;
    AddPicture(widgets, window.panel);
    AddDetails(widgets, window.panel);
    // Hangs on the window's panel, not on the details, because it is shown exactly when those are
    // hidden.
    widgets._maxLevelPanel =
        AddLabel(window.panel, "MaxLevel", kButton, "Cấp tối đa", {.size = 44, .color = Kit::GOLD});
    return screen.root->Add<UI_BuildingUpgrade>(widgets);
}

}  // namespace Orvessa::Keepwright
