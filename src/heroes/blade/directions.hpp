// Directions that may have no length.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Without its height.
inline Vec3 Level(Vec3 vector) {
    return {vector.x, 0, vector.z};
}

/// It is longer than a millimetre.
inline bool HasDirection(Vec3 vector) {
    return LengthSquared(vector) > 1e-6f;
}

/// Of length 1: that of `vector` if it has one, else that of `fallback`.
inline Vec3 DirectionOr(Vec3 vector, Vec3 fallback) {
    return Normalized(HasDirection(vector) ? vector : fallback);
}

}  // namespace Orvessa::Keepwright
