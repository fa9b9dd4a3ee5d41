// When the next sweep over the interface is due.
#pragma once

#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

/// Due at first, then every so many unscaled seconds. A new scene, view or panel makes it due at
/// once, so that no screen is seen before it has been swept.
class SweepTimer : private Subscriber {
public:
    explicit SweepTimer(float seconds) : interval_(seconds) {
        const auto hurry = [this](auto...) { left_ = 0; };
        Scenes::loaded.Connect(this, hurry);
        Stage::viewChanged.Connect(this, hurry);
        Stage::panelChanged.Connect(this, hurry);
    }

    /// Call it once a frame.
    bool Tick() {
        left_ -= Time::UnscaledDelta();
        if (left_ > 0) {
            return false;
        }
        left_ = interval_;
        return true;
    }

private:
    float interval_;
    float left_ = 0;
};

}  // namespace Orvessa::Keepwright
