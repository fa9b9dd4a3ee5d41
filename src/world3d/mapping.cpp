#include "world3d/mapping.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kRootHalf = 0.70710677f;
constexpr float kArtPixelsPerMetre = 61.6f;
constexpr float kFigureScale = 0.95f;
/// Puts the whole 3D world well in front of the camera.
constexpr float kDepthOffset = 2000;
constexpr float kLeastDeterminant = 1e-8f;

}  // namespace

WorldMapping WorldMapping::Of(const Grid& grid) {
    const Vec3 x = grid.stepX;
    const Vec3 y = grid.stepY;
    const float theta =
        std::asin(std::min(std::abs(x.y) / std::max(std::abs(x.x), kNoLength), 1.0f));
    const float scale = kArtPixelsPerMetre * grid.worldPerPixel * kFigureScale;
    const float mpc = (Length(x) > 0 ? std::abs(x.x) / kRootHalf : 1) / scale;

    const float rise = scale * std::cos(theta);
    const float recession = kRootHalf * rise;
    // By columns: where a metre along x, y and z goes, and then the origin.
    const Mat4 matrix(Vec4(x.x / mpc, x.y / mpc, recession, 0),
                      Vec4(0, rise, -scale * std::sin(theta), 0),
                      Vec4(y.x / mpc, y.y / mpc, recession, 0),
                      Vec4(grid.origin.x, grid.origin.y, grid.cameraZ + kDepthOffset, 1));
    return {.O = grid.origin, .X = x, .Y = y, .theta = theta, .S = scale, .MPC = mpc, .T = matrix};
}

std::optional<Vec3> WorldMapping::To3D(Vec3 point, float height) const {
    const Vec2 alongX = T[0];
    const Vec2 alongZ = T[2];
    const float determinant = alongX.x * alongZ.y - alongX.y * alongZ.x;
    if (std::abs(determinant) < kLeastDeterminant) {
        return std::nullopt;
    }
    const Vec2 flat = Vec2(point) - Vec2(T[3]) - Vec2(T[1]) * height;
    return Vec3((alongZ.y * flat.x - alongZ.x * flat.y) / determinant, height,
                (alongX.x * flat.y - alongX.y * flat.x) / determinant);
}

std::optional<Vec3> WorldMapping::OntoGround(Vec3 point, const GroundHeight& ground) const {
    constexpr int kMostProbes = 8;  // it takes between 3 and 4 on the average
    constexpr float kExact = 0.03f;
    constexpr float kSteepest = 0.9f;  // a slope along which the view looks has no single point
    std::optional<Vec3> found = To3D(point);
    Vec2 last{0.0f};    // the height tried before, and the ground's there
    float rise = 0.0f;  // of the ground, for each metre by which the point is raised
    for (int i = 0; found && i < kMostProbes; ++i) {
        const Vec2 tried{found->y, ground(*found)};
        const float missing = tried.y - tried.x;
        if (std::abs(missing) < kExact) {
            break;
        }
        if (tried.x != last.x) {
            rise = Clamp((tried.y - last.y) / (tried.x - last.x), -3.0f, kSteepest);
        }
        last = tried;
        found = To3D(point, tried.x + missing / (1.0f - rise));
    }
    return found;
}

Vec3 WorldMapping::ScreenVec(float dx, float dy) const {
    return TransformVector(InverseAffine(T), Vec3(dx, dy, 0) * S);
}

Vec3 WorldMapping::TowardCam() const {
    return Normalized(TransformVector(InverseAffine(T), -kForward));
}

}  // namespace Orvessa::Keepwright
