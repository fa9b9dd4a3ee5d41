// A bar that floats over a building.
#pragma once

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It sizes itself by the camera's zoom; its owner places it, in screen pixels.
class UI_Bar : public Component {
public:
    /// A hidden template: a track with a fill of that sprite, and a label when asked for.
    static Handle<UI_Bar> Build(Handle<Node> parent, std::string name, std::string_view fillSprite,
                                bool labelled);

    std::unique_ptr<Component> Copy() const override { return std::make_unique<UI_Bar>(*this); }

    Handle<Image> bar;
    Handle<LayoutRect> rect;
    std::vector<Handle<Label>> texts;
    float height = 0.04f;  ///< of the screen's height
    float aspect = 2.5f;
    Vec2 size{0.0f};  ///< in pixels, at the farthest zoom

private:
    void OnCreated() override;
    void LateUpdate() override;
    void Relink(const CopyMap& copies) override;
};

}  // namespace Orvessa::Keepwright
