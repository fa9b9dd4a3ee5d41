// The hero's post before the village while a gang waits at the edge of the forest.
#pragma once

#include "core/periodic.hpp"
#include "features/bandits/gang_plan.hpp"

namespace Orvessa::Keepwright {

/// Sends the home hero out to meet the gang, and has them look its way.
class HeroGuard {
public:
    void TakePost(const GangPlan& plan);
    /// The hero looks about freely again.
    static void Dismiss();
    void Update();

private:
    void WalkOut();

    Vec2 heroGuard{0.0f};
    Vec2 guardCenter{0.0f};
    Vec2 guardReached{-99.0f};  ///< where the hero was last sent
    Periodic heroGuardT{.seconds = 1.5f};
};

}  // namespace Orvessa::Keepwright
