// The row of buttons that is shown while a building is selected.
#pragma once

#include "engine/input/press_time.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

class Building;

/// The name that floats over the selected building.
class UI_SelectedBuilding : public Component {
public:
    static inline Handle<UI_SelectedBuilding> instance;

    /// `parent` measures in screen pixels.
    static Handle<UI_SelectedBuilding> Build(Handle<Node> parent);

    /// With the level that the building has now.
    void WriteName();

    Handle<Node> _elements;
    Handle<LayoutRect> _buildingName;
    Handle<Label> _buildingNameText;
    float buildingNameHeight = 0.06f;  ///< of the screen's height
    float buildingNameAspect = 6;
    Vec2 buildingNameSize{0.0f};  ///< in pixels, at the farthest zoom

private:
    void OnCreated() override { instance = this; }
    void LateUpdate() override;

    std::string written_;
};

/// Each panel is a child of "Options/Elements/Buttons", a row that lays itself out. It holds a
/// "Button" with an "Image" and a "Text".
struct OptionsWidgets {
    Handle<Node> _elements;
    Handle<Node> infoPanel, upgradePanel, instantPanel, trainPanel, clanPanel;
    Handle<Node> spellPanel, researchPanel, removePanel, boostPanel;
    Handle<Button> infoButton, upgradeButton, instantButton, trainButton, clanButton;
    Handle<Button> spellButton, researchButton, removeButton, boostButton;
    Handle<Label> instantCost, removeCost, boostCost;
    Handle<Image> removeCostIcon;
};

class UI_BuildingOptions : public Component, public OptionsWidgets {
public:
    static inline Handle<UI_BuildingOptions> instanse;

    static Handle<UI_BuildingOptions> Build(Handle<Node> canvas);
    explicit UI_BuildingOptions(const OptionsWidgets& widgets) : OptionsWidgets(widgets) {}

    /// Showing it chooses the panels and prices for the selected building.
    void SetStatus(bool status);
    /// What a button of the row does with the selected building.
    using Act = void (*)(Building&);
    /// Does it, and ends the selection.
    static void Press(Act act);

    bool canDo = false;  ///< the player can pay for the boost or removal that is on offer

private:
    /// What may change while the building stays selected, and decides what can be done with it.
    struct State {
        int level = 0;
        bool isConstructing = false;
        bool isPending = false;

        bool operator==(const State&) const = default;
    };
    static State StateOf(const Building& building);

    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;
    void ChoosePanels(const Building& building);
    bool PriceInstantFinish(const Building& building);
    void PriceRemoval(const Building& building);
    bool PriceBoost(const Building& building);

    State chosenFor_;
    PressTime movedByItself_;  ///< the row, under the player's finger
};

}  // namespace Orvessa::Keepwright
