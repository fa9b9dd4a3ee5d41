// Where something stands on the floor of a real-time room.
#pragma once

#include <cmath>

namespace Orvessa::Keepwright {

/// In metres of the room: x along the arena, z across it.
struct MpPoint {
    float x = 0.0f;
    float z = 0.0f;

    bool operator==(const MpPoint&) const = default;
    MpPoint operator+(MpPoint other) const { return {x + other.x, z + other.z}; }
    MpPoint operator-(MpPoint other) const { return {x - other.x, z - other.z}; }
    MpPoint operator*(float factor) const { return {x * factor, z * factor}; }
    MpPoint operator/(float divisor) const { return {x / divisor, z / divisor}; }

    float SquaredLength() const { return x * x + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }

    // Friends, so that they do not hide the engine's functions of the same names.
    friend float Dot(MpPoint a, MpPoint b) { return a.x * b.x + a.z * b.z; }
    friend float Distance(MpPoint a, MpPoint b) { return (b - a).Length(); }
};

/// As far from one point to the other as `length` goes, but not beyond it.
inline MpPoint Toward(MpPoint from, MpPoint to, float length) {
    const float whole = Distance(from, to);
    return whole > length ? from + (to - from) * (length / whole) : to;
}

/// Of length 1, or zero for a vector too short to have a direction.
inline MpPoint Direction(MpPoint vector) {
    constexpr float kShortest = 1e-5f;
    const float length = vector.Length();
    return length > kShortest ? vector / length : MpPoint();
}

/// How far a point is from a line, whose ends may coincide.
inline float DistanceToLine(MpPoint point, MpPoint from, MpPoint to) {
    const MpPoint way = to - from;
    const float square = way.SquaredLength();
    const float along = square > 0.0f ? Dot(point - from, way) / square : 0.0f;
    return Distance(point, from + way * (along < 0.0f ? 0.0f : along > 1.0f ? 1.0f : along));
}

}  // namespace Orvessa::Keepwright
