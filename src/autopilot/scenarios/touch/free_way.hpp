#pragma once

#include "autopilot/scenarios/touch/touch_trial.hpp"

namespace Orvessa::Keepwright {

/// A screen direction in which the hero can run.
struct FreeWay {
    Vec2 direction{0};
    float travel = 0;  ///< cells, in the last try
    int turns = 0;     ///< by a right angle each, until it ran
};

/// With the thumb on the stick: pushes it for `seconds`, and turns it until the hero runs. After a
/// full circle the first direction has to do.
StepsOf<FreeWay> FindFreeWay(const TouchTrial& trial, Vec2 direction, float seconds);

/// Further than a hero that is stopped at once.
constexpr bool HasRun(float travel) {
    return travel > 0.3f;
}

}  // namespace Orvessa::Keepwright
