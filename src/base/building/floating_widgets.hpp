// The bars and bubbles that float over buildings.
#pragma once

#include "engine/scene/node.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

class Building;

/// The screen point of the far corner of the building's footprint.
Vec2 ScreenAnchorOf(Handle<Building> building);

/// Pixels for a height given as a share of the screen's, and a ratio of width to height.
Vec2 SizeOnScreen(float height, float aspect);

/// How much larger the town is shown than at the farthest zoom.
float TownMagnification();

/// A bar. It sizes itself by the camera's zoom; its owner places it, in screen pixels.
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

/// A bubble that can be pressed. It keeps its size relative to the town; its owner places it, in
/// screen pixels.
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
