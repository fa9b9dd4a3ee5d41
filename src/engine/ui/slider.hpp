// A control that picks a number by dragging from left to right.
#pragma once

#include "engine/ui/selectable.hpp"

namespace Orvessa {

/// It sets the anchors of `fill` and `handle`; the parent of each is the track that it moves in.
class Slider : public Selectable, public DragHandler {
public:
    float Value() const { return value_; }
    /// Held to the range. Raises `changed` if the value is new.
    void SetValue(float value);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Slider>(*this); }

    Handle<LayoutRect> fill;
    Handle<LayoutRect> handle;
    float minValue = 0.0f;
    float maxValue = 1.0f;
    Signal<float> changed;

private:
    void LateUpdate() override { PlaceParts(); }
    void Relink(const CopyMap& copies) override;

    void PlaceParts();
    Handle<LayoutRect> Track() const;

    float value_ = 0.0f;
    float grabOffset_ = 0.0f;  ///< from the handle's pivot to where it was taken
};

}  // namespace Orvessa
