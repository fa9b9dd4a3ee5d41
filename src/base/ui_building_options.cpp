/*
 * Shows the name over the selected building and the row of buttons that act on it. One table ties
 * each button to its panel and its action; a press runs the action on the selected building and
 * then ends the selection. While a building stays selected, Update compares its state with the one
 * the panels were chosen for, and either chooses the panels anew or only writes the prices again.
 * The name is placed every frame from the building's place on screen and then pushed clear of
 * whatever covers it.
 */
#include "base/ui_building_options.hpp"

#include "base/building/building.hpp"
#include "base/building/floating_widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/price.hpp"
#include "base/hooks.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "base/upgrade/upgrade_clarity.hpp"
#include "data/economy.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/layout_groups.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/escape_key.hpp"
#include "ui/layout/free_view.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

using Data::BuildingID;

constexpr std::string_view kNotEnoughGems = "Không đủ Kim Nguyên Bảo.";

constexpr float kTextLift = 0.85f;  ///< of the box's height

/// Moves the name out from under the bars at the top, and whatever else a screen lays over the
/// town. It does not come to lie on the time that the building's work still takes.
void MoveIntoFreeView(Label& name, const Building& building) {
    constexpr float kMargin = 0.012f;  ///< of the screen's height: it is not squeezed in between
    // Back to the unshifted place before measuring. Otherwise the shift of the last frame would be
    // measured along with the text and the name would wander.
    name.GetRect()->SetAnchoredPosition({0, 0});
    if (const std::optional<Rect> text = UsTextRect(name)) {
        const Rect area = text->Expanded(kMargin * Screen::Size().y);
        // Takes a shift already made and returns it with the further way out added. Where
        // WayIntoFreeView gives nothing, the shift comes back unchanged.
        const auto intoFreeView = [&area](Vec2 by) {
            return by + WayIntoFreeView(area.Moved(by), Screen::Size()).value_or(Vec2(0.0f));
        };
        Vec2 way = intoFreeView(Vec2(0.0f));
        const Handle<UI_Bar> bar = building.buildBar;
        const bool isAtWork = bar && bar->GetNode()->ActiveSelf();
        const std::optional<Rect> time = isAtWork ? UsScreenRect(*bar->rect) : std::nullopt;
        // Only a name that would now cover the time is moved again: its top edge goes to the
        // time's y. That place may itself be covered, so the way into the free view is asked for
        // once more. If this leads back onto the time, the place at the time's edge is kept.
        if (time && area.Moved(way).Overlaps(*time)) {
            way.y = time->y - area.Top();
            const Vec2 freed = intoFreeView(way);
            way = area.Moved(freed).Overlaps(*time) ? way : freed;
        }
        name.GetRect()->SetAnchoredPosition(way);
    }
}

const Data::Player& Account() {
    return Player::instanse->data;
}

// The price for the seconds still to go. With a build time of 60 s, an end 90 s ahead counts as 60
// and an end 5 s ago counts as 1, so a clock that differs a little neither raises the price above
// that of the whole work nor brings the seconds to 0. Without a build time the seconds are passed
// on as they are.
int InstantPrice(const Data::Building& record) {
    int remaining = ToInt((record.constructionTime - Account().nowTime).TotalSeconds());
    if (record.buildTime >= 1) {
        remaining = Clamp(remaining, 1, record.buildTime);
    }
    return Data::ZarnInstantCost(remaining, record.buildTime);
}

// Finishes the work on the spot: the building shows its new level at once, and the request goes
// out last. The price is worked out again here, since time has passed since the button's price was
// written.
void FinishNow(Building& building) {
    // The work may have ended by itself since the bar opened.
    if (!building.isCons()) {
        return;
    }
    if (Account().gems < InstantPrice(building.data())) {
        return Toast(kNotEnoughGems);
    }
    SoundManager::Click();
    ZARN_Sfx::Ui("ui_notify", /*volume=*/0.9f, /*minGap=*/1);
    building.isCons() = false;
    ++building.level();
    building.AdjustUI(true);
    // Marks the moment of this local change.
    building.lastChange = Clock::Steady();
    Requests::InstantBuild(building.databaseID);
}

void OpenInfo(Building& building) {
    SoundManager::Click();
    BaseHooks::openBuildingInfo(building.id, building.level());
}

// The building is not needed as an argument, because Press ends the selection only after this has
// returned.
void OpenUpgrade(Building& /*building*/) {
    UI_BuildingUpgrade::instanse->Open();
    SoundManager::Click();
}

void OpenTraining(Building& /*camp*/) {
    CameraController::zarnClickStep = "train.Open";
    BaseHooks::openTrain();
    CameraController::zarnClickStep = "train.opened";
    SoundManager::Click();
}

// Makes a plain function out of a hook, so that it fits the Act pointer in the table. The hook is
// taken by reference and read at the press, so it may be assigned after the table was built.
template <const Hook<void()>& kOpen>
void OpenScreen(Building& /*building*/) {
    kOpen();
    SoundManager::Click();
}

// Relies on canDo, which PriceBoost has written for this mine and Update renews each frame while
// the row is shown.
void Boost(Building& mine) {
    if (!UI_BuildingOptions::instanse->canDo) {
        return Toast(kNotEnoughGems);
    }
    Requests::Boost(mine.databaseID);
    SoundManager::Click();
}

void Remove(Building& obstacle) {
    Requests::Upgrade(obstacle.databaseID);
    SoundManager::Click();
}

constexpr Vec2 kButtonSize{160, 156};  ///< six in a row stay clear of the events' icons
/// The hero's buttons take the bottom edge of the screen.
constexpr float kAboveBottom = 150;

// One button of the row. The members are named by pointers, so the same entry serves to fill the
// widgets in AddOption and to find the button again in OnCreated.
struct Option {
    Handle<Node> OptionsWidgets::* panel;
    Handle<Button> OptionsWidgets::* button;
    const char* name;
    const char* label;
    const char* icon;
    UI_BuildingOptions::Act act;
    // Such a press cannot be taken back, so it is ignored for a moment after the row has
    // rearranged itself.
    bool costsGems = false;
};

using W = OptionsWidgets;
// The order here is the order in the row. A new button needs an entry here, its panel and button
// in OptionsWidgets, and a line in ChoosePanels that decides when it is shown.
constexpr Option kOptions[] = {
    {&W::infoPanel, &W::infoButton, "ButtonInfo", "Thông tin", "ZARN_UI2/ui2_hud_info", OpenInfo},
    {&W::upgradePanel, &W::upgradeButton, "ButtonUpgrade", "Nâng cấp", "ZARN_UI2/ui2_ic_up",
     OpenUpgrade},
    {&W::instantPanel, &W::instantButton, "ButtonInstant", "Xong ngay", "Icons/time", FinishNow,
     /*costsGems=*/true},
    {&W::boostPanel, &W::boostButton, "ButtonBoost", "×2 · 1 giờ", "ZARN_UI2/ui2_ic_play", Boost,
     /*costsGems=*/true},
    {&W::trainPanel, &W::trainButton, "ButtonTrain", "Huấn luyện", "ZARN_UI2/ui2_ic_pvp",
     OpenTraining},
    {&W::clanPanel, &W::clanButton, "ButtonClan", "Bang Hội", "ZARN_UI2/ui2_nav_quandoi",
     OpenScreen<BaseHooks::openClan>},
    {&W::spellPanel, &W::spellButton, "ButtonSpell", "Trận pháp", "Icons/spell_lightning",
     OpenScreen<BaseHooks::openSpells>},
    {&W::researchPanel, &W::researchButton, "ButtonResearch", "Nghiên cứu", "Icons/research",
     OpenScreen<BaseHooks::openResearch>},
    {&W::removePanel, &W::removeButton, "ButtonRemove", "Dọn bỏ", "ZARN_UI2/ui2_hud_tools", Remove},
};

void AddOption(OptionsWidgets& widgets, Handle<Node> row, const Option& option) {
    const Handle<Node> panel = AddRect(row, option.name, Centered(kButtonSize));
    const Handle<Button> button = AddButton(panel, "Button", {}, "");
    AddIcon(button, "Image", Fractions({0.22f, 0.36f}, {0.78f, 0.88f}), Art(option.icon));
    AddLabel(button, "Text", Fractions({0.06f, 0.09f}, {0.94f, 0.34f}), option.label,
             {.size = 26, .color = Palette::INK});
    // The widgets are filled through the entry's pointers; prices are added to these panels later,
    // in Build.
    widgets.*option.panel = panel;
    widgets.*option.button = button;
}

/// Rides on the top edge of its button.
CostTag AddPrice(Handle<Node> panel) {
    return AddCostTag(panel, "Cost", Placement::At(Anchor::kTop, {0, 12}, {132, 46}),
                      Art("Icons/gems"));
}

}  // namespace

Handle<UI_SelectedBuilding> UI_SelectedBuilding::Build(Handle<Node> parent) {
    const auto widget = AddWidget<UI_SelectedBuilding>(parent, "SelectedBuilding");
    // Takes the place of the default of 0.06 in the class.
    widget->buildingNameHeight = 0.04f;
    widget->_elements = AddRect(widget, "Shown");
    widget->_elements->SetActive(false);
    widget->_buildingName = AddRect(widget->_elements, "Name", {.anchorMax = Anchor::kBottomLeft});
    // The text stands on top of its box, clear of the roof and of a collect button.
    widget->_buildingNameText =
        Template::AddLabel(widget->_buildingName, "Text", Fractions({0, kTextLift}, {1, 2}), "",
                           {.align = TextAlign::Bottom, .color = Palette::INK, .outlined = true});
    // LateUpdate sets the font size itself, so the label must not fit its text to the box.
    widget->_buildingNameText->SetAutoSize(false);
    widget->_buildingNameText->SetOutline(0.36f, Palette::BG);
    return widget;
}

// Called every frame while the options are shown. The exchange stores the new label and hands back
// the old one, so the text is set only when the two differ.
void UI_SelectedBuilding::WriteName() {
    std::string label = Progress::SelectedLabel(Building::selectedInstanse);
    if (std::exchange(written_, label) != label) {
        _buildingNameText->SetText(std::move(label));
    }
}

void UI_SelectedBuilding::LateUpdate() {
    constexpr float kTextHeight = 0.03f;  ///< of the screen's: readable at every zoom
    if (!Building::selectedInstanse) {
        return;
    }
    buildingNameSize = SizeOnScreen(buildingNameHeight, buildingNameAspect);
    // The box grows with the zoom, while the font below keeps its share of the screen: 0.03 of
    // 1080 pixels is 32.4 at every zoom.
    const Vec2 size = buildingNameSize * TownMagnification();
    _buildingName->SetSize(size);
    _buildingName->SetAnchoredPosition(ScreenAnchorOf(Building::selectedInstanse) +
                                       Vec2(0, size.y / 2));
    _buildingNameText->SetFontSize(kTextHeight * Screen::Size().y);
    // Comes last, because it measures the text with the position and font size set above.
    MoveIntoFreeView(*_buildingNameText, *Building::selectedInstanse);
}

void UI_BuildingOptions::OnCreated() {
    instanse = this;
    _elements->SetActive(false);
    ToastLine::KeepAboveButtons(false);
    // The handlers keep a reference to their entry, which is valid for good because the table is
    // static. Each button must exist by now, so Build fills all the widgets before it adds this
    // component.
    for (const Option& option : kOptions) {
        (this->*option.button)->clicked.Connect(this, [this, &option] {
            // Whoever presses where it has just come to stand means what stood there before.
            if (!option.costsGems || !movedByItself_.IsFresh()) {
                Press(option.act);
            }
        });
    }
}

void UI_BuildingOptions::Press(Act act) {
    CameraController::Attempt([act] {
        if (Stage::IsShowing(Stage::View::Home)) {  // in the war's layout, it only deselects
            act(*Building::selectedInstanse);
        }
        // Asked again after the action, which may have ended the selection itself.
        if (Building::selectedInstanse) {
            Building::selectedInstanse->Deselected();
        }
    });
}

// Whatever decides which panels are shown and can change during a selection belongs in State; a
// change outside it does not make Update choose again.
UI_BuildingOptions::State UI_BuildingOptions::StateOf(const Building& building) {
    const Data::Building& record = building.data();
    return {record.level, record.isConstructing, building.HasPendingChange()};
}

void UI_BuildingOptions::Update() {
    const Handle<Building> selected = Building::selectedInstanse;
    if (!selected || !_elements->ActiveSelf()) {
        return;
    }
    UI_SelectedBuilding::instance->WriteName();  // a finished level is confirmed later
    // When work on level 3 ends, for example, the state goes from level 3 under construction to
    // level 4 at rest, and the finish button gives way to others.
    if (StateOf(*selected) != chosenFor_) {
        SetStatus(true);
        // Must follow SetStatus, since ChoosePanels clears this time. A row opened by a selection
        // takes presses at once; only one that changed under the finger holds back its gem
        // buttons.
        movedByItself_ = PressTime::Now();
    } else {
        // The work goes on, and a sync may bring gems.
        PriceInstantFinish(*selected);
        PriceBoost(*selected);
    }
}

// A building that is being placed comes first: while there is one, the selection is left alone.
void UI_BuildingOptions::LateUpdate() {
    if (EscapeKey::IsFree() && Building::selectedInstanse && !Building::buildInstanse) {
        Building::selectedInstanse->Deselected();
    }
}

// The panels are chosen before the row is shown, so it does not appear with those of the last
// building. Hiding the row also takes away the card of an obstacle.
void UI_BuildingOptions::SetStatus(bool status) {
    if (!status) {
        BaseHooks::hideTreeCard();
    } else if (Building::selectedInstanse) {
        ChoosePanels(*Building::selectedInstanse);
    }
    ShowIfPresent(_elements, status);
    ToastLine::KeepAboveButtons(status);
    ExtraOptions::OnOptions(*this, status);
}

void UI_BuildingOptions::ChoosePanels(const Building& building) {
    using namespace BaseHooks;
    chosenFor_ = StateOf(building);
    movedByItself_ = {};
    const BuildingID kind = building.id;
    const Data::Building& record = building.data();
    const bool home = Stage::IsShowing(Stage::View::Home);
    // While a change is pending, the buttons that would start or finish work are held back.
    const bool settled = home && !building.HasPendingChange();
    // At level 0 a building is still being built for the first time and offers no service. One at
    // level 2 that is being upgraded goes on working.
    const bool working = home && record.level > 0;
    const bool upgradable = kind != BuildingID::buildershut && kind != BuildingID::obstacle;
    const bool trains = kind == BuildingID::armycamp || kind == BuildingID::barracks;

    ZARN_UpgradeClarity::KnbIcons(instantPanel);
    infoPanel->SetActive(home);
    upgradePanel->SetActive(settled && !record.isConstructing && upgradable);
    // The price comes first in the condition, so it is written even while the panel stays hidden.
    instantPanel->SetActive(PriceInstantFinish(building) && settled);
    // An obstacle is removed from its card.
    removePanel->SetActive(false);
    if (kind == BuildingID::obstacle && working && !record.isConstructing) {
        PriceRemoval(building);
        showTreeCard(Building::selectedInstanse);
    } else {
        hideTreeCard();
    }
    boostPanel->SetActive(PriceBoost(building));
    trainPanel->SetActive(working && settled && trains);
    clanPanel->SetActive(working && kind == BuildingID::clancastle);
    spellPanel->SetActive(working && kind == BuildingID::spellfactory);
    researchPanel->SetActive(working && kind == BuildingID::laboratory);
}

// Writes the price and tells whether there is work to finish at a price above 0. Too few gems do
// not hide the button; FinishNow refuses the press instead.
bool UI_BuildingOptions::PriceInstantFinish(const Building& building) {
    if (!building.data().isConstructing) {
        return false;
    }
    const int price = InstantPrice(building.data());
    ShowPrice(*instantCost, price, Account().gems >= price);
    return price > 0;
}

void UI_BuildingOptions::PriceRemoval(const Building& building) {
    // Stays true when the server has no row for this kind and level, as there is then no price to
    // compare with.
    canDo = true;
    if (const auto* row = Player::instanse->GetServerBuilding(building.id, building.data().level)) {
        const ShownCost cost = ShownCost::Of(Price::ToMake(*row));
        removeCostIcon->sprite = Template::Art(cost.icon);
        canDo = ShowPrice(*removeCost, cost.amount, cost.held >= cost.amount);
    }
}

// Leaves canDo alone for a building that cannot be boosted, so the answer of PriceRemoval survives
// the call that follows it in ChoosePanels. While a boost still runs the price is written, but the
// result is false and the button stays hidden.
bool UI_BuildingOptions::PriceBoost(const Building& building) {
    const Data::Building& record = building.data();
    if (!IsMine(building.id) || record.level < 1 || record.isConstructing) {
        return false;
    }
    const int price = Data::GetBoostResourcesCost(building.id, record.level);
    canDo = ShowPrice(*boostCost, price, Account().gems >= price);
    return record.boost < Account().nowTime;
}

Handle<UI_BuildingOptions> UI_BuildingOptions::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddScreen(canvas, "Options");
    const Handle<Node> row = AddRect(
        screen.elements, "Buttons",
        Placement::At(Anchor::kBottom, {0, kAboveBottom}, {1440, kButtonSize.y}, Anchor::kBottom));
    row->Add<HorizontalLayout>(LinearOptions{.spacing = 12, .alignment = Anchor::kCenter});

    OptionsWidgets widgets;
    widgets._elements = screen.elements;
    for (const Option& option : kOptions) {
        AddOption(widgets, row, option);
    }
    widgets.instantCost = AddPrice(widgets.instantPanel).text;
    widgets.boostCost = AddPrice(widgets.boostPanel).text;
    const CostTag removal = AddPrice(widgets.removePanel);
    widgets.removeCost = removal.text;
    widgets.removeCostIcon = removal.icon;
    // The widgets go in through the constructor, because OnCreated already uses the row and its
    // buttons.
    return screen.root->Add<UI_BuildingOptions>(widgets);
}

}  // namespace Orvessa::Keepwright
