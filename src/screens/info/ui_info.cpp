/*
 * Builds one information window and refills it for whichever troop, building or spell is opened.
 * Each opening goes through `Describe`, which sets picture, title and description, returns the
 * window to its short size and shows it. Only afterwards do the callers add their own part: troops
 * may swap the description for the long Vietnamese sheet in a larger window, and buildings get a
 * line about their reach. `Build` has to run before any opening, because it makes the nodes that
 * the other methods write to.
 */
#include "screens/info/ui_info.hpp"

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/descriptions.hpp"
#include "session/player.hpp"
#include "ui/assets_bank.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec2 kShortWindow{1240, 500};
constexpr Vec2 kSheetWindow{1640, 920};
constexpr float kPortraitSide = 384;
constexpr float kDescriptionSize = 34;
constexpr float kSheetScale = 0.9f;  ///< leaves room for the trait
// Share of the largest text size down to which a long text may shrink.
constexpr float kSmallestShare = 0.55f;
constexpr Color kInk{0.2f, 0.13f, 0.07f, 1};
constexpr Color kPage{0.95f, 0.9f, 0.78f, 1};

struct Targets {
    Data::BuildingTargetType type;
    std::string_view vietnamese;
    std::string_view persian;
};

// `ReachOf` finds its words here by target type. A type without a row gives no reach line at all.
constexpr Targets kTargets[] = {
    {Data::BuildingTargetType::ground, "dưới đất", "زمینی"},
    {Data::BuildingTargetType::air, "trên không", "هوایی"},
    {Data::BuildingTargetType::all, "dưới đất và trên không", "زمینی و هوایی"},
};

/// How far the player's defence of that kind shoots, and at whom. Empty for other buildings.
std::string ReachOf(Data::BuildingID kind) {
    // The figures come from the player's own building of that kind, not from the level shown in
    // the title, so a kind the player does not own has no reach line.
    const Data::Building* defence = FindById(Player::instanse->data.buildings, kind);
    const Targets* targets =
        defence != nullptr ? FindIn(kTargets, defence->targetType, &Targets::type) : nullptr;
    // `targets` can be set only when `defence` is, so this one test covers both pointers before
    // `radius` is read. A radius of 0 or less marks a building that has no reach to tell.
    if (targets == nullptr || defence->radius <= 0) {
        return "";
    }
    const std::string range = Format::Number(defence->radius, "0.#");
    if (Language::IsPersian()) {
        return fmt::format("\nبرد: {} خانه  ·  هدف: {}", range, targets->persian);
    }
    const std::string blind =
        defence->blindRange > 0
            ? fmt::format(" (không bắn gần hơn {} ô)", Format::Number(defence->blindRange, "0.#"))
            : "";
    return fmt::format("\nTầm bắn: {} ô{}  ·  Mục tiêu: {}", range, blind, targets->vietnamese);
}

}  // namespace

// The component is added to `root`, while `elements` below it is the part that gets hidden. The
// pointers stored here are what `Describe` and the openers fill later.
void UI_Info::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddScreen(canvas, "Info");
    const Window window = AddWindow(elements, {.title = "", .size = kShortWindow});
    UI_Info& panel = *root->Add<UI_Info>();
    panel._elements = elements;
    panel._closeButton = window.close;
    panel._titleText = window.title;
    panel.window_ = Kit::Rect(window.panel);

    const Placement leftSide{.anchorMax = Anchor::kTopLeft, .offsetMax = {kPortraitSide, 0}};
    const Handle<Node> niche = AddPlate(window.body, "Niche", leftSide, Plate::Card);
    panel._icon = AddIcon(niche, "Portrait", Placement::Inset(24, 24), nullptr);
    // The rim starts 20 to the right of the portrait's 384, at 404, and takes the rest of the
    // body.
    const Handle<Node> rim =
        AddPlate(window.body, "Rim", {.offsetMin = {kPortraitSide + 20, 0}}, Plate::Slot);
    const Handle<Node> page = Kit::Panel(rim, "Page", "zarn_white", Placement::Inset(7, 7), kPage);
    panel._descriptionText = Kit::Text(page, "Description", "", kDescriptionSize, kInk,
                                       TextAlign::Left, Placement::Inset(32, 20));
    panel._descriptionText->SetWrap(true);
    panel._descriptionText->SetOverflow(TextOverflow::Overflow);

    window.close->clicked.Connect(&panel, &UI_Info::Close);
    // The window starts hidden; `Describe` brings it up.
    elements->SetActive(false);
}

// Shared first step of all three openers, a template because the description lookups are chosen by
// the id's type. It rewrites text, alignment and window size each time, since the panel is reused
// and the last opening may have left a sheet there.
template <class Kind>
void UI_Info::Describe(Kind id, std::string_view title, const Ref<Sprite>& icon) {
    if (icon) {
        _icon->sprite = icon;
    }
    _titleText->SetText(title);
    const bool persian = Language::IsPersian();
    _descriptionText->SetAlign(persian ? TextAlign::Right : TextAlign::Left);
    _descriptionText->SetText(persian ? std::string(Descriptions::InPersian(id))
                                      : LocalizationVI::Line(Descriptions::Of(id)));
    window_->SetSize(kShortWindow);
    ShowInFront();
}

// `Describe` must come first: it resets alignment, text and size, and would overwrite the sheet if
// called after it.
void UI_Info::OpenUnitInfo(Data::UnitID id) {
    Describe(id, Language::GetUnitName(id), AssetsBank::GetUnitIcon(id));
    const std::optional<std::string> sheet = ZarnUnitInfoVI(id);
    if (sheet) {
        // The sheet is Vietnamese in either language, so the right alignment that `Describe` sets
        // for Persian is undone.
        _descriptionText->SetAlign(TextAlign::Left);
        _descriptionText->SetText(*sheet);
        window_->SetSize(kSheetWindow);
    }
    zarnInfoMax = zarnInfoMax.value_or(kDescriptionSize * (sheet ? kSheetScale : 1));
    // Long text shrinks to fit between these two sizes. With a largest size of 34 × 0.9 = 30.6,
    // the smallest is 30.6 × 0.55 = 16.83; the floor of 10 counts only for a largest size below
    // about 18.2.
    _descriptionText->SetAutoSize(std::max(10.0f, *zarnInfoMax * kSmallestShare), *zarnInfoMax);
}

void UI_Info::OpenBuildingInfo(Data::BuildingID id, int level) {
    Describe(id, Language::GetBuildingName(id, level), AssetsBank::GetBuildingIcon(id, level));
    // `Describe` has just replaced the text, so appending to it does not pile up reach lines over
    // repeated openings. An empty reach leaves the description as it is.
    _descriptionText->SetText(_descriptionText->Text() + ReachOf(id));
}

void UI_Info::OpenSpellInfo(Data::SpellID id) {
    Describe(id, Language::GetSpellName(id), AssetsBank::GetSpellIcon(id));
}

void UI_Info::Close() {
    SoundManager::Click();
    Show(false);
}

// `Close` plays a click, so the test keeps a call on a hidden panel silent.
void UI_Info::ZarnClose() {
    if (isActive()) {
        Close();
    }
}

}  // namespace Orvessa::Keepwright
