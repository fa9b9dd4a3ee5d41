/*
 * Fits root overlay canvases to the screen and paints world canvases among the other renderers.
 * UpdateAll fits the canvases before it rebuilds the layout, which needs their sizes. A world
 * canvas adds a renderer to its own node, which gathers the canvas's graphics into batches and
 * queues them.
 */
#include "engine/ui/canvas.hpp"

#include "engine/platform/screen.hpp"
#include "engine/render/record/draw_queue.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/layout.hpp"

namespace Orvessa {
namespace {

/// A world canvas adds one to its own node.
class WorldCanvasRenderer : public Renderer {
public:
    explicit WorldCanvasRenderer(Handle<Canvas> canvas) : canvas_(canvas) {}

    Bounds WorldBounds() const override;

private:
    void Submit(DrawQueue& queue) override;

    Handle<Canvas> canvas_;
};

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
    // One buffer serves the world canvases in turn, so it is cleared at the end, or it would still
    // hold this canvas's batches.
    static QuadBatches batches;
    PaintGraphics(GraphicsOf(*canvas_), InverseAffine(toWorld), batches);

    materials.clear();
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        materials.push_back(batch.brush.material);
    }
    // Slot n stands for entry n of `materials`, so both loops must take the batches in the same
    // order.
    int slot = 0;
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        queue.AddQuads({.texture = batch.brush.texture, .slot = slot++}, batch.vertices, toWorld);
    }
    batches.Clear();
}

}  // namespace

void Canvas::UpdateAll() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        canvas->FitToScreen();
        if (canvas->space_ == CanvasSpace::World) {
            canvas->GetNode()->Get<WorldCanvasRenderer>()->sortingOrder = canvas->sortingOrder;
        }
    }
    Layout::RebuildNow();
}

// With canvas C inside B inside A, a call on C climbs until A finds no outer canvas and returns
// itself.
Handle<Canvas> Canvas::Root() const {
    const Handle<Node> parent = GetNode()->Parent();
    const Handle<Canvas> outer = parent ? parent->GetInParents<Canvas>() : Handle<Canvas>();
    return outer ? outer->Root() : const_cast<Canvas*>(this);
}

float Canvas::ScaleFactor() const {
    const CanvasScaler* const scaler = IfActive(Root()->GetNode()->Get<CanvasScaler>());
    return scaler != nullptr ? scaler->ScaleFor(Screen::Size()) : 1.0f;
}

void Canvas::FitToScreen() {
    Node& node = *GetNode();
    // Stores the new answer and keeps the old one, so that the pose is reset only on the change
    // from fitted to not fitted. Otherwise a nested or world canvas keeps the pose it was given.
    const bool fitted = std::exchange(fitsScreen_, space_ == CanvasSpace::Overlay && IsRoot());
    if (!fitsScreen_) {
        if (fitted) {
            // Put inside another canvas: it fills its new parent, at that canvas's scale.
            node.SetLocalPose(Vec3(0.0f), Quat(), Vec3(1.0f));
            GetRect()->Place({});
        }
        return;
    }

    const float scale = ScaleFactor();
    // A screen of 1920 by 1080 at scale 2 gives 960 by 540 units.
    GetRect()->SetSize(Screen::Size() / scale);
    const Handle<Node> parent = node.Parent();
    const Vec3 center(Screen::Size() * GetRect()->Pivot(), 0.0f);
    const Vec3 position = parent ? parent->ToLocal(center) : center;
    const Quat rotation = parent ? Inverse(parent->Rotation()) : Quat();
    const Vec3 scales = parent ? scale / parent->WorldScale() : Vec3(scale);
    if (position != node.LocalPosition() || rotation != node.LocalRotation() ||
        scales != node.LocalScale()) {
        node.SetLocalPose(position, rotation, scales);
    }
}

void Canvas::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().canvas = this;
    if (space_ == CanvasSpace::World) {
        GetNode()->Add<WorldCanvasRenderer>(this);
    }
    FitToScreen();
}

float CanvasScaler::ScaleFor(Vec2 screenSize) const {
    // A geometric blend: half the width and twice the height meet at a scale of 1.
    const Vec2 scales = screenSize / referenceResolution;
    // With a reference of 1000 by 500, a screen of 2000 by 500 has scales 2 and 1: a match of 0
    // gives 2, 1 gives 1, and 0.5 gives about 1.41.
    return std::pow(scales.x, 1.0f - match) * std::pow(scales.y, match);
}

void CanvasScaler::OnEnabled() {
    // Null if the scaler is enabled before its canvas is created; the canvas then fits itself in
    // OnCreated.
    if (Canvas* const canvas = GetRect()->Parts().canvas.Get()) {
        canvas->FitToScreen();
    }
}

}  // namespace Orvessa
