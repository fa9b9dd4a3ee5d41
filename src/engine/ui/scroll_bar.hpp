// A handle in a track, which shows and sets how far something is scrolled.
#pragma once

#include "engine/ui/selectable.hpp"

namespace Orvessa {

/// It sets the anchors of `handle`, whose parent is the track. A press beside the handle brings
/// the handle there.
class ScrollBar : public Selectable, public DragHandler {
public:
    /// 0 at the left or the bottom, 1 at the other end.
    float Value() const { return value_; }
    /// Sets both without raising `moved`.
    void Show(float value, float handleShare);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<ScrollBar>(*this); }

    Handle<LayoutRect> handle;
    Axis axis = kHorizontal;
    /// The player moved the handle to this value.
    Signal<float> moved;

private:
    void Relink(const CopyMap& copies) override;

    bool CanMove() const;
    float HandleStart() const { return value_ * (1.0f - handleShare_); }
    float PlaceInTrack(Vec2 screenPoint) const;

    float value_ = 0.0f;
    float handleShare_ = 1.0f;
    float grabOffset_ = 0.0f;  ///< from the handle's start, as a share of the track
};

}  // namespace Orvessa
