/*
 * Turns the raw state of touches and mouse into single taps. A press is kept in `down_` from the
 * frame it begins and judged in the frame it ends, so a frame without a call to `Read` can lose
 * either end of it.
 */
#include "home/hero/ground_tap.hpp"

#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The first finger, or the mouse while no finger is down.
struct Pointer {
    int id = kMousePointer;
    Vec2 at = Input::MousePosition();
    bool begins = Input::Pressed(MouseButton::Left);
    bool ends = Input::Released(MouseButton::Left);
};

Pointer FirstPointer() {
    if (Input::Touches().empty()) {
        return {};
    }
    const Touch& finger = Input::Touches().front();
    return {.id = finger.id,
            .at = finger.position,
            .begins = finger.phase == TouchPhase::Began,
            .ends = finger.phase == TouchPhase::Ended};
}

}  // namespace

std::optional<Vec2> GroundTap::Read() {
    constexpr float kFarthest = 14;  // pixels
    constexpr float kLongest = 0.4f;
    const Pointer pointer = FirstPointer();
    if (pointer.begins) {
        down_ = {.at = pointer.at, .time = Time::Unscaled()};
    }
    // A second finger forgets the press. Lifting the fingers of a pinch one by one then finds
    // nothing to judge and gives no tap.
    if (Input::Touches().size() > 1) {
        down_.reset();
    }
    if (!pointer.ends || !down_) {
        return std::nullopt;
    }
    // The press is taken out whatever the verdict, so that it is judged once.
    const Press press = *std::exchange(down_, std::nullopt);
    const bool isTap =
        Distance(press.at, pointer.at) <= kFarthest && Time::Unscaled() - press.time <= kLongest;
    return isTap && !EventSystem::IsPointerOverWidget(pointer.id) ? std::optional(pointer.at)
                                                                  : std::nullopt;
}

}  // namespace Orvessa::Keepwright
