// Double presses, where a single one is enough.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// Knows the second half of a double press. On a page that is built anew with each answer, that
/// half would pay for a second level, or take back what the first half has done.
class DoublePress {
public:
    /// Whether a press on `place` is such a half, and so means nothing.
    bool Ends(std::string_view place) {
        constexpr float kLongest = 0.5f;  // seconds
        const float now = Time::Unscaled();
        if (place == place_ && now - at_ < kLongest) {
            return true;
        }
        place_ = place;
        at_ = now;
        return false;
    }

private:
    std::string place_;  ///< of the last press that counted
    float at_ = -1;
};

}  // namespace Orvessa::Keepwright
