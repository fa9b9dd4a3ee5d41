#include "autopilot/steps/fingers.hpp"

#include "combat/test_port/test_port.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

using Combat::Ptr;
using Combat::TestPort::SimPointer;

/// Two frames, so that the HUD sees it whichever of the two runs first.
Steps Give(int id, Vec2 point, Ptr::Phase phase) {
    SimPointer(id, point, phase);
    co_await NextFrame();
    co_await NextFrame();
}

}  // namespace

Steps TapAt(int id, Vec2 point) {
    constexpr float kTapSeconds = 0.08f;
    co_await Give(id, point, Ptr::Began);
    co_await Seconds(kTapSeconds);
    co_await Give(id, point, Ptr::Ended);
}

Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold) {
    co_await Give(id, from, Ptr::Began);
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += Time::Delta();
        SimPointer(id, from + (to - from) * SmoothStep(0, 1, elapsed / seconds), Ptr::Held);
        co_await NextFrame();
    }
    SimPointer(id, to, Ptr::Held);
    co_await Seconds(hold);
    co_await Give(id, to, Ptr::Ended);
}

}  // namespace Orvessa::Keepwright
