#pragma once

#include <string>
#include <string_view>

#include <glm/glm.hpp>

#include "core/numbers.hpp"

/// Points and directions. Space is left-handed: x right, y up, z forward.
namespace Orvessa {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Int2 = glm::ivec2;
using Mat4 = glm::mat4;

inline constexpr Vec3 kRight{1, 0, 0};
inline constexpr Vec3 kUp{0, 1, 0};
inline constexpr Vec3 kForward{0, 0, 1};

/// A vector this short has no direction.
inline constexpr float kNoLength = 1e-5f;

template <int N>
float Dot(const glm::vec<N, float>& a, const glm::vec<N, float>& b) {
    return glm::dot(a, b);
}

inline Vec3 Cross(const Vec3& a, const Vec3& b) {
    return glm::cross(a, b);
}

template <int N>
float LengthSquared(const glm::vec<N, float>& vector) {
    return glm::dot(vector, vector);
}

template <int N>
float Length(const glm::vec<N, float>& vector) {
    return glm::length(vector);
}

template <int N>
float Distance(const glm::vec<N, float>& a, const glm::vec<N, float>& b) {
    return glm::length(b - a);
}

/// Length 1, or zero for a vector that has no direction. Use it in place of `glm::normalize`.
template <int N>
glm::vec<N, float> Normalized(const glm::vec<N, float>& vector) {
    const float length = Length(vector);
    return length > kNoLength ? vector / length : glm::vec<N, float>(0.0f);
}

template <int N>
glm::vec<N, float> LerpUnclamped(const glm::vec<N, float>& from, const glm::vec<N, float>& to,
                                 float t) {
    return from + (to - from) * t;
}

/// `t` is held to 0..1.
template <int N>
glm::vec<N, float> Lerp(const glm::vec<N, float>& from, const glm::vec<N, float>& to, float t) {
    return LerpUnclamped(from, to, Clamp01(t));
}

template <int N>
glm::vec<N, float> ClampLength(const glm::vec<N, float>& vector, float maxLength) {
    return Length(vector) > maxLength ? Normalized(vector) * maxLength : vector;
}

template <int N>
glm::vec<N, float> MoveTowards(const glm::vec<N, float>& current, const glm::vec<N, float>& target,
                               float maxStep) {
    const float gap = Distance(current, target);
    return gap <= maxStep || gap == 0.0f ? target : current + (target - current) * (maxStep / gap);
}

/// From a point to the nearest one of the segment between two others.
inline float SegDist(Vec2 point, Vec2 start, Vec2 end) {
    const Vec2 along = end - start;
    const float share = Dot(point - start, along) / std::max(LengthSquared(along), kNoLength);
    return Distance(point, Lerp(start, end, share));
}

/// The vector less its part along `normal`.
Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& normal);

/// Degrees, 0..180; 0 when either has no direction.
float Angle(const Vec3& from, const Vec3& to);

/// Degrees, -180..180: the turn about `axis` that takes one to the other.
float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& axis);

inline Vec3 TransformPoint(const Mat4& matrix, const Vec3& point) {
    return matrix * Vec4(point, 1.0f);
}

inline Vec3 TransformVector(const Mat4& matrix, const Vec3& vector) {
    return matrix * Vec4(vector, 0.0f);
}

/// The inverse of a matrix without perspective; all zero when it has none (a scale of 0).
Mat4 InverseAffine(const Mat4& matrix);

/// Smooth noise, about 0..1.
float PerlinNoise(float x, float y);

namespace Format {

/// "(1.00, 2.00, 3.00)".
std::string Vector(const Vec3& vector, std::string_view pattern = "0.00");
std::string Vector(const Vec2& vector, std::string_view pattern = "0.00");

}  // namespace Format
}  // namespace Orvessa
