// The template parts that take input.
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "ui/template_parts.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright::Template {

// Kit::Btn gets an empty text at size 0, since a label that is wanted comes from AddLabel, which
// also gives it the theme's format. An empty label adds no child at all.
Handle<Button> AddButton(Handle<Node> parent, std::string name, const Placement& placement,
                         std::string_view label, const ButtonOptions& options) {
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
    // Unlike the image of AddPictureButton, this one is left unmarked, so the sweep can reach the
    // button: ThemeStyle moves the picture to a child and puts a plate in its place.
    const auto image = AddWidget<Image>(parent, std::move(name), placement, std::move(picture));
    return Kit::Clickable(image, std::move(onClick));
}

Handle<Button> AddPictureButton(Handle<Node> parent, std::string name, const Placement& placement,
                                Ref<Sprite> picture, Action onClick) {
    // AddIcon marks the picture with ZARN_NoTheme before it becomes clickable, which keeps the
    // sweep from dressing the button.
    return Kit::Clickable(AddIcon(parent, std::move(name), placement, std::move(picture)),
                          std::move(onClick));
}

Handle<Button> AddIconButton(Handle<Node> parent, std::string name, const Placement& placement,
                             Ref<Sprite> icon, Action onClick) {
    const Handle<Button> button = AddPictureButton(parent, std::move(name), placement,
                                                   Art("ZARN_UI2/ui2_medal"), std::move(onClick));
    // The icon covers the middle 58% of each side: on a medal 100 wide it runs from 21 to 79.
    AddIcon(button, "Icon", Fractions(Vec2(0.21f), Vec2(0.79f)), std::move(icon));
    return button;
}

Handle<InputField> AddInput(Handle<Node> parent, std::string name, const Placement& placement,
                            std::string_view placeholder, int characterLimit) {
    constexpr float kSize = 30;
    const Handle<Node> well = AddPlate(parent, std::move(name), placement, Plate::Slot);
    // AddPlate marks a Card but not a Slot, so the well has to be marked here.
    ZARN_NoTheme::Mark(well);
    const Handle<Node> area = AddRect(well, "Area", Placement::Inset(20, 6));
    // The field sits on the well, while its texts lie in the smaller area, 20 in from the sides
    // and 6 from top and bottom.
    const Handle<InputField> field = well->Add<InputField>();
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
    if (options.cell) {
        // One count is fixed and the other left at 0. With three lines, an upright grid gets 3
        // columns and 0 rows, a sideways one 0 columns and 3 rows. Sideways, a count of 0 is
        // raised to 1, so that the two are not both 0.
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
    // The content is fitted along the scrolling axis only; its breadth is not taken from the
    // items.
    content->Add<SizeFitter>(FitOptions{.width = !upright, .height = upright});
    return list;
}

}  // namespace Orvessa::Keepwright::Template
