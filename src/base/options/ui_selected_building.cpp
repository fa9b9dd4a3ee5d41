#include "base/options/ui_selected_building.hpp"

#include "base/building/building.hpp"
#include "base/widgets/world_anchor.hpp"
#include "engine/platform/screen.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kTextLift = 0.85f;      ///< of the box's height
constexpr float kBelowTopBars = 0.92f;  ///< of the screen's

}  // namespace

Handle<UI_SelectedBuilding> UI_SelectedBuilding::Build(Handle<Node> parent) {
    const auto widget = AddWidget<UI_SelectedBuilding>(parent, "SelectedBuilding");
    widget->buildingNameHeight = 0.04f;
    widget->_elements = AddRect(widget, "Shown");
    widget->_elements->SetActive(false);
    widget->_buildingName = AddRect(widget->_elements, "Name", {.anchorMax = Anchor::kBottomLeft});
    // The text stands on top of its box, clear of the roof and of a collect button.
    widget->_buildingNameText =
        Template::AddLabel(widget->_buildingName, "Text", Fractions({0, kTextLift}, {1, 2}), "",
                           {.align = TextAlign::Bottom, .color = Palette::INK, .outlined = true});
    widget->_buildingNameText->SetAutoSize(false);
    widget->_buildingNameText->SetOutline(0.36f, Palette::BG);
    return widget;
}

void UI_SelectedBuilding::LateUpdate() {
    constexpr float kTextHeight = 0.03f;  ///< of the screen's: readable at every zoom
    if (!Building::selectedInstanse) {
        return;
    }
    buildingNameSize = SizeOnScreen(buildingNameHeight, buildingNameAspect);
    const Vec2 size = buildingNameSize * TownMagnification();
    _buildingName->SetSize(size);
    const Vec2 anchor = ScreenAnchorOf(Building::selectedInstanse);
    _buildingName->SetAnchoredPosition(anchor + Vec2(0, size.y / 2));
    _buildingNameText->SetFontSize(kTextHeight * Screen::Size().y);
    // Zoomed far in, the box is tall enough to lift the text into the bars at the top.
    const float lift = kTextLift * size.y;
    const float top = kBelowTopBars * Screen::Size().y - _buildingNameText->PreferredSize(size.x).y;
    const float room = std::max(0.0f, top - anchor.y);
    _buildingNameText->GetRect()->SetAnchoredPosition({0, std::min(0.0f, room - lift)});
}

}  // namespace Orvessa::Keepwright
