/*
 * Corrects the hero's slot late in each frame, by pushing the whole bar right when the hero's
 * frame passes the left margin of the safe area, and by emptying plain labels.
 */
#include "sprites/skins/hero_slot.hpp"

#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kMargin = 6;  ///< pixels, like the slack
constexpr float kSlack = 0.5f;
constexpr float kSmallestCanvasScale = 0.01f;
constexpr int kFramesBetweenSearches = 30;

}  // namespace

void ZARN_HeroSlot::LateUpdate() {
    KeepInside();
    BlankPlainLabels();
}

void ZARN_HeroSlot::KeepInside() {
    const Handle<Node> slot = GetNode();
    const Handle<LayoutRect> frame = slot->Find<LayoutRect>("~ZARN_HeroFrame");
    const Handle<LayoutRect> bar = slot->Parent() ? slot->Parent()->Get<LayoutRect>() : nullptr;
    const Handle<Canvas> canvas = slot->GetInParents<Canvas>();
    if (!frame || !bar || !canvas) {
        return;
    }
    const float overhang = ZARN_SafeArea::Rect().x + kMargin - frame->WorldCorners().front().x;
    if (overhang > kSlack) {
        // Turns pixels into canvas units: an overhang of 12 at a scale factor of 2 moves the bar
        // by 6. The lower bound avoids a division by zero.
        const float shift = overhang / std::max(canvas->ScaleFactor(), kSmallestCanvasScale);
        bar->SetAnchoredPosition(bar->AnchoredPosition() + Vec2(shift, 0));
    }
}

void ZARN_HeroSlot::BlankPlainLabels() {
    // The tree is searched only every 30 frames, and at once on the first call because of the
    // -999. A label added in between keeps its text until the next search.
    if (Time::FrameCount() - textsAt_ >= kFramesBetweenSearches) {
        texts_ = GetNode()->GetAllInTree<Label>(Inactive::Include);
        textsAt_ = Time::FrameCount();
    }
    for (const Handle<Label>& label : texts_) {
        // A label may have been destroyed since the search, so each handle is tested.
        if (label && !label->GetNode()->Name().starts_with("~ZARN")) {
            label->SetText("");
        }
    }
}

}  // namespace Orvessa::Keepwright
