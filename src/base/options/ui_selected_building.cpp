#include "base/options/ui_selected_building.hpp"

#include "base/building/building.hpp"
#include "base/upgrade/progression.hpp"
#include "base/widgets/world_anchor.hpp"
#include "engine/platform/screen.hpp"
#include "ui/layout/free_view.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kTextLift = 0.85f;  ///< of the box's height

/// From under the bars at the top, and whatever else a screen lays over the town.
void MoveIntoFreeView(Label& name) {
    constexpr float kMargin = 0.012f;  ///< of the screen's height: it is not squeezed in between
    name.GetRect()->SetAnchoredPosition({0, 0});
    if (const std::optional<Rect> text = UsTextRect(name)) {
        const Rect area = text->Expanded(kMargin * Screen::Size().y);
        const std::optional<Vec2> way = WayIntoFreeView(area, Screen::Size());
        name.GetRect()->SetAnchoredPosition(way.value_or(Vec2(0.0f)));
    }
}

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

void UI_SelectedBuilding::WriteName() {
    _buildingNameText->SetText(Progress::SelectedLabel(Building::selectedInstanse));
}

void UI_SelectedBuilding::LateUpdate() {
    constexpr float kTextHeight = 0.03f;  ///< of the screen's: readable at every zoom
    if (!Building::selectedInstanse) {
        return;
    }
    buildingNameSize = SizeOnScreen(buildingNameHeight, buildingNameAspect);
    const Vec2 size = buildingNameSize * TownMagnification();
    _buildingName->SetSize(size);
    _buildingName->SetAnchoredPosition(ScreenAnchorOf(Building::selectedInstanse) +
                                       Vec2(0, size.y / 2));
    _buildingNameText->SetFontSize(kTextHeight * Screen::Size().y);
    MoveIntoFreeView(*_buildingNameText);
}

}  // namespace Orvessa::Keepwright
