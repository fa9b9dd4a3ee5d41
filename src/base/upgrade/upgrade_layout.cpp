// The look of the upgrade panel: the icon at the left, the costs at the right, and room for the
// preview box between them.
#include "base/upgrade/ui_building_upgrade.hpp"
#include "engine/ui/layout_groups.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

// In the window, whose top edge lies 180 below the screen's.
constexpr Vec2 kWindow{1400, 720};
// Centred in the window, like the button: (420 + 980) / 2 = 700, half of 1400.
constexpr Edges kTitle{420, 58, 980, 106};
// A square of 340, and its top at 120 is also where the first cost's caption begins, 26 above the
// column's 146.
constexpr Edges kPicture{56, 120, 396, 460};
// Ends 56 before the window's right edge, as the picture starts 56 after the left one. Five rows
// and four gaps take 5 × 56 + 4 × 32 = 408 of the 414 in height.
constexpr Edges kCosts{984, 146, 1344, 560};
// Runs below both the picture, which ends at 460, and the preview box: from 120, at its greatest
// height of 300, that reaches 420. It stops 28 short of the costs.
constexpr Edges kNotice{56, 482, 956, 560};
constexpr Edges kButton{510, 582, 890, 678};
constexpr Vec2 kCostRow{kCosts.Width(), 56};
/// Between two costs: room for a caption.
constexpr float kCostSpacing = 32;

void AddPicture(UpgradeWidgets& widgets, Handle<Node> panel) {
    AddPlate(panel, "Frame", kPicture, Plate::Slot);
    Kit::Box(panel, "Glow", "zarn_fx_glow", kPicture.Inset(12, 12), Kit::GOLD.WithAlpha(0.35f));
    // Kept among the widgets, so the picture can return to it when a building has no icon.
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
    // Assigned before AddCosts is called, which reads it as the parent of the column.
    widgets._detailsPanel = details;
    widgets._titleLevel = AddLabel(details, "Level", kTitle, "", {.size = 34, .color = Kit::GOLD});
    AddCosts(widgets);
    widgets._townHallRequiredPanel = AddPlate(details, "Required", kNotice, Plate::Well);
    widgets._townHallRequiredText =
        AddLabel(widgets._townHallRequiredPanel, "Text", Placement::Inset(20, 6), "",
                 {.size = 28, .color = Palette::NO, .wrap = true});
    widgets._upgradeButton =
        AddButton(details, "ButtonConfirm", kButton, "Nâng cấp", {.primary = true, .size = 38});
}

}  // namespace

Handle<UI_BuildingUpgrade> UI_BuildingUpgrade::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddScreen(canvas, "Upgrade");
    const Window window = AddWindow(screen.elements, {.title = "", .size = kWindow});

    UpgradeWidgets widgets;
    widgets._elements = screen.elements;
    widgets._closeButton = window.close;
    widgets._titleBuilding = window.title;
    AddPicture(widgets, window.panel);
    AddDetails(widgets, window.panel);
    // Shares the button's place but not its parent, so it can be shown while the details are
    // hidden.
    widgets._maxLevelPanel =
        AddLabel(window.panel, "MaxLevel", kButton, "Cấp tối đa", {.size = 44, .color = Kit::GOLD});
    // The widgets are copied into the component, so they must be complete by now.
    return screen.root->Add<UI_BuildingUpgrade>(widgets);
}

}  // namespace Orvessa::Keepwright
