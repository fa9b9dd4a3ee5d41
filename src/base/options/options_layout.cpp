// The look of the options bar.
#include "base/options/ui_building_options.hpp"
#include "engine/ui/layout_groups.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr Vec2 kButtonSize{172, 156};
/// The hero's buttons take the bottom edge of the screen.
constexpr float kAboveBottom = 150;

// The pointers to members say which fields of `OptionsWidgets` a row of the table fills, so one
// loop can build all the buttons.
struct Option {
    Handle<Node> OptionsWidgets::* panel;
    Handle<Button> OptionsWidgets::* button;
    const char* name;
    const char* label;
    const char* icon;
};

using W = OptionsWidgets;
// The buttons are added to the row in this order. A new option needs its two fields in
// `OptionsWidgets` as well as a line here.
constexpr Option kOptions[] = {
    {&W::infoPanel, &W::infoButton, "ButtonInfo", "Thông tin", "ZARN_UI2/ui2_hud_info"},
    {&W::upgradePanel, &W::upgradeButton, "ButtonUpgrade", "Nâng cấp", "ZARN_UI2/ui2_ic_up"},
    {&W::instantPanel, &W::instantButton, "ButtonInstant", "Xong ngay", "Icons/time"},
    {&W::boostPanel, &W::boostButton, "ButtonBoost", "Tăng tốc", "ZARN_UI2/ui2_ic_play"},
    {&W::trainPanel, &W::trainButton, "ButtonTrain", "Huấn luyện", "ZARN_UI2/ui2_ic_pvp"},
    {&W::clanPanel, &W::clanButton, "ButtonClan", "Bang Hội", "ZARN_UI2/ui2_nav_quandoi"},
    {&W::spellPanel, &W::spellButton, "ButtonSpell", "Trận pháp", "Icons/spell_lightning"},
    {&W::researchPanel, &W::researchButton, "ButtonResearch", "Nghiên cứu", "Icons/research"},
    {&W::removePanel, &W::removeButton, "ButtonRemove", "Dọn bỏ", "ZARN_UI2/ui2_hud_tools"},
};

// The label takes the heights from 0.09 to 0.34 and the icon those from 0.36 to 0.88, so the two
// never overlap.
void AddOption(OptionsWidgets& widgets, Handle<Node> row, const Option& option) {
    const Handle<Node> panel = AddRect(row, option.name, Centered(kButtonSize));
    const Handle<Button> button = AddButton(panel, "Button", {}, "");
    AddIcon(button, "Image", Fractions({0.22f, 0.36f}, {0.78f, 0.88f}), Art(option.icon));
    AddLabel(button, "Text", Fractions({0.06f, 0.09f}, {0.94f, 0.34f}), option.label,
             {.size = 26, .color = Palette::INK});
    // `option.panel` is evaluated first, and `.*` then picks that field of `widgets`.
    widgets.*option.panel = panel;
    widgets.*option.button = button;
}

/// Rides on the top edge of its button.
CostTag AddPrice(Handle<Node> panel) {
    return AddCostTag(panel, "Cost", Placement::At(Anchor::kTop, {0, 12}, {132, 46}),
                      Art("Icons/gems"));
}

}  // namespace

Handle<UI_BuildingOptions> UI_BuildingOptions::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddScreen(canvas, "Options");
    // Seven buttons fit the width: 7 × 172 plus 6 gaps of 14 make 1288 of 1440. Eight would need
    // 1474.
    const Handle<Node> row = AddRect(
        screen.elements, "Buttons",
        Placement::At(Anchor::kBottom, {0, kAboveBottom}, {1440, kButtonSize.y}, Anchor::kBottom));
    row->Add<HorizontalLayout>(LinearOptions{.spacing = 14, .alignment = Anchor::kCenter});

    OptionsWidgets widgets;
    widgets._elements = screen.elements;
    for (const Option& option : kOptions) {
        AddOption(widgets, row, option);
    }
    // The prices have to follow the loop, which fills the panels they are attached to. Only the
    // removal hands on its icon besides its text.
    widgets.instantCost = AddPrice(widgets.instantPanel).text;
    widgets.boostCost = AddPrice(widgets.boostPanel).text;
    const CostTag removal = AddPrice(widgets.removePanel);
    widgets.removeCost = removal.text;
    widgets.removeCostIcon = removal.icon;
    // Comes last because the component receives the widgets when it is made, so every handle must
    // be filled by then.
    return screen.root->Add<UI_BuildingOptions>(widgets);
}

}  // namespace Orvessa::Keepwright
