#include "engine/ui/canvas_scaler.hpp"

#include "engine/ui/canvas.hpp"

namespace Orvessa {

float CanvasScaler::ScaleFor(Vec2 screenSize) const {
    // A geometric blend: half the width and twice the height meet at a scale of 1.
    const Vec2 scales = screenSize / referenceResolution;
    return std::pow(scales.x, 1.0f - match) * std::pow(scales.y, match);
}

void CanvasScaler::OnEnabled() {
    if (Canvas* const canvas = GetRect()->Parts().canvas.Get()) {
        canvas->FitToScreen();
    }
}

}  // namespace Orvessa
