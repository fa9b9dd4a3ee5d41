// The name that floats over the selected building.
#pragma once

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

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
};

}  // namespace Orvessa::Keepwright
