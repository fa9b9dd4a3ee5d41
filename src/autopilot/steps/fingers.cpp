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

Steps Finger::Press(Vec2 point) const {
    return Give(id_, point, Ptr::Began);
}

Steps Finger::Release(Vec2 point) const {
    return Give(id_, point, Ptr::Ended);
}

void Finger::Put(Vec2 point) const {
    SimPointer(id_, point, Ptr::Began);
}

void Finger::MoveTo(Vec2 point) const {
    SimPointer(id_, point, Ptr::Held);
}

void Finger::Lift(Vec2 point) const {
    SimPointer(id_, point, Ptr::Ended);
}

Steps Finger::HoldAt(Vec2 point, float seconds) const {
    return Slide(point, point, seconds);
}

Steps Finger::Slide(Vec2 from, Vec2 to, float seconds) const {
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += Time::Delta();
        MoveTo(from + (to - from) * SmoothStep(0, 1, elapsed / seconds));
        co_await NextFrame();
    }
}

Steps McTap(int id, Vec2 point) {
    const Finger finger(id);
    co_await finger.Press(point);
    co_await finger.Release(point);
}

Steps TapAt(int id, Vec2 point) {
    constexpr float kTapSeconds = 0.08f;
    const Finger finger(id);
    co_await finger.Press(point);
    co_await Seconds(kTapSeconds);
    co_await finger.Release(point);
}

Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold) {
    const Finger finger(id);
    co_await finger.Press(from);
    co_await finger.Slide(from, to, seconds);
    finger.MoveTo(to);
    co_await Seconds(hold);
    co_await finger.Release(to);
}

}  // namespace Orvessa::Keepwright
