// Evenly spread random points, from the game's shared stream.
#pragma once

#include "core/random.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa {

/// No farther than 1 from the origin.
template <int N>
glm::vec<N, float> RandomWithinOne() {
    glm::vec<N, float> point;
    do {
        for (int axis = 0; axis < N; ++axis) {
            point[axis] = Random::Shared().Range(-1.0f, 1.0f);
        }
    } while (LengthSquared(point) > 1);
    return point;
}

inline Vec2 RandomInDisc() {
    return RandomWithinOne<2>();
}

inline Vec3 RandomInSphere() {
    return RandomWithinOne<3>();
}

}  // namespace Orvessa
