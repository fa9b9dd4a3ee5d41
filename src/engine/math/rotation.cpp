/*
 * Builds, reads back and blends unit quaternions from degrees, axes and directions. Vectors that
 * are too short come out of `Normalized` as zero, and the code tests for that instead of dividing
 * by their length. `LookRotation` falls back on `FromToRotation`, which ends in `AngleAxis`, while
 * `RotateTowards` measures with `Angle` before it calls `Slerp`.
 */
#include "engine/math/rotation.hpp"

namespace Orvessa {

Quat Euler(const Vec3& degrees) {
    const Vec3 radians = degrees * kDegToRad;
    return glm::angleAxis(radians.y, kUp) * glm::angleAxis(radians.x, kRight) *
           glm::angleAxis(radians.z, kForward);
}

// In the matrix that `Euler` makes, forward.y is -sin x, so x is found within -90..90 before the
// wrap. The result can thus be other angles for the same turn: `Euler(100, 0, 0)` reads back as
// about (80, 180, 180).
Vec3 EulerAngles(const Quat& rotation) {
    const glm::mat3 axes = glm::mat3_cast(rotation);
    const Vec3& right = axes[0];
    const Vec3& up = axes[1];
    const Vec3& forward = axes[2];

    const float level = std::hypot(forward.x, forward.z);
    Vec3 radians(std::atan2(-forward.y, level), std::atan2(forward.x, forward.z),
                 std::atan2(right.y, up.y));
    // Looking straight up or down, y and z turn about the same line: y takes it all.
    if (level < 1e-4f) {
        radians.y = std::atan2(-right.z, right.x);
        radians.z = 0.0f;
    }

    // Rounding noise just below zero must not read as a full turn.
    const auto wrap = [](float degrees) { return degrees < -1e-3f ? degrees + 360.0f : degrees; };
    const Vec3 degrees = radians * kRadToDeg;
    return glm::max(Vec3(wrap(degrees.x), wrap(degrees.y), wrap(degrees.z)), Vec3(0.0f));
}

Quat AngleAxis(float degrees, const Vec3& axis) {
    const Vec3 unit = Normalized(axis);
    return unit == Vec3(0.0f) ? Quat() : glm::angleAxis(degrees * kDegToRad, unit);
}

Quat LookRotation(const Vec3& forward, const Vec3& up) {
    const Vec3 z = Normalized(forward);
    const Vec3 x = Normalized(Cross(Normalized(up), z));
    // x vanishes when `forward` lies along `up` or when either has no length. No roll can be
    // worked out then, so the shortest turn from z decides it.
    if (x == Vec3(0.0f)) {
        return FromToRotation(kForward, z);
    }
    return glm::normalize(glm::quat_cast(glm::mat3(x, Cross(z, x), z)));
}

Quat FromToRotation(const Vec3& from, const Vec3& to) {
    const Vec3 start = Normalized(from);
    const Vec3 end = Normalized(to);
    Vec3 axis = Cross(start, end);
    if (Length(axis) <= kNoLength) {
        // Parallel or opposite: any line at a right angle serves.
        axis = ProjectOnPlane(std::abs(start.y) < 0.9f ? kUp : kRight, start);
    }
    return AngleAxis(Angle(start, end), axis);
}

Quat Slerp(const Quat& from, const Quat& to, float t) {
    return glm::normalize(glm::slerp(from, to, Clamp01(t)));
}

float Angle(const Quat& from, const Quat& to) {
    // q and -q are the same rotation, so dropping the sign of w keeps the angle within 0..180.
    const Quat turn = Inverse(from) * to;
    return 2.0f * std::atan2(Length(Vec3(turn.x, turn.y, turn.z)), std::abs(turn.w)) * kRadToDeg;
}

Quat RotateTowards(const Quat& from, const Quat& to, float maxDegrees) {
    const float gap = Angle(from, to);
    // A gap of 90 degrees with a limit of 30 goes a third of the way.
    return gap <= maxDegrees || gap == 0.0f ? to : Slerp(from, to, maxDegrees / gap);
}

Mat4 PoseMatrix(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    const glm::mat3 axes = glm::mat3_cast(rotation);
    return {Vec4(axes[0] * scale.x, 0.0f), Vec4(axes[1] * scale.y, 0.0f),
            Vec4(axes[2] * scale.z, 0.0f), Vec4(position, 1.0f)};
}

}  // namespace Orvessa
