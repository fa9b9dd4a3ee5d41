#include "engine/ui/world_canvas_renderer.hpp"

#include "engine/render/draw_queue.hpp"
#include "engine/ui/shown_graphics.hpp"

namespace Orvessa {

Bounds WorldCanvasRenderer::WorldBounds() const {
    // Twice the canvas's size, since widgets may stick out of it.
    const Rect rect = canvas_ ? canvas_->GetRect()->LocalRect() : Rect{};
    const Bounds local{.center = {rect.Center(), 0.0f}, .extents = {rect.Size(), 0.0f}};
    return local.Transformed(GetNode()->WorldMatrix());
}

void WorldCanvasRenderer::Submit(DrawQueue& queue) {
    if (!canvas_ || !canvas_->IsRoot()) {
        return;
    }
    // Painted in the canvas's plane, where overlaps are plain to see.
    const Mat4& toWorld = GetNode()->WorldMatrix();
    static QuadBatches batches;
    PaintGraphics(GraphicsOf(*canvas_), InverseAffine(toWorld), batches);

    materials.clear();
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        materials.push_back(batch.brush.material);
    }
    int slot = 0;
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        queue.AddQuads({.texture = batch.brush.texture, .slot = slot++}, batch.vertices, toWorld);
    }
    batches.Clear();
}

}  // namespace Orvessa
