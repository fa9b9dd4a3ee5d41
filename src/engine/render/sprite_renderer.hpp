// Shows a sprite in its node's XY plane.
#pragma once

#include "engine/render/assets/sprite.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

/// Without a material it uses the default sprite material.
class SpriteRenderer : public Renderer {
public:
    explicit SpriteRenderer(Ref<Sprite> picture = {}) : sprite(std::move(picture)) {}

    Bounds WorldBounds() const override;
    std::unique_ptr<Component> Copy() const override;

    Ref<Sprite> sprite;
    // Mirror the picture about its pivot.
    bool flipX = false;
    bool flipY = false;

private:
    void Submit(DrawQueue& queue) override;
    /// Where the picture lies around the node; a flip makes a side negative.
    Rect FlippedRect() const;
};

}  // namespace Orvessa
