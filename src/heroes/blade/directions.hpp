// Directions that may have no length.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Without its height.
inline Vec3 Level(Vec3 vector) {
    return {vector.x, 0, vector.z};
}

/// Of length 1; a vector of a millimetre or less gives way to `fallback`.
inline Vec3 DirectionOr(Vec3 vector, Vec3 fallback) {
    constexpr float kLeastSquared = 1e-6f;
    return Normalized(LengthSquared(vector) > kLeastSquared ? vector : fallback);
}

}  // namespace Orvessa::Keepwright
