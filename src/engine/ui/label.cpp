/*
 * Measures and paints a label's text, and decides when its glyphs may be fitted to screen pixels.
 * Text and marks both start from `TextBox`, which includes the scroll, so they move together. The
 * scale check keeps state between paints and asks for pixel fitting only on an overlay canvas with
 * an upright, even and settled scale.
 */
#include "engine/ui/label.hpp"

#include <cmath>

#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa {
namespace {

constexpr float kScaleTolerance = 1e-4f;
constexpr int kFramesToSettle = 2;

bool Near(float a, float b) {
    return std::abs(a - b) <= kScaleTolerance;
}

}  // namespace

float Label::PreferredSize(Axis axis) {
    // The height depends on the present width, so a layout must settle widths first.
    return PreferredSize(axis == kHorizontal ? kUnboundedWidth : TextBox().width)[axis];
}

void Label::Paint(Painter& painter) {
    const Vec2 origin = TextBox().Min();
    for (const auto& [area, markColor] : marks) {
        painter.AddRect({}, Rect::Between(origin + area.Min(), origin + area.Max()), markColor);
    }
    // Marks are already painted by now, so an empty input field still shows its caret.
    if (Text().empty()) {
        return;
    }
    for (const TextQuads& quads : Quads(color, SteadyPixelsPerUnit())) {
        painter.AddQuads(
            {.material = material ? material : ScreenTextMaterial(), .texture = quads.page},
            quads.vertices);
    }
}

void Label::OnCreated() {
    Graphic::OnCreated();
    onOverlay_.reset();
    AnnounceFirstText();
}

void Label::OnParentChanged() {
    Graphic::OnParentChanged();
    // The new parent may belong to another canvas; the next paint looks it up again.
    onOverlay_.reset();
}

Rect Label::TextBox() const {
    Rect box = GetRect()->LocalRect();
    box.x -= scroll;
    return box;
}

/// 0 while the label is turned, squashed or growing: glyphs fitted to pixels would shiver, and
/// each passing size would take room in the atlas.
float Label::SteadyPixelsPerUnit() {
    if (!onOverlay_) {
        const Handle<Canvas> canvas = GetNode()->GetInParents<Canvas>();
        onOverlay_ = canvas && canvas->Space() == CanvasSpace::Overlay;
    }
    const Mat4& toScreen = GetNode()->WorldMatrix();
    const float scale = toScreen[0].x;
    if (!*onOverlay_ || scale <= 0 || !Near(toScreen[1].y, scale) || !Near(toScreen[0].y, 0)) {
        return 0;
    }
    if (!Near(scale, lastScale_)) {
        // The first scale counts as steady at once. A later change in frame 100 gives 0 for frames
        // 100 and 101, and the new scale from 102; a further change starts the wait anew.
        steadyFromFrame_ = lastScale_ == 0 ? 0 : Time::FrameCount() + kFramesToSettle;
        lastScale_ = scale;
    }
    return Time::FrameCount() >= steadyFromFrame_ ? lastScale_ : 0;
}

}  // namespace Orvessa
