// Double presses, where a single one is enough.
#pragma once

#include <string>
#include <string_view>

#include "engine/math/vectors.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

inline constexpr float kLongestDoublePress = 0.5f;  ///< seconds

/// Knows the second half of a double press. On a page that is built anew with each answer, that
/// half would pay for a second level, or take back what the first half has done.
class DoublePress {
public:
    /// Whether a press on `place` is such a half, and so means nothing.
    bool Ends(std::string_view place) {
        const float now = Time::Unscaled();
        if (place == place_ && now - at_ < kLongestDoublePress) {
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

/// What a press at that point opens is out of reach there until a double press would be over.
void ShieldFromDoublePress(Vec2 screenPoint);

}  // namespace Orvessa::Keepwright
