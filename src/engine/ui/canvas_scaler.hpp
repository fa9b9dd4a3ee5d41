// Scales an overlay canvas with the screen.
#pragma once

#include "engine/ui/widget.hpp"

namespace Orvessa {

/// On the node of a root canvas. Changes to its fields show from the next layout on.
class CanvasScaler : public Widget {
public:
    explicit CanvasScaler(Vec2 reference, float widthOrHeight = 0.0f)
        : referenceResolution(reference), match(widthOrHeight) {}

    /// Screen pixels for each unit of the canvas.
    float ScaleFor(Vec2 screenSize) const;

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<CanvasScaler>(*this);
    }

    Vec2 referenceResolution;
    float match;  ///< 0 keeps the reference width in view, 1 the height; between, a blend

private:
    void OnEnabled() override;
};

}  // namespace Orvessa
