/*
 * Draws a random start for a particle within the emitter's shape. `Draw` picks a direction and a
 * distance for the round shapes, and leaves z as the direction for a point or a box. The result is
 * in the shape's own space, so the caller still has to apply `position` and `rotation`.
 */
#include "engine/particles/particle_effect.hpp"

namespace Orvessa {
namespace {

/// In the x-y plane.
Vec3 AnyBearing(Random& random) {
    const float angle = random.Range(0.0f, 2 * kPi);
    return {std::cos(angle), std::sin(angle), 0};
}

Vec3 AnyDirection(Random& random) {
    // An even z with an even bearing covers the sphere evenly; two even angles would crowd the
    // poles.
    const float z = random.Range(-1.0f, 1.0f);
    return AnyBearing(random) * std::sqrt(1 - z * z) + kForward * z;
}

}  // namespace

Departure EmitterShape::Draw(Random& random) const {
    // The roots spread the points evenly, instead of crowding the centre.
    switch (kind) {
        case ShapeKind::Point:
            break;
        case ShapeKind::Box:
            return {.position =
                        (Vec3{random.Value(), random.Value(), random.Value()} - 0.5f) * size};
        case ShapeKind::Sphere: {
            const Vec3 outward = AnyDirection(random);
            return {.position = outward * (radius * std::cbrt(random.Value())),
                    .direction = outward};
        }
        case ShapeKind::Cone: {
            const Vec3 outward = AnyBearing(random);
            // One share sets both place and lean, so particles fan out without crossing: at 0.5, a
            // cone of 25 degrees starts them half a radius out, leaning 12.5.
            const float share = std::sqrt(random.Value());
            const float lean = angle * kDegToRad * share;
            return {.position = outward * (radius * share),
                    .direction = outward * std::sin(lean) + kForward * std::cos(lean)};
        }
        case ShapeKind::Circle: {
            const Vec3 outward = AnyBearing(random);
            return {.position = outward * (radius * std::sqrt(random.Value())),
                    .direction = outward};
        }
    }
    return {};
}

}  // namespace Orvessa
