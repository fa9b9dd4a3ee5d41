/*
 * Times a press from pointer down: letting go early runs the tap, while Update runs the hold once
 * 0.4 seconds have passed. Emptying t0_ first keeps one press from doing both.
 */
#include "realtime/war/hud/press_hold.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void KvHold::OnPointerDown(const PointerEvent& /*event*/) {
    t0_ = Time::Unscaled();
}

void KvHold::Update() {
    constexpr float kLong = 0.4f;  // seconds
    if (t0_ && Time::Unscaled() - *t0_ > kLong) {
        t0_.reset();
        onHold();
    }
}

void KvHold::OnPointerUp(const PointerEvent& /*event*/) {
    if (std::exchange(t0_, std::nullopt)) {
        onTap();
    }
}

void KvHold::OnPointerExit(const PointerEvent& /*event*/) {
    t0_.reset();
}

}  // namespace Orvessa::Keepwright
