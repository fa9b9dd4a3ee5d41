#pragma once

#include <deque>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Where a dragon's head has been lately, which its body follows.
class DragonTrail {
public:
    void Add(Vec3 head);
    /// To the right at first.
    Vec3 HeadDirection() const;

    /// Finds points ever farther behind the head.
    class Walk {
    public:
        explicit Walk(const DragonTrail& trail) : hist(trail.hist) {}
        /// The oldest point when the way is shorter than that.
        Vec3 Behind(float distance);
        /// From just before the place that was reached towards `from`.
        Vec3 Onward(Vec3 from) const;

    private:
        const std::deque<Vec3>& hist;
        std::size_t j = 0;  ///< the last point passed
        float covered_ = 0;
    };

private:
    std::deque<Vec3> hist;  ///< newest first
};

}  // namespace Orvessa::Keepwright
