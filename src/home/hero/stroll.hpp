// A walk through the town, wherever its owner is sent. Points are in cells.
#pragma once

#include <optional>
#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

struct Stroll {
    static constexpr float MPS = 1.55f;  ///< metres a second

    bool Arrived() const { return pi >= Count(path); }
    /// False for a way that leads no further.
    bool Take(std::vector<Vec2> way);
    /// Gives the metres covered. Who stands turns to `faced`, unless that is close by.
    float Step(float seconds, float metresPerCell, std::optional<Vec2> faced);

    Vec2 pos{0.0f};
    std::vector<Vec2> path{};
    int pi = 0;       ///< the next point of the path
    float yaw = 225;  ///< see `HeadingOf`
};

}  // namespace Orvessa::Keepwright
