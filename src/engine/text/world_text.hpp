// A text that stands in the world: a name over a hero, a number rising from a hit.
#pragma once

#include "engine/render/renderer.hpp"
#include "engine/text/text_element.hpp"

namespace Orvessa {

/// The text lies in its node's XY plane and sorts among sprites and meshes. The renderer's `color`
/// is the colour of the text. A font size of 10 makes an em of one world unit.
class WorldText : public Renderer, public TextElement {
public:
    static constexpr float kUnitsPerPoint = 0.1f;

    explicit WorldText(std::string_view text = {}, const TextFormat& format = {});

    Bounds WorldBounds() const override;
    std::unique_ptr<Component> Copy() const override { return std::make_unique<WorldText>(*this); }

    Vec2 boxSize{20, 5};  ///< around the node, in its own units

private:
    void OnCreated() override { AnnounceFirstText(); }
    void Submit(DrawQueue& queue) override;
    Component& AsComponent() override { return *this; }
    Rect TextBox() const override { return Rect::Between(boxSize * -0.5f, boxSize * 0.5f); }
};

}  // namespace Orvessa
