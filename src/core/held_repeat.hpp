// For a press that does its work again and again for as long as it is held.
#pragma once

#include <limits>

namespace Orvessa {

/// Every place where a press can be held has the same rhythm.
class HeldRepeat {
public:
    /// Longer than any tap.
    static constexpr float kHoldSeconds = 0.4f;
    static constexpr float kSecondsBetween = 0.1f;

    /// The press has begun, or is yet to begin.
    void Begin(float now) {
        next_ = now + kHoldSeconds;
        hasRepeated_ = false;
    }
    bool IsDue(float now) {
        if (now < next_) {
            return false;
        }
        next_ = now + kSecondsBetween;
        hasRepeated_ = true;
        return true;
    }
    /// Nothing more is due in this press.
    void Stop() { next_ = std::numeric_limits<float>::max(); }
    /// The press has done work already, so its end is no tap.
    bool HasRepeated() const { return hasRepeated_; }

private:
    float next_ = 0;
    bool hasRepeated_ = false;
};

}  // namespace Orvessa
