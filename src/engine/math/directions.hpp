// Directions that may have no length, and the angles at which they point.
#pragma once

#include <cmath>
#include <type_traits>

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// It is longer than a thousandth.
template <int N>
bool HasDirection(const glm::vec<N, float>& vector) {
    return LengthSquared(vector) > 1e-6f;
}

/// Of length 1: that of `vector` if it has one, else that of `fallback`.
template <int N>
glm::vec<N, float> DirectionOr(const glm::vec<N, float>& vector,
                               const std::type_identity_t<glm::vec<N, float>>& fallback) {
    return Normalized(HasDirection(vector) ? vector : fallback);
}

/// Without its height.
inline Vec3 Level(Vec3 vector) {
    return {vector.x, 0, vector.z};
}

/// A quarter turn counter-clockwise.
inline Vec2 LeftOf(Vec2 direction) {
    return {-direction.y, direction.x};
}

/// Degrees counter-clockwise from the right: the roll of a picture that is to point that way.
inline float DegreesOf(Vec2 direction) {
    return std::atan2(direction.y, direction.x) * kRadToDeg;
}

/// Degrees clockwise from straight ahead: 0 along y, and 90 along x.
inline float HeadingOf(Vec2 direction) {
    return std::atan2(direction.x, direction.y) * kRadToDeg;
}

/// The heading about the vertical: the yaw of a body that is to face that way.
inline float HeadingOf(Vec3 direction) {
    return HeadingOf(Vec2(direction.x, direction.z));
}

}  // namespace Orvessa
