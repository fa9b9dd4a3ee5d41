/*
 * Builds the home screen's counters, bars and buttons under one node and hands back their handles
 * in a HomeWidgets. BuildHomeWidgets sets the parent node first, and the Add functions then hang
 * their parts on it and fill in the fields. Labels for changing values start empty and bars get
 * their colour here; the figures are left to whoever holds the handles. HomeEdges sits on the same
 * node and goes over its direct children in every LateUpdate, so a widget added there later is
 * shifted too.
 */
#include "base/home/home_layout.hpp"

#include <map>

#include "engine/scene/node.hpp"
#include "engine/ui/layout_rect.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

/// For the block of the home screen's widgets, which lies in the middle of the safe area: moves the
/// upper ones up, and the lower ones down, by what a 4:3 screen has to spare.
class HomeEdges : public Component {
private:
    void LateUpdate() override;

    // A child met for the first time gets an entry of 0, meaning that it still stands where it was
    // built.
    std::map<Handle<LayoutRect>, float> moved_;  ///< upwards, in the block's units
};

// The shift is worked out afresh from the current sizes, so a turned or resized screen needs no
// call of its own. The node must carry a LayoutRect, since the result of Get is used unchecked.
void HomeEdges::LateUpdate() {
    constexpr float kSlack = 0.5f;
    const LayoutRect& block = *GetNode()->Get<LayoutRect>();
    const Rect onScreen = block.WorldRect();
    if (onScreen.height <= 0) {
        return;
    }
    // Block units per unit on screen: a block 1080 high that is shown 1200 high gives 0.9, so 100
    // to spare above become a shift of 90.
    const float pixel = block.Height() / onScreen.height;
    const Rect safe = ZARN_SafeArea::Rect();
    // Where the block reaches past the safe area there is nothing to spare, and max keeps the
    // shift from pulling widgets inwards.
    const float above = std::max(0.0f, safe.Top() - onScreen.Top()) * pixel;
    const float below = std::max(0.0f, onScreen.y - safe.y) * pixel;
    for (const Handle<Node>& child : GetNode()->Children()) {
        const Handle<LayoutRect> rect = child->Get<LayoutRect>();
        if (!rect || rect->AnchorMin() != rect->AnchorMax()) {
            continue;  // it fills the block
        }
        float& moved = moved_[rect];
        const Vec2 own = rect->AnchoredPosition() - Vec2(0, moved);
        // The widget's middle, measured from the block's middle. Anchored at the top of a block
        // 1000 high, with a centred pivot and own.y at -100, it is -100 + 500 = 400, so the widget
        // goes up. Using the unshifted position keeps a widget from changing sides because of its
        // own shift.
        const float middle = own.y + (0.5f - rect->Pivot().y) * rect->Height() +
                             (rect->AnchorMin().y - 0.5f) * block.Height();
        const float wanted = middle > 0 ? above : -below;
        if (std::abs(wanted - moved) > kSlack) {
            moved = wanted;
            rect->SetAnchoredPosition(own + Vec2(0, wanted));
        }
    }
}

constexpr Edges kFirstResource = Edges::Sized(1476, 24, 420, 66);
constexpr float kResourceGap = 20;
constexpr float kMedalSide = 96;

/// A tube with a number on it.
struct Counter {
    Handle<Node> root;
    // Level marks hang from this and not from the root, so their shares follow the tube when its
    // ends change.
    Handle<Node> background;
    Handle<Label> text;
};

// Just the name, place and icon need to be given; the defaults suit a counter with its icon at the
// left.
struct CounterLook {
    const char* name;
    Edges place;
    const char* icon;
    // Where the tube begins and ends, as shares of the width.
    float left = 0.09f;
    float right = 0.98f;
    bool iconAtRight = false;
};

Counter AddCounter(Handle<Node> elements, const CounterLook& look) {
    const Handle<Node> root = AddRect(elements, look.name, look.place);
    const Handle<Node> tube =
        AddWidget<Image>(root, "Background", Fractions({look.left, 0}, {look.right, 1}),
                         Art("ZARN_UI3/ui3_tube_a"), ImageType::Sliced);
    ZARN_NoTheme::Mark(tube);
    // A left icon is a square a fifth taller than the counter, 74.4 for a height of 62, so it
    // stands out above and below the tube.
    const float side = look.place.Height() * 1.2f;
    const Placement icon = look.iconAtRight
                               ? Fractions({0.83f, 0.06f}, {1, 0.94f})
                               : Placement::At(Anchor::kLeft, {0, 0}, Vec2(side), Anchor::kLeft);
    AddIcon(root, "Icon", icon, Art(look.icon));
    // The text keeps clear of the icon on either side: it ends at 0.81 before a right icon that
    // begins at 0.83, or stops 0.05 short of the tube's end.
    const Placement text = look.iconAtRight
                               ? Fractions({0.15f, 0.16f}, {0.81f, 0.84f})
                               : Fractions({0.21f, 0.16f}, {look.right - 0.05f, 0.84f});
    return {.root = root,
            .background = tube,
            .text = AddLabel(root, "Text", text, "",
                             {.align = look.iconAtRight ? TextAlign::Right : TextAlign::Center,
                              .color = Palette::INK,
                              .outlined = true})};
}

Handle<Image> AddLevelMark(const Counter& counter, Color color) {
    const auto fill =
        AddWidget<Image>(counter.background, "Image", Fractions({0.06f, 0.27f}, {0.94f, 0.35f}),
                         Art("ZARN_UI3/ui3_tubefill"));
    fill->SetFill({});
    fill->color = color;
    return fill;
}

// Hangs from the counter's root, so it can stand beside the tube and not just on it.
Handle<Button> AddPlus(const Counter& counter, const Placement& placement) {
    const Handle<Button> button =
        AddPictureButton(counter.root, "ButtonAdd", placement, Art("ZARN_UI2/ui2_medal"));
    AddIcon(button, "Image", Fractions(Vec2(0.22f), Vec2(0.78f)), Art("ZARN_UI2/ui2_ic_plus"));
    return button;
}

void AddResources(HomeWidgets& widgets) {
    using W = HomeWidgets;
    // The member pointers tie each row to the label and bar it fills, so one loop serves the four
    // resources and a new one needs a row here and its two fields.
    const struct {
        const char* name;
        const char* icon;
        Color color;
        Handle<Label> W::* text;
        Handle<Image> W::* bar;
    } resources[] = {
        {"UI_Resource_Gold", "Icons/gold", Color::Hex(0xd99e33), &W::_goldText, &W::_goldBar},
        {"UI_Resource_Elixir", "Icons/elixir", Color::Hex(0x73a840), &W::_elixirText,
         &W::_elixirBar},
        {"UI_Resource_Dark", "Icons/dark", Color::Hex(0x9ea8b8), &W::_darkText, &W::_darkBar},
        {"UI_Resource_Gem", "Icons/gems", Color::Hex(0xe6b833), &W::_gemsText, &W::_gemsBar},
    };
    int row = 0;
    for (const auto& resource : resources) {
        const Counter counter =
            AddCounter(widgets._elements, {.name = resource.name,
                                           .place = kFirstResource.Row(row++, kResourceGap),
                                           .icon = resource.icon,
                                           .left = 0.13f,
                                           .right = 0.9f,
                                           .iconAtRight = true});
        widgets.*resource.text = counter.text;
        widgets.*resource.bar = AddLevelMark(counter, resource.color);
        // The button fills the width up to 0.13, where the tube begins; change the two together.
        const Handle<Button> plus = AddPlus(counter, Fractions({0, 0.16f}, {0.13f, 0.84f}));
        // The gem and dark rows have a field for their button. The others share a list in the
        // order of the table, gold at 0 and elixir at 1, so reordering the rows changes what an
        // index there means.
        if (resource.text == &W::_gemsText) {
            widgets._addGemsButton = plus;
        } else if (resource.text == &W::_darkText) {
            widgets.addSilverButton = plus;
        } else {
            widgets.resourceAddButtons.push_back(plus);
        }
    }
}

void AddProfile(HomeWidgets& widgets) {
    const Handle<Node> elements = widgets._elements;
    widgets._usernameText =
        AddLabel(elements, "Username", Edges{112, 8, 424, 48}, "",
                 {.align = TextAlign::Left, .color = Palette::INK, .outlined = true});
    // A player's name is no text of the game: it must not be translated, and tags typed into it
    // should show as plain characters. A long one is cut off with an ellipsis.
    widgets._usernameText->GetNode()->Add<Untranslated>();
    widgets._usernameText->SetOutline(0.4f, Palette::BG);
    widgets._usernameText->SetRichText(false);
    widgets._usernameText->SetOverflow(TextOverflow::Ellipsis);

    const Counter experience = AddCounter(elements, {.name = "UI_Resource_Xp",
                                                     .place = Edges::Sized(24, 46, 400, 62),
                                                     .icon = "ZARN_UI2/ui2_hud_ring"});
    widgets._xpText = experience.text;
    widgets._xpBar = AddLevelMark(experience, Color::Hex(0xa8703d));
    // Looked up by the name that AddCounter gives its icon, so renaming it there breaks this line.
    // The level thus stands inside the ring.
    widgets._levelText = AddLabel(experience.root->Find("Icon"), "Level", Placement::Inset(10, 10),
                                  "", {.size = 34, .color = kWhite, .outlined = true});
    // This counter has neither bar nor button, so its text is all that is kept.
    widgets._trophiesText = AddCounter(elements, {.name = "UI_Resource_Trophie",
                                                  .place = Edges::Sized(24, 128, 400, 58),
                                                  .icon = "Template/Trophy",
                                                  .right = 0.74f})
                                .text;
}

void AddTownCounters(HomeWidgets& widgets) {
    constexpr Edges kBuilders = Edges::Sized(650, 28, 250, 62);
    widgets._buildersText =
        AddCounter(widgets._elements,
                   {.name = "UI_Builders", .place = kBuilders, .icon = "Template/Pick axe"})
            .text;
    // The tube ends at 0.86 of 340, about 292, which leaves room for the plus: 46 wide against the
    // right edge, it begins at 294.
    const Counter shield = AddCounter(widgets._elements, {.name = "UI_Shield",
                                                          .place = Edges::Sized(940, 28, 340, 62),
                                                          .icon = "Template/shield_1",
                                                          .right = 0.86f});
    widgets._shieldText = shield.text;
    widgets._addShieldButton =
        AddPlus(shield, Placement::At(Anchor::kRight, {0, 0}, Vec2(46), Anchor::kRight));
}

// The button's own text stays empty, and a separate label carries the caption. That label ends at
// 0.3 of the height, where the picture begins.
Handle<Button> AddCornerButton(Handle<Node> elements, const char* name, float left,
                               const char* icon, const char* label, bool primary) {
    const Handle<Button> button =
        AddButton(elements, name, Edges::Sized(left, 872, 192, 184), "", {.primary = primary});
    AddIcon(button, "Icon", Fractions({0.16f, 0.3f}, {0.84f, 0.92f}), Art(icon));
    AddLabel(button, "Text", Fractions({0.06f, 0.07f}, {0.94f, 0.3f}), label,
             {.size = 29, .color = Palette::INK, .outlined = true});
    return button;
}

void AddButtons(HomeWidgets& widgets) {
    const Handle<Node> elements = widgets._elements;
    widgets._battleButton = AddCornerButton(elements, "Button_Battle", 24,
                                            "ZARN_UI2/ui2_attack_swords", "Xuất chiến", true);
    // 1704 + 192 ends at 1896, the same line as the right medals (1800 + 96) and the resource
    // counters (1476 + 420).
    widgets._shopButton = AddCornerButton(elements, "Button_Shop", 1704,
                                          "ZARN_UI2/ui2_good_build_art", "Cửa hàng", false);

    // Medals in two columns, counted upward from the corner buttons.
    const auto medal = [](float left, int index) {
        // The negative row counts upward. Index 0 ends at 760 + 96 = 856, just above the corner
        // buttons at 872.
        return Edges::Sized(left, 760, kMedalSide, kMedalSide).Row(-index, 14);
    };
    // The mark for new reports is no child of this medal but is placed by its own numbers over the
    // corner, so moving one means moving the other.
    widgets._battleReportsButton =
        AddThemedButton(elements, "Button_Reports", medal(24, 0), Art("Icons/reports"));
    widgets._chatButton = AddThemedButton(elements, "Button_Chat", medal(24, 1), Art("Icons/chat"));
    // The events' icons stand beside this and the settings, and must be clear of each other.
    widgets._rankingButton =
        AddThemedButton(elements, "Button_Ranking", Edges::Sized(1800, 512, kMedalSide, kMedalSide),
                        Art("Icons/ranking"));
    widgets._settingsButton =
        AddPictureButton(elements, "Button_Setting", medal(1800, 0), Art("ZARN_UI2/ui2_medal"));
    AddIcon(widgets._settingsButton, "~ZARN_SetIcon", Fractions(Vec2(0.21f), Vec2(0.79f)),
            Art("ZARN_UI2/ui2_ic_settings"));
    // The premium shop puts its own picture and name on it.
    widgets._buyResourceButton =
        AddPictureButton(elements, "Button_ResShop", medal(1800, 1), Art("ZARN_UI2/ui2_medal"));

    // Beside its button, which the theme would take for one with a text.
    widgets._battleReportsNew = AddNewMark(elements, "ReportsNew", Edges::Sized(90, 754, 38, 38));
}

}  // namespace

HomeWidgets BuildHomeWidgets(Handle<Node> elements) {
    HomeWidgets widgets;
    // Must come before the Add functions, which take their parent from this field.
    widgets._elements = elements;
    // May be added while the node is still empty, since it reads the children anew in each
    // LateUpdate.
    elements->Add<HomeEdges>();
    AddProfile(widgets);
    AddTownCounters(widgets);
    AddResources(widgets);
    AddButtons(widgets);
    return widgets;
}

}  // namespace Orvessa::Keepwright
