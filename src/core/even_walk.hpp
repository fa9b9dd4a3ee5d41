// For what follows a battle or a server, whose news of it come more seldom than pictures.
#pragma once

#include <algorithm>
#include <optional>

namespace Orvessa {

/// Walks evenly from one place to the next, however many pictures there are between two.
template <class Point>
class EvenWalk {
public:
    /// Where it is after a frame of so many seconds, on its way to the latest place. There is a new
    /// one after every `step`, in seconds.
    Point Follow(Point place, float seconds, float step) {
        // Each place is due a step after the last, though frames bring it sooner or later. It keeps
        // a little in hand, or it would halt before those that come late.
        constexpr float kLeastSteps = 1.2f;
        constexpr float kMostSteps = 1.6f;
        const Point before = at_.value_or(place);
        if (!(place == place_)) {
            place_ = place;
            left_ = std::clamp(left_ + step, kLeastSteps * step, kMostSteps * step);
        }
        at_ = left_ > seconds ? before + (place - before) * (seconds / left_) : place;
        left_ -= seconds;
        return *at_;
    }

private:
    std::optional<Point> at_;
    Point place_{};
    float left_ = 0;  ///< seconds until it is due there
};

}  // namespace Orvessa
