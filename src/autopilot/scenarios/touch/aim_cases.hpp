#pragma once

#include "autopilot/scenarios/touch/touch_trial.hpp"
#include "autopilot/steps/crescent_counts.hpp"

namespace Orvessa::Keepwright {

/// Pixels from the button at which the thumb rests while it aims.
inline constexpr float kAimPixels = 110;

struct CrescentAim {
    Vec2 button{0};
    Vec2 direction{0};  ///< on the screen, where the skill strikes the most
    int bestN = 0;      ///< buildings there

    static CrescentAim Best(const TouchTrial& trial);
    Vec2 PointAt(float pixels = kAimPixels) const { return button + direction * pixels; }
};

/// Sent, accepted and played, once each.
bool IsOneCast(const CrescentCounts& since);

/// Waits for the next wave, but not for long.
Steps UntilReleased(int releasesBefore);

}  // namespace Orvessa::Keepwright
