// When a panel that is made anew from what the server tells is due.
#pragma once

#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

class PanelRefresh {
public:
    /// In the next frame.
    void Soon() { nextRefresh = 0.0f; }

    /// Twice a second, but never during a press: a button that is replaced meanwhile would not
    /// click.
    bool IsDue() {
        constexpr float kSeconds = 0.5f;
        const bool isPressing = Input::Held(MouseButton::Left) || !Input::Touches().empty();
        if (isPressing || Time::Unscaled() < nextRefresh) {
            return false;
        }
        nextRefresh = Time::Unscaled() + kSeconds;
        return true;
    }

private:
    float nextRefresh = 0.0f;  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
