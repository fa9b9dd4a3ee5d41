#pragma once

#include <span>

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// A box along the axes.
struct Bounds {
    Vec3 center;
    Vec3 extents;  ///< half the size

    static Bounds Between(const Vec3& min, const Vec3& max) {
        return {.center = (min + max) * 0.5f, .extents = (max - min) * 0.5f};
    }

    /// The smallest box that holds the points; for none, a point at the origin.
    static Bounds Around(std::span<const Vec3> points) {
        Vec3 min = points.empty() ? Vec3(0.0f) : points.front();
        Vec3 max = min;
        for (const Vec3& point : points) {
            min = glm::min(min, point);
            max = glm::max(max, point);
        }
        return Between(min, max);
    }

    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
    Vec3 Size() const { return extents * 2.0f; }

    void Encapsulate(const Vec3& point) { Encapsulate(Bounds{.center = point}); }
    void Encapsulate(const Bounds& other) {
        *this = Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
    }

    bool Contains(const Vec3& point) const { return Intersects({.center = point}); }
    bool Intersects(const Bounds& other) const {
        const Vec3 gap = glm::abs(other.center - center);
        return glm::all(glm::lessThanEqual(gap, extents + other.extents));
    }

    /// The box around this one after a matrix has moved it.
    Bounds Transformed(const Mat4& matrix) const {
        return {.center = TransformPoint(matrix, center),
                .extents = glm::abs(Vec3(matrix[0])) * extents.x +
                           glm::abs(Vec3(matrix[1])) * extents.y +
                           glm::abs(Vec3(matrix[2])) * extents.z};
    }
};

}  // namespace Orvessa
