// A button that floats over a building.
#pragma once

#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

/// It keeps its size relative to the town; its owner places it, in screen pixels.
class UI_Button : public Component {
public:
    /// A hidden template: a bubble that holds a resource's icon.
    static Handle<UI_Button> Build(Handle<Node> parent, std::string name, std::string_view icon);

    std::unique_ptr<Component> Copy() const override { return std::make_unique<UI_Button>(*this); }

    Handle<Button> button;
    Handle<LayoutRect> rect;
    float height = 0.08f;  ///< of the screen's height
    float aspect = 1;
    Vec2 size{0.0f};  ///< in pixels, at the farthest zoom

private:
    void OnCreated() override;
    void LateUpdate() override;
    void OnDestroyed() override;
    void Relink(const CopyMap& copies) override;
};

}  // namespace Orvessa::Keepwright
