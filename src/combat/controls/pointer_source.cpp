/*
 * Builds the list of pointers for one frame from touches, or else the mouse, and then adds the
 * scripted ones. Real and simulated mouse share `MouseToPtrs`, while scripted pointers live in
 * `simPtrs` from one frame to the next and change phase after they have been copied out.
 */
#include "combat/controls/pointer_source.hpp"

#include <algorithm>

#include "combat/touch/touch_options.hpp"
#include "engine/input/input.hpp"

namespace Orvessa::Keepwright::Combat {

void PointerSource::Gather(bool realInput) {
    ptrs.clear();
    if (realInput) {
        GatherReal();
    } else if (simMouse) {
        MouseToPtrs(*std::exchange(simMouse, std::nullopt));
    }
    ptrs.insert(ptrs.end(), simPtrs.begin(), simPtrs.end());

    // This follows the copy into `ptrs`, so a release is reported in one frame before it is
    // dropped, and a press turns into a hold for the next.
    std::erase_if(simPtrs, [](const Ptr& pointer) { return pointer.phase == Ptr::Ended; });
    for (Ptr& pointer : simPtrs) {
        pointer.phase = Ptr::Held;
    }
}

void PointerSource::Simulate(const Ptr& pointer) {
    if (const auto known = std::ranges::find(simPtrs, pointer.id, &Ptr::id);
        known != simPtrs.end()) {
        *known = pointer;
    } else {
        simPtrs.push_back(pointer);
    }
}

void PointerSource::GatherReal() {
    for (const Touch& touch : Input::Touches()) {
        const Ptr::Phase later = touch.IsOver() ? Ptr::Ended : Ptr::Held;
        ptrs.push_back({.id = touch.id,
                        .pos = touch.position,
                        .phase = touch.phase == TouchPhase::Began ? Ptr::Began : later,
                        .canceled = touch.phase == TouchPhase::Canceled});
    }
    const MouseStroke mouse{.down = Input::Pressed(MouseButton::Left),
                            .up = Input::Released(MouseButton::Left),
                            .pos = Input::MousePosition()};
    // The scripted pointers are added later, so an empty list here means no touches. With any
    // touch the mouse is left out.
    if (ptrs.empty() && (mouse.down || mouse.up || Input::Held(MouseButton::Left))) {
        MouseToPtrs(mouse);
    }
}

void PointerSource::MouseToPtrs(const MouseStroke& mouse) {
    const Ptr::Phase later = mouse.up ? Ptr::Ended : Ptr::Held;
    ptrs.push_back({.pos = mouse.pos, .phase = mouse.down ? Ptr::Began : later});
    if (mouse.down && mouse.up && MOUSEFIX()) {
        ptrs.push_back({.pos = mouse.pos, .phase = Ptr::Ended});
    }
}

}  // namespace Orvessa::Keepwright::Combat
