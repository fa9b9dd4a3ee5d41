// A texture in a rectangle: portraits, and what a camera rendered.
#pragma once

#include "engine/ui/graphic.hpp"

namespace Orvessa {

/// Without a texture it is a rectangle of its colour.
class RawImage : public Graphic {
public:
    explicit RawImage(Ref<Texture> picture = {}) : texture(std::move(picture)) {}

    void Paint(Painter& painter) override {
        painter.AddRect({.material = material, .texture = texture}, GetRect()->LocalRect(), color,
                        uv);
    }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<RawImage>(*this); }

    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};
};

}  // namespace Orvessa
