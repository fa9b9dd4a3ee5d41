/*
 * Fits a rectangle's width to the room left of its blockers, frame by frame. FreeWidth measures
 * the room, LateUpdate clamps it and sets the width, and LetTextShrink switches the text's
 * automatic size to match. The full width is remembered, so the box grows back when the blockers
 * go.
 */
#include "ui/layout/fit_left_of.hpp"

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kNarrowest = 80;
// Differences up to this are ignored, so that rounding does not cause a new width each frame.
constexpr float kSlack = 0.5f;

/// In world space. A label's box may be wider than its text; then the text counts.
float LeftEdge(const LayoutRect& blocker) {
    const float left = blocker.WorldRect().x;
    const Handle<Label> label = blocker.GetNode()->Get<Label>();
    if (!label || label->TextBounds().width <= 0) {
        return left;
    }
    return std::max(left, blocker.GetNode()->ToWorld(Vec3(label->TextBounds().Min(), 0)).x);
}

}  // namespace

void ZARN_FitLeftOf::LateUpdate() {
    if (!baseWidth) {
        baseWidth = GetRect()->Width();
    }
    const float width = Clamp(FreeWidth(), kNarrowest, *baseWidth);
    if (std::abs(width - GetRect()->Width()) > kSlack) {
        GetRect()->SetWidth(width);
    }
    LetTextShrink(width < *baseWidth - kSlack);
}

float ZARN_FitLeftOf::FreeWidth() const {
    const Rect own = GetRect()->WorldRect();
    const float scale = std::max(GetNode()->WorldScale().x, 0.0001f);
    float width = *baseWidth;
    for (const Handle<LayoutRect>& blocker : blockers) {
        if (!IfActive(blocker)) {
            continue;
        }
        const Rect other = blocker->WorldRect();
        // A blocker counts only if it starts to the right of this box's left edge and shares some
        // of its height.
        if (other.x > own.x && other.y < own.Top() && other.Top() > own.y) {
            // World distance becomes local width: from 100 to 500 at a scale of 2, less a gap of
            // 8, gives 192.
            width = std::min(width, (LeftEdge(*blocker) - own.x) / scale - gap);
        }
    }
    return width;
}

void ZARN_FitLeftOf::LetTextShrink(bool narrowed) {
    if (!text || text->GetFormat().autoSize == narrowed) {
        return;
    }
    if (narrowed) {
        // The present font size becomes the upper limit, which is also where the size is read back
        // from once the box is wide again.
        text->SetAutoSize(minFont, text->FontSize());
    } else {
        text->SetAutoSize(false);
        text->SetFontSize(text->GetFormat().maxSize);
    }
}

}  // namespace Orvessa::Keepwright
