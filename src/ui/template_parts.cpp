#include "ui/template_parts.hpp"

#include "services/resources/res.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright::Template {
namespace {

/// How far a veil reaches beyond the reference layout, to cover the widest and tallest screens.
constexpr float kOvershoot = 4000;
constexpr Color kBackdrop{0.07f, 0.06f, 0.05f, 0.97f};
constexpr Color kCardTint{0.58f, 0.52f, 0.46f, 1.0f};
constexpr Color kTextOutline = Color::Hex(0x120C08, 0.92f);
constexpr float kOutlineWidth = 0.22f;

const char* PathOf(Plate plate) {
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
    dim->GetRect()->Place(Placement::Inset(-kOvershoot, -kOvershoot));
    return dim;
}

Handle<Image> AddBackdrop(Handle<Node> elements) {
    return AddWidget<Image>(elements, "Image", Placement::Inset(-kOvershoot, -kOvershoot),
                            kBackdrop);
}

Handle<Image> AddPlate(Handle<Node> parent, std::string name, const Placement& placement,
                       Plate plate) {
    const auto image =
        AddWidget<Image>(parent, std::move(name), placement, Art(PathOf(plate)), ImageType::Sliced);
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
    return AddLabel(board, "Title", Placement::Inset(70, 12), title,
                    {.size = 40, .color = ThemeStyle::CREAM, .outlined = true});
}

Window AddWindow(Handle<Node> elements, const WindowOptions& options) {
    constexpr float kTitleWidth = 680;
    constexpr float kTitleHeight = 92;
    constexpr float kCloseSide = 88;
    if (options.dimmed) {
        AddDim(elements);
    }
    const Handle<Node> panel = AddPlate(elements, "Panel", Centered(options.size), options.plate);
    const Vec2 titleSize{std::min(kTitleWidth, options.size.x - 2 * kCloseSide), kTitleHeight};
    return {
        .panel = panel,
        .body = AddRect(panel, "Body", {.offsetMin = {48, 44}, .offsetMax = {-48, -72}}),
        .title = AddTitle(panel, Placement::At(Anchor::kTop, {0, -6}, titleSize), options.title),
        .close = AddPictureButton(panel, "ButtonClose",
                                  Placement::At(Anchor::kTopRight, {-18, -18}, Vec2(kCloseSide)),
                                  Art("ZARN_UI2/ui2_hud_close"))};
}

Handle<Label> AddLabel(Handle<Node> parent, std::string name, const Placement& placement,
                       std::string_view text, const LabelOptions& options) {
    const Handle<Label> label =
        Kit::Text(parent, std::move(name), text, options.size, kWhite, options.align, placement);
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
    ZARN_NoTheme::Mark(icon);
    return icon;
}

Handle<Image> AddBar(Handle<Node> parent, std::string name, const Placement& placement,
                     BarColor color) {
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
    const float side = root->Height();
    Kit::Panel(root, "Image", "zarn_plate_inner", {});
    const Placement leftEnd = Placement::At(Anchor::kLeft, {6, 0}, Vec2(side - 8), Anchor::kLeft);
    return {.root = root,
            .icon = AddIcon(root, "Icon", leftEnd, std::move(icon)),
            .text = AddLabel(root, "Text", {.offsetMin = {side, 2}, .offsetMax = {-12, -2}}, "",
                             {.color = ThemeStyle::GOLD})};
}

}  // namespace Orvessa::Keepwright::Template
