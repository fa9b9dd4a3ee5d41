// Keeps a canvas's scaling rule right for the screen's proportions.
#pragma once

#include "engine/platform/screen.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/canvas_scaler.hpp"

namespace Orvessa::Keepwright {

/// Wide screens scale by height and narrow ones by width, so the reference layout always fits.
class ZARN_UiAspect : public Component {
public:
    /// 1 to match the height, 0 to match the width.
    static float Match() {
        constexpr float kNearlySixteenToNine = 1.7677778f;
        const Vec2 size = Screen::Size();
        return size.y >= 1 && size.x / size.y >= kNearlySixteenToNine ? 1.0f : 0.0f;
    }

private:
    void OnCreated() override { scaler_ = GetNode()->Get<CanvasScaler>(); }

    void Update() override {
        if (scaler_ && Screen::Size() != seenSize_) {
            seenSize_ = Screen::Size();
            scaler_->match = Match();
        }
    }

    Handle<CanvasScaler> scaler_;
    Vec2 seenSize_{0.0f};
};

}  // namespace Orvessa::Keepwright
