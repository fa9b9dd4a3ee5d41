/*
 * Decides which images and labels get the skin's look, and applies it. A widget's names and sprite
 * are gathered into a Place, and selectors built from small name patterns are tested against it.
 * Images run through blocks of selector and effect pairs in a fixed order until one matches;
 * labels go through a short chain of selectors. The sweep in ZARN_UiSkin sends the same widgets
 * through here again and again, so an effect has to bear being repeated on an image it has already
 * changed.
 */
#include "ui/skin/skin_rules.hpp"

#include <array>

#include "ui/kit.hpp"
#include "ui/skin/skin_effects.hpp"
#include "ui/skin/ui3.hpp"
#include "ui/skin/ui_skin.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright {

// ---- Picking out widgets

namespace Skin {
namespace {

// A missing node gives an empty name, so at the top of the tree a rule that names a parent simply
// fails, while one that leaves the parent open still passes.
std::string_view NameOf(Handle<Node> node) {
    return node ? std::string_view(node->Name()) : std::string_view();
}

// Climbs from the parent upwards, so a node does not count as its own ancestor. Without a parent
// the answer is false whatever the pattern, which is why Selector::Matches checks for an empty
// `under` before calling this.
bool IsUnder(Handle<Node> node, const Pattern& ancestor) {
    const Handle<Node> parent = node->Parent();
    return parent && (ancestor.Matches(parent->Name()) || IsUnder(parent, ancestor));
}

}  // namespace

// The choices are views into the text, not copies. "UI_Shield|Star*" becomes the head "UI_Shield"
// without a tail, then the head "Star" with an empty tail. Only the first star of a choice splits
// it.
Pattern::Pattern(const char* text) : text_(text) {
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view choice = rest.substr(0, rest.find('|'));
        // Skips the choice and the bar behind it. The last choice has no bar, so the step is
        // capped at what is left: for a final "Star*" that is 5 and not 6, and the loop ends.
        rest.remove_prefix(std::min(choice.size() + 1, rest.size()));
        const std::size_t star = choice.find('*');
        choices_.push_back({.head = choice.substr(0, star)});
        if (star != std::string_view::npos) {
            choices_.back().tail = choice.substr(star + 1);
        }
    }
}

bool Pattern::Matches(std::string_view name) const {
    for (const auto& [head, tail] : choices_) {
        // With a star both ends must agree: "UI_Resource_*Gold" takes "UI_Resource_Gold", where
        // the star stands for nothing. Without a star the whole name must be equal.
        if (tail ? name.starts_with(head) && name.ends_with(*tail) : name == head) {
            return true;
        }
    }
    // Reached when no choice fitted, so it is true only for a pattern that has no choices.
    return IsEmpty();
}

// Holds views of the names, so a Place is meant for one pass through the rules and not for
// keeping.
Place::Place(Handle<Node> node, const Ref<Sprite>& shown)
    : node(node), name(node->Name()), parent(NameOf(node->Parent())) {
    if (node->Parent()) {
        grandparent = NameOf(node->Parent()->Parent());
    }
    // Without a sprite this stays unset, which differs from a sprite with an empty name:
    // Selector::Matches branches on it.
    if (shown) {
        sprite = shown->Name();
    }
}

// An image that shows a sprite fails a bare selector; one that shows none fails any selector with
// a sprite pattern, even "*". `when` comes last, so its function may rely on all the other
// conditions, such as a sprite being there.
bool Selector::Matches(const Place& place) const {
    return name.Matches(place.name) && parent.Matches(place.parent) &&
           grandparent.Matches(place.grandparent) &&
           (place.sprite ? !bare && sprite.Matches(*place.sprite) : sprite.IsEmpty()) &&
           (under.IsEmpty() || IsUnder(place.node, under)) && (when == nullptr || when(place));
}

}  // namespace Skin

// ---- The rules for images. The first that matches is applied

namespace {

using namespace Skin;

struct ImageRule {
    Selector where;
    Effect effect;
};
using Rules = std::vector<ImageRule>;

constexpr const char* kKeptIcon = ThemeStyle::kIconName;
// Used by kThirdSet and by kHome, so with the third set off the same backgrounds fall through to
// the plain slot.
constexpr const char* kCounters = "UI_Resource_*|UI_Shield|UI_Builders";
constexpr const char* kCombatHud = "~ZARN_CombatHudCanvas";

// The rule tables below copy these effects while the program's globals are being built, in the
// order they are written here. They must stay above the tables.
const Effect kWoodPlate = Frame("ui2_btn", kPlateBorder);
const Effect kLacquerPlate = Frame("ui2_btn_primary", kPlateBorder);
const Effect kSlot = Frame("ui2_slot", kSlotBorder);
const Effect kMedal = Icon("ui2_medal");

// `bare` limits this to a backdrop that is a plain colour; an image of the same name that shows a
// sprite is left alone.
Selector BackdropOf(const char* screen) {
    return {.name = "Image", .parent = "Elements", .grandparent = screen, .bare = true};
}

Selector FillOf(const char* counter) {
    return {.name = "Image", .parent = "Background", .grandparent = counter};
}

// Looks among the parent's nodes, so that an old symbol is disabled only where a kept icon is
// there to take its place.
bool BesideKeptIcon(const Place& place) {
    return place.node->Parent() && place.node->Parent()->Find(kKeptIcon);
}

// Reads the sprite without checking for it, so a selector that uses this must also give a sprite
// pattern, as the "Button_Shop" rule does with "*".
bool NotYetSkinned(const Place& place) {
    return !place.sprite->starts_with("ui2");
}

/// Only while the third art set is on.
const Rules kThirdSet = {
    {{.name = "Background", .parent = kCounters}, BambooPlate},
    {FillOf("UI_Resource_*Gold"), TubeFill({0.85f, 0.62f, 0.2f, 0.62f})},
    {FillOf("UI_Resource_*Elixir"), TubeFill({0.45f, 0.66f, 0.25f, 0.62f})},
    {FillOf("UI_Resource_*Dark"), TubeFill({0.62f, 0.66f, 0.72f, 0.55f})},
    {FillOf("UI_Resource_*Gem"), TubeFill({0.9f, 0.72f, 0.2f, 0.55f})},
    {FillOf("UI_Resource_*"), TubeFill({0.66f, 0.44f, 0.24f, 0.62f})},
    {{.name = "~ZARN_LootTable"}, LootTable},
    {{.name = "Button", .parent = "UI_Unit*", .under = "Train"}, UnitCard},
};

// These go by the art an image shows now, and come before the rules that go by name. Once an image
// shows some other sprite, its rule here no longer fits and the next sweep goes on to the later
// blocks.
const Rules kBySprite = {
    {{.sprite = "Trophy*"}, Icon("ui2_hud_seal")},
    {{.name = "Image", .parent = "Player", .under = "Battle", .sprite = "E_*"},
     Icon("ui2_nav_cudiem")},
    {{.sprite = "shield_1"}, Icon("ui2_hud_truce")},
    {{.sprite = "Pick axe"}, Icon("ui2_hud_tools")},
    {{.name = kKeptIcon, .sprite = "BTN_RED_CIRCLE_OUT"}, Icon("ui2_hud_close")},
    {{.name = kKeptIcon, .sprite = "BTN_BLUE_CIRCLE_OUT"}, Icon("ui2_hud_info")},
    {{.sprite = "SYMB_ BIGX|SYMB_INFO", .when = BesideKeptIcon}, Disable},
};

// Most entries are tied to a screen by `under` or by the grandparent, since names such as "Image"
// and "Icon" recur. The last one gives no name, so it takes every image directly below one of the
// five listed parents.
const Rules kScreens = {
    {BackdropOf("Train"), TrainBackdrop},

    {{.name = "Icon", .under = "Shop", .sprite = "Crystal"}, Icon("ui2_ic_knb")},
    {{.name = "Icon", .under = "Shop", .sprite = "Minerals"}, Icon("ui2_ic_silver")},
    {{.name = "Image", .under = "Shop", .sprite = "UI_ETCBAR*"}, kSlot},
    {{.name = "Image", .parent = "Resource", .under = "Shop", .sprite = "BTN_GREEN_RECT_OUT"},
     kLacquerPlate},
    {BackdropOf("Shop"), Tint(kBackdrop)},
    {{.name = "Footer", .under = "Shop", .bare = true}, Tint({0.12f, 0.09f, 0.06f, 1.0f})},

    {{.name = "Panel", .parent = "UI_PlayerRank*", .under = "Ranking"}, kSlot},
    {{.name = "Image", .parent = "Panel", .under = "Ranking", .sprite = "BTN_BLUE_CIRCLE_OUT"},
     kMedal},
    {{.name = "Background", .parent = "Trophie", .under = "Ranking"},
     Frame("ui2_slot", kSlotBorder, kWhite.Shaded(0.85f))},
    {BackdropOf("Ranking"), Tint(kBackdrop)},

    {{.name = "Image", .parent = "ButtonSearch", .under = "Search", .sprite = "W_Axe003"},
     Icon("ui2_ic_pvp")},
    {BackdropOf("Search"), SearchBackdrop},
    {BackdropOf("BattleReports"), ReportsBackdrop},

    {{.name = kKeptIcon, .parent = "ButtonPause", .under = "Scout", .sprite = "Pause*"},
     Icon("ui2_ic_pause")},
    {{.name = kKeptIcon, .parent = "ButtonPause", .under = "Scout", .sprite = "Play*"},
     Icon("ui2_ic_play")},

    {{.parent = "Dark|Gem|Gold|Elixir|Time", .under = "UpgradeDetails"}, UpgradeCostRow},
};

// Narrow rules stand before wide ones. "UI_Resource_*" would also take the gold, elixir, dark, gem
// and experience fills, so it has to follow them. The same care is needed when adding a rule for a
// button or its icon.
const Rules kHome = {
    {{.name = "Background", .parent = kCounters}, kSlot},
    {FillOf("UI_Resource_*Gold"), BarFill({0.8f, 0.6f, 0.26f, 1.0f})},
    {FillOf("UI_Resource_*Elixir"), BarFill({0.5f, 0.62f, 0.3f, 1.0f})},
    {FillOf("UI_Resource_*Dark"), BarFill({0.5f, 0.32f, 0.3f, 1.0f})},
    {FillOf("UI_Resource_*Gem"), BarFill({0.3f, 0.56f, 0.46f, 1.0f})},
    {FillOf("UI_Resource_*Xp"), BarFill({0.66f, 0.44f, 0.24f, 1.0f})},
    {FillOf("UI_Resource_*"), BarFill({0.36f, 0.52f, 0.7f, 1.0f})},
    {{.name = "Icon", .parent = "UI_Resource_Gold"}, Icon("ui2_ic_coin")},
    {{.name = "Icon", .parent = "UI_Resource_Elixir"}, Icon("ui2_ic_rice")},
    {{.name = "Icon", .parent = "UI_Resource_Dark"}, Icon("ui2_ic_silver")},
    {{.name = "Icon", .parent = "UI_Resource_Gem"}, Icon("ui2_ic_knb")},
    {{.name = "Icon", .parent = "UI_Resource_Xp"}, Icon("ui2_hud_ring")},
    {{.name = "ButtonAdd", .parent = "UI_Resource_Gem|UI_Shield"}, kMedal},
    {{.name = kKeptIcon, .parent = "ButtonAdd"}, Hide},
    {{.name = "Image", .parent = "ButtonAdd"}, Icon("ui2_ic_plus")},

    {{.name = "Button_Battle", .parent = "Elements"}, kLacquerPlate},
    {{.parent = "Button_Shop", .sprite = "*", .when = NotYetSkinned}, ShopButtonIcon},
    {{.name = "Button_Shop", .parent = "Elements"}, kWoodPlate},
    {{.name = "Button_Setting", .parent = "Elements"}, SettingsMedal},
    {{.name = "Button_Chat|Button_Reports|Button_ResShop|Button_Ranking", .parent = "Elements"},
     kMedal},
    {{.name = kKeptIcon, .parent = "Button_ResShop", .grandparent = "Elements"}, Hide},
    {{.name = kKeptIcon,
      .parent = "Button_Chat|Button_Reports|Button_Ranking",
      .grandparent = "Elements"},
     MedalIcon},

    {{.name = "ButtonCollect*", .parent = "Icons"}, Hide},
    {{.name = kKeptIcon, .parent = "ButtonCollect*"}, Icon("ui2_bubble")},
    {{.name = "BtnSect|BtnPve|BtnGear|BtnArmy|BtnShop",
      .parent = "Root1920",
      .under = "~ZARN_SliceHome"},
     kWoodPlate},
    {{.name = "Button", .grandparent = "Buttons", .under = "Options"}, kWoodPlate},
    {{.name = "Image", .parent = "Button", .grandparent = "ButtonUpgrade"}, UpgradeArrow},
};

// The star may stand inside a name: "Star*_Background" takes "Star1_Background". The bars' fills
// and tracks are tied to their canvas by `under`, at any depth, and not to a direct parent.
const Rules kBattle = {
    {{.name = "ButtonSurrender"}, Frame("ui2_btn", kPlateBorder, kWhite.WithAlpha(0.78f))},
    {{.name = "DamagePanel"}, Frame("ui2_panel", kPlateBorder, kWhite.WithAlpha(0.92f))},
    {{.name = "Star*_Background", .parent = "DamagePanel"}, Icon("ui2_star_e")},
    {{.name = "Button", .parent = "UI_BattleUnit*"}, kWoodPlate},

    {{.name = "Bg", .parent = "Skill*", .under = kCombatHud},
     Stretched("ui2_medal", kWhite.WithAlpha(0.97f))},
    {{.name = "HpBg|MpBg", .under = kCombatHud}, Frame("ui2_bar_track", kTrackBorder)},
    {{.name = "HpFill", .under = kCombatHud}, BarFill({0.78f, 0.25f, 0.18f, 1.0f})},
    {{.name = "MpFill", .under = kCombatHud}, BarFill({0.34f, 0.56f, 0.84f, 1.0f})},
    {{.name = "AutoBg", .under = kCombatHud}, Tint({0.2f, 0.4f, 0.28f, 0.95f})},

    {{.name = "HudBg", .under = "~ZARN_SliceBattleHud"},
     Frame("ui2_panel", kPlateBorder, kWhite.WithAlpha(0.86f))},
    {{.name = "HudEdge", .under = "~ZARN_SliceBattleHud"}, Hide},
};

// The order is the priority. The third set leads, so that its counters win over those of kHome.
// Rule() recognises that block by its address, so the array must hold pointers to the tables and
// not copies.
const std::array kBlocks{&kThirdSet, &kBySprite, &kScreens, &kHome, &kBattle};

}  // namespace

// Lists the third set's selectors too, whether or not that set is switched on.
std::vector<Selector> Skin::ImageSelectors() {
    std::vector<Selector> selectors;
    for (const Rules* block : kBlocks) {
        for (const ImageRule& rule : *block) {
            selectors.push_back(rule.where);
        }
    }
    return selectors;
}

void ZARN_UiSkin::Rule(Image& image) {
    const Place place(image.GetNode(), image.sprite);
    for (const Rules* block : kBlocks) {
        for (const ImageRule& rule : *block) {
            // A third-set rule that matches while the set is off is passed over and the search
            // goes on. The "Background" of "UI_Resource_Gold" gets BambooPlate when the set is on,
            // and kSlot from kHome when it is off.
            if (rule.where.Matches(place) && (block != &kThirdSet || ZARN_Ui3::On())) {
                rule.effect(image);
                return;
            }
        }
    }
}

// ---- The rules for labels

namespace {

const Skin::Selector kTimerTexts{.name = "Timer|TimerDescription", .parent = "Info"};
const Skin::Selector kDamageTexts{.name = "Text|Damage", .parent = "DamagePanel"};
const Skin::Selector kHomeBarTexts{.name = "Label",
                                   .parent = "BtnSect|BtnPve|BtnGear|BtnArmy|BtnShop",
                                   .under = "~ZARN_SliceHome"};

/// A board behind the battle's timer and the caption above it.
void EnsurePlaque(const LayoutRect& timer) {
    // A timer 200 wide and 50 high is first taken as 360 by 50, then grown to 468 by 95, and the
    // margin makes it 468 by 125. The rise of 18 moves the board up towards the caption.
    constexpr const char* kName = "~ZARN_UI2_plaque";
    constexpr Vec2 kRise{0, 18};
    constexpr float kNarrowestTimer = 360;
    constexpr Vec2 kGrowth{1.3f, 1.9f};
    constexpr Vec2 kMargin{0, 30};

    const Handle<Node> parent = timer.GetNode()->Parent();
    // The sweep comes by repeatedly, and the name marks a board that is already there. A rebuilt
    // parent without one gets a new board.
    if (parent->Find(kName)) {
        return;
    }
    const auto plaque =
        AddWidget<Image>(parent, kName, timer.GetPlacement(), ZARN_UiSkin::S("ui2_plaque"));
    plaque->color = kWhite.WithAlpha(0.9f);
    plaque->catchesPointer = false;
    plaque->GetNode()->SetAsFirstSibling();
    const Vec2 size{std::max(timer.SizeOffset().x, kNarrowestTimer), timer.SizeOffset().y};
    plaque->GetRect()->SetSizeOffset(size * kGrowth + kMargin);
    plaque->GetRect()->SetAnchoredPosition(timer.AnchoredPosition() + kRise);
}

void DressTimerText(Label& label) {
    // The colour doubles as the mark of a dressed label: the outline is set again only after
    // something has changed the colour.
    if (label.color != ZARN_UiSkin::CREAM) {
        label.color = ZARN_UiSkin::CREAM;
        label.SetOutline(0.22f, Color32{18, 12, 8, 235}.ToColor());
    }
    if (label.GetNode()->Name() == "Timer") {
        EnsurePlaque(*label.GetRect());
    }
}

}  // namespace

std::vector<Skin::Selector> Skin::LabelSelectors() {
    return {kTimerTexts, kDamageTexts, kHomeBarTexts};
}

// The place is made without a sprite, so a label selector must leave its sprite pattern empty or
// it would not match.
void ZARN_UiSkin::TextRule(Label& label) {
    const Skin::Place place(label.GetNode());
    if (kTimerTexts.Matches(place)) {
        DressTimerText(label);
    } else if (kDamageTexts.Matches(place)) {
        label.color = CREAM;
    } else if (kHomeBarTexts.Matches(place)) {
        label.color = GOLDTXT;
    }
}

}  // namespace Orvessa::Keepwright
