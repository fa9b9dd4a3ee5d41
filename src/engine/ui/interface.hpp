// What the interface shows, and its part in a frame.
#pragma once

#include <vector>

#include "engine/render/record/screen_batch.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/quad_batches.hpp"

namespace Orvessa {

/// A graphic with what its ancestors impose on it. Good until the scene changes. Painting and hit
/// tests walk these in drawing order.
struct ShownGraphic {
    Graphic* graphic = nullptr;
    int sortingOrder = 0;
    float alpha = 1.0f;
    bool catchesPointer = true;
    std::optional<Rect> clip{};
};

/// The graphics of all overlay canvases, lowest first.
std::vector<ShownGraphic> OverlayGraphics();
/// The graphics below one root canvas, lowest first.
std::vector<ShownGraphic> GraphicsOf(const Canvas& root);

/// Adds their quads, each placed by `fromWorld` times its node's world matrix.
void PaintGraphics(std::span<const ShownGraphic> graphics, const Mat4& fromWorld,
                   QuadBatches& batches);

/// The stages of a frame, after input has gone to `EventSystem`.
namespace Interface {

/// After the late updates: fits canvases, lays out what changed, and shows the controls' states.
void LayOut();

/// After the cameras: paints every overlay canvas.
void Draw(ScreenBatch& overlay);

}  // namespace Interface
}  // namespace Orvessa
