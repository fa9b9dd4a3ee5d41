/*
 * Builds projections and derives from a view and a projection matrix what culling and sizing need.
 * Positions are taken relative to the eye, so large coordinates cancel before the rest of the
 * arithmetic. The constructor fills the fields, and the queries only read them.
 */
#include "engine/render/record/camera_view.hpp"

#include <glm/ext/matrix_clip_space.hpp>

namespace Orvessa {

Mat4 OrthographicProjection(float left, float right, float bottom, float top, float nearPlane,
                            float farPlane) {
    return glm::orthoRH_NO(left, right, bottom, top, nearPlane, farPlane);
}

Mat4 PerspectiveProjection(float verticalDegrees, float aspect, float nearPlane, float farPlane) {
    // At 90 degrees the tangent of the half angle is 1, so the half height equals the near
    // distance.
    const float halfHeight = nearPlane * std::tan(glm::radians(verticalDegrees) / 2);
    const float halfWidth = halfHeight * aspect;
    return glm::frustumRH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, nearPlane, farPlane);
}

CameraView::CameraView(const glm::dmat4& view, const Mat4& projection)
    : perspective(projection[3][3] == 0), projection(projection) {
    const glm::dmat4 toWorld = glm::inverse(view);
    origin = Vec3(toWorld[3]);
    right = glm::normalize(Vec3(toWorld[0]));
    up = glm::normalize(Vec3(toWorld[1]));
    forward = -glm::normalize(Vec3(toWorld[2]));

    // In doubles, so that what rounding took from a distant origin is kept here.
    relativeView = Mat4(view);
    relativeView[3] = Vec4(view * glm::dvec4(glm::dvec3(origin), 1));
    depthAxis = -Vec3(glm::transpose(relativeView)[2]);

    // A point is inside when x, y and z each lie between -w and w, so each axis gives two planes:
    // the w row plus and minus its own.
    const Mat4 rows = glm::transpose(projection * relativeView);
    for (int axis = 0; axis < 3; ++axis) {
        planes[2 * axis] = rows[3] + rows[axis];
        planes[2 * axis + 1] = rows[3] - rows[axis];
    }
}

bool CameraView::Sees(const Bounds& bounds) const {
    const Vec3 centre = bounds.center - origin;
    for (const Vec4& plane : planes) {
        const Vec3 normal(plane);
        // How far the box extends along the normal. With its centre 2 outside and a reach of 3,
        // the sum is 1 and the box still counts as seen.
        const float reach = glm::dot(glm::abs(normal), bounds.extents);
        // Written so that a box that is not a number is out of view.
        if (!(glm::dot(normal, centre) + plane.w + reach >= 0)) {
            return false;
        }
    }
    return true;
}

Vec3 CameraView::TowardsViewer(Vec3 point) const {
    return perspective ? Normalized(origin - point) : -forward;
}

float CameraView::ScreenShare(Vec3 point, float size) const {
    const float viewSize = size * glm::length(Vec3(relativeView * Vec4(up, 0)));
    // Distance, not depth, so that turning the camera does not change the share.
    const float distance = perspective ? glm::length(relativeView * Vec4(point - origin, 0)) : 1;
    // The picture is 2 high in clip space, hence the half. At 90 degrees, a size of 2 at distance
    // 4 gives 0.25.
    return viewSize * std::abs(projection[1][1]) / 2 / std::max(distance, 1e-6f);
}

}  // namespace Orvessa
