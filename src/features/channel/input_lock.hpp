#pragma once

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// Keeps a second press from acting before the first has been answered. A lost answer holds it
/// only for a while. In real seconds.
///
///     if (lock.Take()) {
///         forge.Send(...);
///     }
///
/// Draw the buttons by `IsOn`, call `Answered` for each answer, and redraw in the frame in which
/// `HasJustEnded` is true.
class InputLock {
public:
    struct Lengths {
        float unanswered = 8;
        float afterAnswer = 0;  ///< so that a double press does not act on the new state
    };
    explicit constexpr InputLock(Lengths lengths) : lengths_(lengths) {}

    bool IsOn() const { return Time::Unscaled() < until_; }

    /// False while it is on, and the press must then do nothing.
    bool Take() {
        if (IsOn()) {
            return false;
        }
        HoldFor(lengths_.unanswered);
        return true;
    }

    void Answered() { HoldFor(lengths_.afterAnswer); }

    /// True for one caller, once, after it has run out.
    bool HasJustEnded() {
        const bool ended = held_ && !IsOn();
        held_ = held_ && !ended;
        return ended;
    }

private:
    void HoldFor(float seconds) {
        until_ = Time::Unscaled() + seconds;
        held_ = true;
    }

    Lengths lengths_;
    float until_ = 0;
    bool held_ = false;
};

}  // namespace Orvessa::Keepwright
