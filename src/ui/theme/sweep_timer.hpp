// When the next sweep over the interface is due.
#pragma once

#include "core/periodic.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

/// Due at first, then every so many unscaled seconds. A new scene, view or panel makes it due at
/// once, so that no screen is seen before it has been swept.
class SweepTimer : private Subscriber {
public:
    explicit SweepTimer(float seconds) : sweep_{.seconds = seconds} {
        const auto hurry = [this](auto...) { sweep_.Hurry(); };
        Scenes::loaded.Connect(this, hurry);
        Stage::viewChanged.Connect(this, hurry);
        Stage::panelChanged.Connect(this, hurry);
    }

    bool IsDue() { return sweep_.IsDue(Time::Unscaled()); }

private:
    Periodic sweep_;
};

}  // namespace Orvessa::Keepwright
