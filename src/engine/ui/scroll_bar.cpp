/*
 * Places a handle in its track by anchors and reads the pointer back into a value from 0 to 1. A
 * press fixes the point at which the handle is held and goes on as a drag; each drag step runs
 * through Show, then raises moved.
 */
#include "engine/ui/scroll_bar.hpp"

#include "engine/scene/copy_map.hpp"

namespace Orvessa {

void ScrollBar::Show(float value, float handleShare) {
    value_ = Clamp01(value);
    handleShare_ = Clamp01(handleShare);
    if (handle) {
        Vec2 min = Anchor::kBottomLeft;
        Vec2 max = Anchor::kTopRight;
        min[axis] = HandleStart();
        max[axis] = HandleStart() + handleShare_;
        handle->SetAnchors(min, max);
    }
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (CanMove()) {
        const float offset = PlaceInTrack(event.position) - HandleStart();
        // Held where it was grabbed, the handle does not jump; a press beside it takes it by its
        // middle.
        grabOffset_ = offset >= 0.0f && offset <= handleShare_ ? offset : handleShare_ / 2;
        OnDrag(event);
    }
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (CanMove()) {
        Show((PlaceInTrack(event.position) - grabOffset_) / (1.0f - handleShare_), handleShare_);
        moved.Raise(value_);
    }
}

void ScrollBar::Relink(const CopyMap& copies) {
    Selectable::Relink(copies);
    copies.Relink(handle);
}

bool ScrollBar::CanMove() const {
    // A share of 1 leaves no way to go and would make OnDrag divide by zero.
    return IsInteractable() && handle && handle->ParentRect() && handleShare_ < 1.0f;
}

float ScrollBar::PlaceInTrack(Vec2 screenPoint) const {
    const LayoutRect& track = *handle->ParentRect();
    return InverseLerp(track.LocalRect().Min()[axis], track.LocalRect().Max()[axis],
                       track.ToLocal(screenPoint)[axis]);
}

}  // namespace Orvessa
