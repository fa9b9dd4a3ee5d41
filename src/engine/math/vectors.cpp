/*
 * Holds the vector maths that takes more than a line: projection, angles, the affine inverse,
 * noise and printing. Input without a usable length or determinant gets a plain result, such as an
 * angle of 0 or a zero matrix.
 */
#include "engine/math/vectors.hpp"

#include <fmt/format.h>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/noise.hpp>

#include "core/format.hpp"

namespace Orvessa {

Vec3 ProjectOnPlane(const Vec3& vector, const Vec3& normal) {
    // A normal without direction becomes zero here, and the vector then comes back unchanged.
    const Vec3 unit = Normalized(normal);
    return vector - unit * Dot(vector, unit);
}

float Angle(const Vec3& from, const Vec3& to) {
    if (Length(from) <= kNoLength || Length(to) <= kNoLength) {
        return 0.0f;
    }
    return std::atan2(Length(Cross(from, to)), Dot(from, to)) * kRadToDeg;
}

float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& axis) {
    return Angle(from, to) * Sign(Dot(axis, Cross(from, to)));
}

Mat4 InverseAffine(const Mat4& matrix) {
    // `isnormal` turns down zero, infinity and NaN, and also denormal determinants, whose
    // reciprocal can overflow a float.
    const bool invertible = std::isnormal(glm::determinant(glm::mat3(matrix)));
    return invertible ? glm::affineInverse(matrix) : Mat4(0.0f);
}

float PerlinNoise(float x, float y) {
    return 0.5f + 0.5f * glm::perlin(Vec2(x, y));
}

std::string Format::Vector(const Vec3& vector, std::string_view pattern) {
    return fmt::format("({}, {}, {})", Number(vector.x, pattern), Number(vector.y, pattern),
                       Number(vector.z, pattern));
}

std::string Format::Vector(const Vec2& vector, std::string_view pattern) {
    return fmt::format("({}, {})", Number(vector.x, pattern), Number(vector.y, pattern));
}

}  // namespace Orvessa
