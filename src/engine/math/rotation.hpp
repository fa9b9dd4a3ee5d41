#pragma once

#include <glm/gtc/quaternion.hpp>

#include "engine/math/vectors.hpp"

/// Rotations. Angles are in degrees, and no input gives NaN.
namespace Orvessa {

/// Its constructor takes w first. `Quat()` is no rotation; `rotation * vector` turns a vector.
using Quat = glm::quat;

/// Turns about z, then x, then y.
Quat Euler(const Vec3& degrees);
inline Quat Euler(float x, float y, float z) {
    return Euler(Vec3(x, y, z));
}

/// The angles that `Euler` would take, each 0..360.
Vec3 EulerAngles(const Quat& rotation);

Quat AngleAxis(float degrees, const Vec3& axis);

/// Points z along `forward`, with y as near to `up` as it can be.
Quat LookRotation(const Vec3& forward, const Vec3& up = kUp);

/// The shortest turn from one direction to another.
Quat FromToRotation(const Vec3& from, const Vec3& to);

/// For rotations of length 1, which all of these are.
inline Quat Inverse(const Quat& rotation) {
    return glm::conjugate(rotation);
}

/// Along the shorter way; `t` is held to 0..1.
Quat Slerp(const Quat& from, const Quat& to, float t);

float Angle(const Quat& from, const Quat& to);
Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees);

/// Scales, then turns, then moves.
Mat4 PoseMatrix(const Vec3& position, const Quat& rotation, const Vec3& scale);

}  // namespace Orvessa
