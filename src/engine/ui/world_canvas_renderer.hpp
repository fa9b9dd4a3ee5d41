// Draws a world canvas among the other renderers.
#pragma once

#include "engine/render/renderer.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa {

/// A world canvas adds one to its own node.
class WorldCanvasRenderer : public Renderer {
public:
    explicit WorldCanvasRenderer(Handle<Canvas> canvas) : canvas_(canvas) {}

    Bounds WorldBounds() const override;

private:
    void Submit(DrawQueue& queue) override;

    Handle<Canvas> canvas_;
};

}  // namespace Orvessa
