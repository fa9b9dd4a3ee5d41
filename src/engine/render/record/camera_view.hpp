// What one camera sees in one frame, in the forms that culling and geometry need.
#pragma once

#include <array>

#include "engine/math/bounds.hpp"

namespace Orvessa {

// View space has x to the right, y up, and the camera looking along -z, as OpenGL expects. The
// world is left-handed, so an ordinary view matrix has a negative determinant.

Mat4 OrthographicProjection(float left, float right, float bottom, float top, float nearPlane,
                            float farPlane);
Mat4 PerspectiveProjection(float verticalDegrees, float aspect, float nearPlane, float farPlane);

/// Everything comes from the two matrices, which may hold a scale or a mirror.
struct CameraView {
    CameraView() = default;
    CameraView(const glm::dmat4& view, const Mat4& projection);

    bool Sees(const Bounds& bounds) const;
    /// How far in front of the camera a point lies, in view units.
    float DepthOf(Vec3 point) const { return glm::dot(depthAxis, point - origin); }
    /// The unit vector from a point towards the viewer.
    Vec3 TowardsViewer(Vec3 point) const;
    /// The share of the picture's height that `size` world units take up at a point.
    float ScreenShare(Vec3 point, float size) const;

    Vec3 origin{0};  ///< the eye; shaders get positions relative to it
    // Unit vectors in the world that show as rightward, upward, and away from the viewer.
    Vec3 right{1, 0, 0};
    Vec3 up{0, 1, 0};
    Vec3 forward{0, 0, 1};
    bool perspective = false;
    Mat4 relativeView{1};  ///< from `origin`-relative world space to view space
    Mat4 projection{1};
    Vec3 depthAxis{0, 0, 1};
    std::array<Vec4, 6> planes{};  ///< relative to `origin`, facing inwards
};

}  // namespace Orvessa
