// The graphics on show, in drawing order: what both painting and hit tests walk.
#pragma once

#include <vector>

#include "engine/ui/canvas.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/quad_batches.hpp"

namespace Orvessa {

/// A graphic with what its ancestors impose on it. Good until the scene changes.
struct ShownGraphic {
    Graphic* graphic = nullptr;
    int sortingOrder = 0;
    float alpha = 1.0f;
    bool catchesPointer = true;
    std::optional<Rect> clip{};
};

/// Those of all overlay canvases, lowest first.
std::vector<ShownGraphic> OverlayGraphics();
/// Those below one root canvas, lowest first.
std::vector<ShownGraphic> GraphicsOf(const Canvas& root);

/// Adds their quads, each placed by `fromWorld` times its node's world matrix.
void PaintGraphics(std::span<const ShownGraphic> graphics, const Mat4& fromWorld,
                   QuadBatches& batches);

}  // namespace Orvessa
