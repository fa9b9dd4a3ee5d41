/*
 * Builds the screens' parts by layering the kit's plain widgets with sprites, theme styling and
 * ZARN_NoTheme marks. Larger parts are made from smaller ones: a window is a dim, a plate, a title
 * and a closing button, and an icon button is a picture button with an icon inside. Text made by
 * AddLabel goes through ThemeStyle::Apply at once, whereas pictures made by AddIcon are marked so
 * that the later sweep passes over them. The builders keep no state; what they make hangs under
 * the given parent, and the caller gets handles to it.
 */
#include "ui/template_parts.hpp"

#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "services/resources/res.hpp"
#include "ui/skin/skin_effects.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright::Template {
namespace {

/// How far a veil reaches beyond the reference layout, to cover the widest and tallest screens.
constexpr float kOvershoot = 4000;
constexpr Color kCardTint{0.58f, 0.52f, 0.46f, 1.0f};
constexpr Color kTextOutline = Color::Hex(0x120C08, 0.92f);
constexpr float kOutlineWidth = 0.22f;

const char* PathOf(Plate plate) {
    // The paths stand in the order of Plate, so Plate::Slot, which is 3, gives
    // "ZARN/zarn_panel_slot". A new plate needs its path at the same position; without one, at()
    // throws. The result points to a string literal and so outlives the local array.
    constexpr std::array kPaths{"ZARN/zarn_panel_wood", "ZARN/zarn_panel_paper",
                                "ZARN_UI3/ui3_card_frame", "ZARN/zarn_panel_slot",
                                "ZARN/zarn_plate_inner"};
    return kPaths.at(static_cast<std::size_t>(plate));
}

}  // namespace

Ref<Sprite> Art(std::string_view path) {
    return ZARN_Res::Load<Sprite>(path);
}

ScreenRoot AddScreen(Handle<Node> canvas, std::string name) {
    const Handle<Node> root = AddRect(canvas, std::move(name));
    return {.root = root, .elements = Kit::SafeLayer(root)};
}

Handle<Image> AddDim(Handle<Node> elements, float alpha) {
    const Handle<Image> dim = Kit::Veil(elements, "Dim", kBlack.WithAlpha(alpha));
    // The elements are fitted to the safe area, so a veil of their size would leave the rest of
    // the screen bare. The negative inset moves every edge outwards: 1920 x 1080 becomes 9920 x
    // 9080.
    dim->GetRect()->Place(Placement::Inset(-kOvershoot, -kOvershoot));
    return dim;
}

ScreenRoot AddPage(Handle<Node> canvas, std::string name) {
    const ScreenRoot page = AddScreen(canvas, std::move(name));
    // Opening the page takes no more than activating the elements again, as the root is left
    // active.
    page.elements->SetActive(false);
    return page;
}

Handle<Image> AddBackdrop(Handle<Node> elements) {
    // The name matters: "image" is one of the words by which ThemeStyle::LooksLikeIcon spares a
    // picture, whatever its size, so the sweep does not turn the backdrop into a plate.
    return AddWidget<Image>(elements, "Image", Placement::Inset(-kOvershoot, -kOvershoot),
                            Skin::kBackdrop);
}

Handle<Image> AddPlate(Handle<Node> parent, std::string name, const Placement& placement,
                       Plate plate) {
    const auto image =
        AddWidget<Image>(parent, std::move(name), placement, Art(PathOf(plate)), ImageType::Sliced);
    // The card's picture is ui3_card_frame, without the zarn_ prefix by which the theme knows its
    // own. Unmarked, a card with a name like "Frame" could be given another sprite and have its
    // tint reset to white.
    if (plate == Plate::Card) {
        image->color = kCardTint;
        ZARN_NoTheme::Mark(image);
    }
    return image;
}

Handle<Label> AddTitle(Handle<Node> parent, const Placement& placement, std::string_view title) {
    const auto board = AddWidget<Image>(parent, "TitleBoard", placement,
                                        Art("ZARN_UI3/ui3_title_plate"), ImageType::Sliced);
    ZARN_NoTheme::Mark(board);
    // The insets come off both ends: on a board of 680 x 92 the text has 540 x 68.
    return AddLabel(board, "Title", Placement::Inset(70, 12), title,
                    {.size = 40, .color = ThemeStyle::CREAM, .outlined = true});
}

Window AddWindow(Handle<Node> elements, const WindowOptions& options) {
    constexpr float kTitleWidth = 680;
    constexpr float kTitleHeight = 92;
    constexpr float kCloseSide = 88;
    if (options.dimmed) {
        // The dim is made before the panel, so that the panel is the later sibling and lies over
        // it.
        AddDim(elements);
    }
    const Handle<Node> panel = AddPlate(elements, "Panel", Centered(options.size), options.plate);
    // The title stays clear of the closing button by giving up its width on both sides, which
    // keeps it centred. A window 1400 wide has room for the full 680; one 800 wide leaves 800 -
    // 176 = 624. The window must be wider than 176 for any title to remain.
    const Vec2 titleSize{std::min(kTitleWidth, options.size.x - 2 * kCloseSide), kTitleHeight};
    // The members are built in the order written, so the closing button comes after the title
    // board among the panel's children. For the default 1400 x 860 the body is 1304 x 744.
    return {
        .panel = panel,
        .body = AddRect(panel, "Body", {.offsetMin = {48, 44}, .offsetMax = {-48, -72}}),
        .title = AddTitle(panel, Placement::At(Anchor::kTop, {0, -6}, titleSize), options.title),
        .close = AddClose(panel, Placement::At(Anchor::kTopRight, {-18, -18}, Vec2(kCloseSide)),
                          options.page)};
}

Handle<Button> AddClose(Handle<Node> page, const Placement& placement, Stage::Panel panel) {
    const Handle<Button> button =
        AddPictureButton(page, "ButtonClose", placement, Art("ZARN_UI2/ui2_hud_close"));
    // The stage gets a callback that clicks the button instead of hiding the page itself, so
    // closing by key and by pointer run the same handlers, including those connected later.
    page->Add<Stage::Page>([button] { button->OnClick({}); }, panel);
    return button;
}

Handle<Label> AddLabel(Handle<Node> parent, std::string name, const Placement& placement,
                       std::string_view text, const LabelOptions& options) {
    const Handle<Label> label =
        Kit::Text(parent, std::move(name), text, options.size, kWhite, options.align, placement);
    // This has to come before the options are applied, because it sets a colour chosen from the
    // names of the label and the nodes above it. A colour in the options then replaces that
    // choice; without one, value_or keeps it.
    ThemeStyle::Apply(*label);
    label->color = options.color.value_or(label->color);
    label->SetWrap(options.wrap);
    if (options.outlined) {
        label->SetOutline(kOutlineWidth, kTextOutline);
    }
    return label;
}

Handle<Image> AddIcon(Handle<Node> parent, std::string name, const Placement& placement,
                      Ref<Sprite> sprite) {
    const Handle<Image> icon = Kit::Raw(parent, std::move(name), std::move(sprite), placement);
    // Without the mark, the sweep could take a picture for a bar or a plate and replace its
    // sprite.
    ZARN_NoTheme::Mark(icon);
    return icon;
}

Handle<Node> AddNewMark(Handle<Node> parent, std::string name, const Placement& placement) {
    const Handle<Image> mark =
        AddIcon(parent, std::move(name), placement, Art("Template/BTN_RED_CIRCLE_OUT"));
    AddLabel(mark, "Text", {}, "!", {.size = 24, .color = kWhite});
    // The whole node is hidden, so the "!" goes with the circle; the caller activates it when
    // there is something to show.
    mark->GetNode()->SetActive(false);
    return mark;
}

Handle<Image> AddBar(Handle<Node> parent, std::string name, const Placement& placement,
                     BarColor color) {
    // In the order of BarColor: Green takes the elixir bar and Red the son bar. A colour added to
    // the enum needs an entry here, or at() throws.
    constexpr std::array kFills{"zarn_bar_gold", "zarn_bar_elixir", "zarn_bar_son"};
    const Handle<Image> track = Kit::Panel(parent, std::move(name), "zarn_bar_bg", placement);
    const Handle<Image> fill = Kit::Panel(track, "Fill", kFills.at(static_cast<std::size_t>(color)),
                                          Placement::Inset(6, 5));
    fill->SetFill({});
    return fill;
}

CostTag AddCostTag(Handle<Node> parent, std::string name, const Placement& placement,
                   Ref<Sprite> icon) {
    const Handle<LayoutRect> root = AddRect(parent, std::move(name), placement);
    // The height is read once, right after the rect is made, so the placement must already give it
    // one. At a height of 56 the icon is 48 square and the text begins at 56; a later change of
    // height moves neither.
    const float side = root->Height();
    Kit::Panel(root, "Image", "zarn_plate_inner", {});
    const Placement leftEnd = Placement::At(Anchor::kLeft, {6, 0}, Vec2(side - 8), Anchor::kLeft);
    return {.root = root,
            .icon = AddIcon(root, "Icon", leftEnd, std::move(icon)),
            .text = AddLabel(root, "Text", {.offsetMin = {side, 2}, .offsetMax = {-12, -2}}, "",
                             {.color = ThemeStyle::GOLD})};
}

Handle<Button> AddButton(Handle<Node> parent, std::string name, const Placement& placement,
                         std::string_view label, const ButtonOptions& options) {
    // options is const and may be shared between buttons, so onClick is passed on without being
    // moved.
    const Handle<Button> button =
        Kit::Btn(parent, std::move(name), "", 0, placement, options.primary, options.onClick);
    if (!label.empty()) {
        AddLabel(button, "Text", Placement::Inset(16, 6), label,
                 {.size = options.size, .color = ThemeStyle::CREAM});
    }
    return button;
}

Handle<Button> AddThemedButton(Handle<Node> parent, std::string name, const Placement& placement,
                               Ref<Sprite> picture, Action onClick) {
    // If the picture's name begins with zarn_, ThemeStyle takes the button for one already dressed
    // and leaves it as it is.
    const auto image = AddWidget<Image>(parent, std::move(name), placement, std::move(picture));
    return Kit::Clickable(image, std::move(onClick));
}

Handle<Button> AddPictureButton(Handle<Node> parent, std::string name, const Placement& placement,
                                Ref<Sprite> picture, Action onClick) {
    return Kit::Clickable(AddIcon(parent, std::move(name), placement, std::move(picture)),
                          std::move(onClick));
}

Handle<Button> AddIconButton(Handle<Node> parent, std::string name, const Placement& placement,
                             Ref<Sprite> icon, Action onClick) {
    const Handle<Button> button = AddPictureButton(parent, std::move(name), placement,
                                                   Art("ZARN_UI2/ui2_medal"), std::move(onClick));
    // AddIcon marks the icon on its own account, as AddPictureButton did the medal.
    AddIcon(button, "Icon", Fractions(Vec2(0.21f), Vec2(0.79f)), std::move(icon));
    return button;
}

Handle<InputField> AddInput(Handle<Node> parent, std::string name, const Placement& placement,
                            std::string_view placeholder, int characterLimit) {
    constexpr float kSize = 30;
    const Handle<Node> well = AddPlate(parent, std::move(name), placement, Plate::Slot);
    ZARN_NoTheme::Mark(well);
    const Handle<Node> area = AddRect(well, "Area", Placement::Inset(20, 6));
    const Handle<InputField> field = well->Add<InputField>();
    // Both texts come straight from the kit with their colours, not through AddLabel, so the
    // theme's choice by name does not replace the dimmed placeholder here.
    field->Attach({.viewport = area,
                   .text = Kit::Text(area, "Text", "", kSize, ThemeStyle::TXT, TextAlign::Left, {}),
                   .placeholder = Kit::Text(area, "Placeholder", placeholder, kSize,
                                            Palette::DIM.WithAlpha(0.7f), TextAlign::Left, {})});
    field->SetCharacterLimit(characterLimit);
    return field;
}

Handle<ScrollView> AddList(Handle<Node> parent, std::string name, const Placement& placement,
                           const ListOptions& options) {
    const Handle<ScrollView> list = AddScrollView(parent, std::move(name), placement, options.axis);
    constexpr float kWheelStep = 120;  // about a row, or half a card
    list->wheelStep = kWheelStep;
    const Handle<Node> content = list->content;
    const bool upright = options.axis == kVertical;
    // Whether a cell size is present decides for the grid, and lines counts only there; a plain
    // list ignores it.
    if (options.cell) {
        content->Add<GridLayout>(GridOptions{.cellSize = *options.cell,
                                             .spacing = Vec2(options.spacing),
                                             .alignment = upright ? Anchor::kTop : Anchor::kLeft,
                                             .columns = upright ? options.lines : 0,
                                             .rows = upright ? 0 : std::max(options.lines, 1)});
    } else if (upright) {
        content->Add<VerticalLayout>(
            LinearOptions{.spacing = options.spacing, .controlWidth = true, .expandWidth = true});
    } else {
        content->Add<HorizontalLayout>(
            LinearOptions{.spacing = options.spacing, .controlHeight = true, .expandHeight = true});
    }
    // Fitting the breadth as well would work against the layouts above, which stretch the items
    // across the list.
    content->Add<SizeFitter>(FitOptions{.width = !upright, .height = upright});
    return list;
}

}  // namespace Orvessa::Keepwright::Template
