#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <numbers>
#include <type_traits>

/// Rounding, conversion and easing of single numbers, defined for every input.
namespace Orvessa {

inline constexpr float kPi = std::numbers::pi_v<float>;
inline constexpr float kDegToRad = kPi / 180.0f;
inline constexpr float kRadToDeg = 180.0f / kPi;

/// Cuts toward zero. NaN, infinite and out-of-range values give the smallest int.
constexpr int ToInt(double value) {
    const bool fits = value > -2147483649.0 && value < 2147483648.0;
    return fits ? static_cast<int>(value) : std::numeric_limits<int>::min();
}

/// As `ToInt`, for 64 bits.
constexpr std::int64_t ToInt64(double value) {
    const bool fits = value >= -0x1p63 && value < 0x1p63;
    return fits ? static_cast<std::int64_t>(value) : std::numeric_limits<std::int64_t>::min();
}

/// To the nearest whole number; halves go to the even one.
template <std::floating_point T>
T Round(T value) {
    return std::nearbyint(value);
}

inline int RoundToInt(double value) {
    return ToInt(Round(value));
}

inline int FloorToInt(double value) {
    return ToInt(std::floor(value));
}

inline int CeilToInt(double value) {
    return ToInt(std::ceil(value));
}

/// Unlike `std::clamp`, defined when `low` is above `high`: `low` is tested first.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    if (value < low) {
        return low;
    }
    return value > high ? high : value;
}

constexpr float Clamp01(float value) {
    return Clamp(value, 0.0f, 1.0f);
}

constexpr float LerpUnclamped(float from, float to, float t) {
    return from + (to - from) * t;
}

/// `t` is held to 0..1.
constexpr float Lerp(float from, float to, float t) {
    return LerpUnclamped(from, to, Clamp01(t));
}

/// Where `value` lies between the two ends, 0..1; 0 when they are equal.
constexpr float InverseLerp(float from, float to, float value) {
    return from == to ? 0.0f : Clamp01((value - from) / (to - from));
}

/// Like `Lerp`, but eased at both ends.
constexpr float SmoothStep(float from, float to, float t) {
    t = Clamp01(t);
    return LerpUnclamped(from, to, t * t * (3.0f - 2.0f * t));
}

/// 1 for zero too.
constexpr float Sign(float value) {
    return value >= 0.0f ? 1.0f : -1.0f;
}

inline float MoveTowards(float current, float target, float maxStep) {
    const float gap = target - current;
    return std::abs(gap) <= maxStep ? target : current + Sign(gap) * maxStep;
}

/// How much of a gap to close in so many seconds: 63 % in 1 / `rate`, whatever the frame rate.
inline float ClosingShare(float rate, float seconds) {
    return Clamp01(1.0f - std::exp(-rate * seconds));
}

inline float Approach(float current, float target, float rate, float seconds) {
    return Lerp(current, target, ClosingShare(rate, seconds));
}

/// Wraps into 0..length, negative values too.
inline float Repeat(float value, float length) {
    return Clamp(value - std::floor(value / length) * length, 0.0f, length);
}

/// Runs from 0 to `length` and back.
inline float PingPong(float value, float length) {
    return length - std::abs(Repeat(value, length * 2.0f) - length);
}

/// The shortest turn between two angles, in degrees, -180..180.
inline float DeltaAngle(float from, float to) {
    const float turn = Repeat(to - from, 360.0f);
    return turn > 180.0f ? turn - 360.0f : turn;
}

inline float MoveTowardsAngle(float current, float target, float maxStep) {
    const float turn = DeltaAngle(current, target);
    return std::abs(turn) <= maxStep ? target : current + Sign(turn) * maxStep;
}

/// The size of a container, as the int that the game counts with.
template <class Container>
constexpr int Count(const Container& container) {
    return static_cast<int>(std::size(container));
}

template <class Container>
constexpr bool InRange(std::int64_t index, const Container& container) {
    return index >= 0 && index < static_cast<std::int64_t>(std::size(container));
}

}  // namespace Orvessa
