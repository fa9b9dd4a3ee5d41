// For trails that keep so many places, one a frame.
#pragma once

#include <algorithm>

namespace Orvessa {

/// Counts the frames of a usual display. On a faster one some frames only move the newest place on,
/// so that as many reach back as far.
class UsualFrames {
public:
    /// In every frame, with its length.
    void Pass(float seconds) {
        constexpr float kASecond = 60;
        passed_ += seconds * kASecond;
    }

    /// Adds the newest place, behind the others.
    template <class Places>
    void Add(Places& places, const typename Places::value_type& newest) {
        constexpr float kNearly = 0.9f;  // no display is exact
        if (passed_ >= kNearly) {
            passed_ = std::clamp(passed_ - 1, 0.0f, 1.0f);
        } else if (places.size() > 1) {
            places.pop_back();
        }
        places.push_back(newest);
    }

private:
    float passed_ = 0;
};

}  // namespace Orvessa
