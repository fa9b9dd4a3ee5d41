// A fixed dance of steps and crescents, to see how the figure's legs and blade go together.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// The way from the hero to the nearest building.
struct WayToNearest {
    Vec2 direction{1, 0};
    float distance = 1e9f;  ///< cells

    static WayToNearest Now();
};

class MoveAndAttack {
public:
    explicit MoveAndAttack(Autopilot& run) : run_(run) {}

    /// Once a frame, with the seconds since the beginning. The crescent's slot may be -1.
    void Tick(float elapsed, int slot);

    bool IsManual() const { return manualOn; }
    int Casts() const { return casts_; }

private:
    Vec2 StepAt(float elapsed, const WayToNearest& way);

    Autopilot& run_;
    bool manualOn = false;
    float pulseT = 0;
    int pulseN = 0;
    int casts_ = 0;
};

}  // namespace Orvessa::Keepwright
