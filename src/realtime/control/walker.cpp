/*
 * Steers straight at the goal while the way is clear, and otherwise towards a remembered waypoint
 * that is renewed only when due.
 */
#include "realtime/control/walker.hpp"

#include "engine/scene/time.hpp"
#include "realtime/control/targets.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kThere = 0.1f;  // metres

}  // namespace

bool MpWalker::IsDue(MpPoint own) const {
    // With `frames` at 3, frames 3, 6 and 9 are due; 0 must not reach the remainder.
    return Time::Unscaled() >= pathT || Distance(own, wp) < kThere ||
           (frames > 0 && Time::FrameCount() % frames == 0);
}

Vec2 MpWalker::Towards(const ZarnMpGrid* grid, MpPoint own, MpPoint goal, int team, float reach) {
    if (grid != nullptr && !grid->Clear(own, goal, team)) {
        if (IsDue(own)) {
            pathT = Time::Unscaled() + seconds;
            // Without a path the goal itself becomes the waypoint.
            wp = grid->PathStep(own, goal, team, reach - kThere).value_or(goal);
        }
        goal = wp;
    }
    return MpTargeting::StickTo(own, goal, Time::UnscaledDelta());
}

}  // namespace Orvessa::Keepwright
