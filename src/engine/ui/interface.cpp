/*
 * Gathers the visible graphics of canvases and paints them as quads. A `Collector` walks each
 * canvas tree from the root down, carrying sorting order, alpha, pointer catching and clip, and
 * lists the graphics in tree order before sorting them. The painting functions take that list as
 * it is, so its order decides what covers what. In a frame, `LayOut` comes before `Draw`, since
 * painting uses the rectangles that layout has set.
 */
#include "engine/ui/interface.hpp"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/registry.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa {
namespace {

/// Walks down from canvases, and notes what is seen with what its ancestors impose on it.
class Collector {
public:
    void AddCanvas(const Canvas& root) {
        // Clip widgets take effect for overlay canvases only; under another root no clip is ever
        // set.
        clips_ = root.Space() == CanvasSpace::Overlay;
        Visit(*root.GetNode(), {.sortingOrder = root.sortingOrder});
    }

    std::vector<ShownGraphic> TakeSorted() {
        // The sort is stable, so graphics of equal order stay in tree order, with parents before
        // children. Orders 0, 5, 0 become 0, 0, 5, and the two zeros do not swap.
        if (!std::ranges::is_sorted(shown_, {}, &ShownGraphic::sortingOrder)) {
            std::ranges::stable_sort(shown_, {}, &ShownGraphic::sortingOrder);
        }
        return std::move(shown_);
    }

private:
    // `state` is a copy, so what a node imposes reaches its subtree but not its siblings.
    void Visit(const Node& node, ShownGraphic state) {
        if (!node.ActiveInHierarchy()) {
            return;
        }
        const Handle<LayoutRect> rect = node.Get<LayoutRect>();
        // A node without a rectangle imposes nothing, and its children are still visited.
        if (rect && !Enter(*rect, state)) {
            return;
        }
        for (int i = 0; i < node.ChildCount(); ++i) {
            Visit(*node.Child(i), state);
        }
    }

    /// Takes in one node's components. False when they hide its subtree.
    bool Enter(const LayoutRect& rect, ShownGraphic& state) {
        const WidgetParts& parts = rect.Parts();
        if (const Canvas* const canvas = parts.canvas.Get()) {
            if (!canvas->IsActive()) {
                return false;
            }
            // Once an ancestor has switched this off, nothing below can switch it on again.
            state.catchesPointer &= canvas->catchesPointer;
            if (canvas->overrideSorting) {
                state.sortingOrder = canvas->sortingOrder;
                // A subtree with its own sorting also escapes the clips of its ancestors. Clips
                // from this node downward still apply.
                state.clip.reset();
            }
        }
        if (const CanvasGroup* const group = IfActive(parts.canvasGroup)) {
            // Nested groups multiply: 0.5 inside 0.5 leaves 0.25.
            state.alpha *= Clamp01(group->alpha);
            state.catchesPointer &= group->catchesPointer;
        }
        // Replaces the parent's graphic, which came down with the copied state. Null means that
        // this node adds nothing.
        state.graphic = IfActive(parts.graphic);
        if (state.graphic != nullptr && (!state.clip || Reaches(rect, *state.clip))) {
            shown_.push_back(state);
        }
        // Set after the node's own graphic was listed, so a clip cuts its descendants but not
        // itself. Nested clips narrow to their common area.
        if (clips_ && IfActive(parts.clip) != nullptr) {
            state.clip = state.clip ? state.clip->Intersection(rect.WorldRect()) : rect.WorldRect();
        }
        return true;
    }

    /// A label may have no size and overflow, so a mere point inside the clip counts.
    static bool Reaches(const LayoutRect& rect, const Rect& clip) {
        return rect.WorldRect().Expanded(1.0f).Overlaps(clip);
    }

    std::vector<ShownGraphic> shown_;
    bool clips_ = false;
};

void PaintOutline(Graphic& graphic, const Outline& outline, const Painter::Setting& setting,
                  QuadBatches& batches) {
    static constexpr Vec2 kDiagonals[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
    // The first diagonal, (1, 1), leaves the distance unchanged, so a shadow is one copy moved by
    // just that. Other styles paint four copies, one towards each corner.
    const std::size_t copies = outline.style == OutlineStyle::Shadow ? 1 : std::size(kDiagonals);
    for (const Vec2 diagonal : std::span(kDiagonals).first(copies)) {
        Painter::Setting moved = setting;
        // The move is applied before the node's matrix, so the distance is in the node's own units
        // and turns and scales with it.
        moved.matrix = glm::translate(setting.matrix, Vec3(outline.distance * diagonal, 0.0f));
        moved.silhouette = outline.color;
        Painter painter(batches, moved);
        graphic.Paint(painter);
    }
}

void PaintGraphic(const ShownGraphic& shown, const Mat4& fromWorld, QuadBatches& batches) {
    Graphic& graphic = *shown.graphic;
    const Painter::Setting setting{.matrix = fromWorld * graphic.GetNode()->WorldMatrix(),
                                   .tint = graphic.tint.WithAlpha(graphic.tint.a * shown.alpha),
                                   .clip = shown.clip};
    // Leaves before the outline as well, so a faded-out graphic shows no leftover shadow.
    if (setting.tint.a <= 0.0f) {
        return;
    }
    // Painted first, so that it lies behind the graphic.
    if (const Outline* const outline = IfActive(graphic.GetRect()->Parts().outline)) {
        PaintOutline(graphic, *outline, setting, batches);
    }
    Painter painter(batches, setting);
    graphic.Paint(painter);
}

}  // namespace

std::vector<ShownGraphic> OverlayGraphics() {
    Collector collector;
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        // Nested canvases are reached from their root, so taking them here too would list their
        // graphics twice. One collector serves all roots, which lets sorting orders compare across
        // canvases.
        if (canvas->IsRoot() && canvas->Space() == CanvasSpace::Overlay) {
            collector.AddCanvas(*canvas);
        }
    }
    return collector.TakeSorted();
}

std::vector<ShownGraphic> GraphicsOf(const Canvas& root) {
    Collector collector;
    collector.AddCanvas(root);
    return collector.TakeSorted();
}

void PaintGraphics(std::span<const ShownGraphic> graphics, const Mat4& fromWorld,
                   QuadBatches& batches) {
    for (const ShownGraphic& shown : graphics) {
        // The guard goes around a single graphic, not around the whole loop.
        Guarded([&] { PaintGraphic(shown, fromWorld, batches); });
    }
}

namespace Interface {

void LayOut() {
    Guarded(Canvas::UpdateAll);
    for (const Handle<Selectable>& control : FindAll<Selectable>()) {
        control->ShowState();
    }
}

void Draw(ScreenBatch& overlay) {
    // Depth is dropped, so that a widget is seen wherever it stands in z.
    Mat4 flatten(1.0f);
    flatten[2].z = 0.0f;

    // Kept from frame to frame, so it must be emptied below once the quads are handed over;
    // otherwise the next frame would add to them.
    static QuadBatches batches;
    PaintGraphics(OverlayGraphics(), flatten, batches);
    for (const QuadBatches::Batch& batch : batches.Batches()) {
        overlay.AddQuads(batch.brush, batch.vertices);
    }
    batches.Clear();
    PicturePage::Shared().Renew();
}

}  // namespace Interface
}  // namespace Orvessa
