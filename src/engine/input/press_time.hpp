// Tells the second half of a double press from a press of its own.
#pragma once

#include <limits>

#include "engine/scene/time.hpp"

namespace Orvessa {

/// When something was last pressed. Whoever presses twice by habit means one thing.
class PressTime {
public:
    static PressTime Now() {
        PressTime now;
        now.at_ = Time::Unscaled();
        return now;
    }

    /// A press that this frame brings may be the second half. One that came during a long frame is
    /// heard of only after it.
    bool IsFresh() const {
        constexpr float kLongest = 0.5f;  // seconds
        return Time::Unscaled() - Time::UnscaledDelta() - at_ < kLongest;
    }

    /// For a toggle, which a second half would put back: whether this frame's press switches it. If
    /// so, that was its last.
    bool Switches() {
        const bool isNew = !IsFresh();
        *this = isNew ? Now() : *this;
        return isNew;
    }

private:
    float at_ = -std::numeric_limits<float>::infinity();
};

}  // namespace Orvessa
