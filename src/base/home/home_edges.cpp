/*
 * Shifts the block's point-anchored children towards the safe area's upper or lower edge, and
 * remembers each shift so that it can be taken out again.
 */
#include "base/home/home_edges.hpp"

#include "engine/scene/node.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {

void HomeEdges::LateUpdate() {
    constexpr float kSlack = 0.5f;
    const LayoutRect& block = *GetNode()->Get<LayoutRect>();
    const Rect onScreen = block.WorldRect();
    // A block without height would make the next division fail.
    if (onScreen.height <= 0) {
        return;
    }
    const float pixel = block.Height() / onScreen.height;
    const Rect safe = ZARN_SafeArea::Rect();
    const float above = std::max(0.0f, safe.Top() - onScreen.Top()) * pixel;
    const float below = std::max(0.0f, onScreen.y - safe.y) * pixel;
    for (const Handle<Node>& child : GetNode()->Children()) {
        const Handle<LayoutRect> rect = child->Get<LayoutRect>();
        if (!rect || rect->AnchorMin() != rect->AnchorMax()) {
            continue;  // it fills the block
        }
        float& moved = moved_[rect];
        // The position without the earlier shift. Starting from it keeps shifts from adding up
        // frame after frame, and lets others move the widget meanwhile.
        const Vec2 own = rect->AnchoredPosition() - Vec2(0, moved);
        const float middle = own.y + (0.5f - rect->Pivot().y) * rect->Height() +
                             (rect->AnchorMin().y - 0.5f) * block.Height();
        const float wanted = middle > 0 ? above : -below;
        // Small differences are ignored, so that rounding does not rewrite the layout in every
        // frame.
        if (std::abs(wanted - moved) > kSlack) {
            moved = wanted;
            rect->SetAnchoredPosition(own + Vec2(0, wanted));
        }
    }
}

}  // namespace Orvessa::Keepwright
