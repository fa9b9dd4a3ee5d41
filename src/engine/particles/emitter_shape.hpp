// Where particles are born, and which way they leave.
#pragma once

#include "core/random.hpp"
#include "engine/math/rotation.hpp"

namespace Orvessa {

enum class ShapeKind {
    Point,   ///< along z
    Box,     ///< anywhere inside, along z
    Sphere,  ///< anywhere inside, outward
    Cone,    ///< anywhere on its base, fanning out about z
    Circle,  ///< anywhere on a disc in the x-y plane, outward
};

/// The `rotation` that makes a cone open upward, or lays a circle on the ground.
inline constexpr Vec3 kShapeUpward{-90, 0, 0};

struct Departure {
    Vec3 position{0};
    Vec3 direction = kForward;  ///< of length 1
};

struct EmitterShape {
    /// A random start, before `rotation` is applied.
    Departure Draw(Random& random) const;

    ShapeKind kind = ShapeKind::Point;
    Vec3 size{1};  ///< of a box
    float radius = 1;
    float angle = 25;  ///< degrees from a cone's axis to its side
    // Within the node.
    Vec3 position{0};
    Vec3 rotation{0};  ///< Euler angles
};

}  // namespace Orvessa
