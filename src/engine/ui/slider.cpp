/*
 * Turns a pointer's place along a track into a number, and sets the parts' anchors to show it. A
 * press either remembers where the handle was taken or, beside it, acts as a drag at once. Drags
 * end in `SetValue`, which stores the value and places the parts before it raises the signal, so
 * listeners find both up to date.
 */
#include "engine/ui/slider.hpp"

#include "engine/scene/copy_map.hpp"

namespace Orvessa {

void Slider::SetValue(float value) {
    value = Clamp(value, minValue, maxValue);
    // NaN differs from every number, so the inequality alone would let it in.
    if (value != value_ && !std::isnan(value)) {
        value_ = value;
        PlaceParts();
        changed.Raise(value);
    }
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    // Taking the handle off its centre must not make it jump.
    const bool onHandle = handle && handle->ContainsScreenPoint(event.position);
    grabOffset_ = onHandle ? handle->ToLocal(event.position).x : 0.0f;
    if (!onHandle) {
        OnDrag(event);
    }
}

void Slider::OnDrag(const PointerEvent& event) {
    if (IsInteractable()) {
        const Rect& track = Track()->LocalRect();
        const float x = Track()->ToLocal(event.position).x - grabOffset_;
        // On a track from 0 to 200 with values from 0 to 10, x = 50 gives the share 0.25 and the
        // value 2.5. `SetValue` holds a pointer beyond the ends to the range.
        SetValue(Lerp(minValue, maxValue, InverseLerp(track.x, track.Right(), x)));
    }
}

void Slider::Relink(const CopyMap& copies) {
    Selectable::Relink(copies);
    copies.Relink(fill);
    copies.Relink(handle);
}

void Slider::PlaceParts() {
    const float share = InverseLerp(minValue, maxValue, value_);
    if (fill) {
        fill->SetAnchors({0.0f, 0.0f}, {share, 1.0f});
    }
    if (handle) {
        handle->SetAnchors({share, 0.0f}, {share, 1.0f});
    }
}

Handle<LayoutRect> Slider::Track() const {
    const Handle<LayoutRect> part = handle ? handle : fill;
    return part && part->ParentRect() ? part->ParentRect() : GetRect();
}

}  // namespace Orvessa
