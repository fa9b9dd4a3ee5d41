/*
 * Builds a camera's view and projection matrices and converts points between the world, the
 * viewport (0 to 1 across the camera's area) and the screen. The way out multiplies by view and
 * projection; the way back unprojects two clip depths and follows the line through them. Positions
 * go through the view matrix in doubles, so that the large offsets of a distant camera cancel
 * before anything is rounded to float.
 */
#include "engine/render/camera.hpp"

#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"

namespace Orvessa {
namespace {

/// The point in view space at a viewport position and a depth of the clip cube, -1 to 1.
glm::dvec3 Unproject(const Mat4& projection, Vec2 viewportPoint, double clipDepth) {
    const glm::dvec4 clip(glm::dvec2(viewportPoint) * 2.0 - 1.0, clipDepth, 1);
    const glm::dvec4 point = glm::inverse(glm::dmat4(projection)) * clip;
    // Dividing by w undoes the perspective; for an orthographic projection w is 1.
    return glm::dvec3(point) / point.w;
}

Vec2 ToViewport(const PixelRect& area, Vec2 screenPoint) {
    // At least 1, so that an empty area does not divide by zero.
    return (screenPoint - Vec2(area.x, area.y)) / glm::max(Vec2(area.width, area.height), 1.0f);
}

}  // namespace

// The first active camera marked as main wins; without one the handle stays empty.
Handle<Camera> Camera::Main() {
    Handle<Camera> main;
    ForEachActive([&main](Camera& camera) {
        if (camera.isMain && !main) {
            main = &camera;
        }
    });
    return main;
}

void Camera::Render() {
    if (target) {
        Graphics::DrawCamera(*this);
    }
}

PixelRect Camera::TargetArea() const {
    return {.width = target ? target->Width() : Screen::Width(),
            .height = target ? target->Height() : Screen::Height()};
}

PixelRect Camera::PixelArea() const {
    const PixelRect whole = TargetArea();
    const auto edge = [](float share, int size) {
        return std::max(RoundToInt(Clamp01(share) * static_cast<float>(size)), 0);
    };
    // Edges are rounded, not widths, so viewports that share an edge meet without a gap or an
    // overlap, even when an odd width is split in half.
    const int left = edge(viewport.x, whole.width);
    const int bottom = edge(viewport.y, whole.height);
    return whole.Intersection({left, bottom, edge(viewport.Right(), whole.width) - left,
                               edge(viewport.Top(), whole.height) - bottom});
}

float Camera::Aspect() const {
    const PixelRect area = PixelArea();
    const Vec2 size = glm::max(Vec2(area.width, area.height), 1.0f);
    return fixedAspect.value_or(size.x / size.y);
}

glm::dmat4 Camera::PreciseViewMatrix() const {
    if (explicitView) {
        return *explicitView;
    }
    glm::dmat4 toWorld = glm::mat4_cast(glm::normalize(glm::dquat(GetNode()->Rotation())));
    // View space looks along negative z, while the node faces along its positive z.
    toWorld[2] = -toWorld[2];
    toWorld[3] = glm::dvec4(GetNode()->Position(), 1);
    return glm::inverse(toWorld);
}

Mat4 Camera::ViewMatrix() const {
    return PreciseViewMatrix();
}

Mat4 Camera::ProjectionMatrix() const {
    if (explicitProjection) {
        return *explicitProjection;
    }
    if (!orthographic) {
        return PerspectiveProjection(fieldOfView, Aspect(), nearPlane, farPlane);
    }
    // `orthographicSize` is half the visible height: 5 at an aspect of 2 shows 20 by 10 units.
    const float halfWidth = orthographicSize * Aspect();
    return OrthographicProjection(-halfWidth, halfWidth, -orthographicSize, orthographicSize,
                                  nearPlane, farPlane);
}

CameraView Camera::View() const {
    return {PreciseViewMatrix(), ProjectionMatrix()};
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec4 inView = PreciseViewMatrix() * glm::dvec4(point, 1);
    const Vec4 clip = ProjectionMatrix() * inView;
    // A point with w = 0 has no place on the screen; it is reported at the centre instead of
    // dividing by zero.
    const Vec2 onScreen = clip.w == 0 ? Vec2(0) : Vec2(clip) / clip.w;
    // The third component is the distance in front of the camera along its view direction,
    // negative behind it. `ViewportToWorld` takes the same measure.
    return {onScreen * 0.5f + 0.5f, -inView.z};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const PixelRect area = PixelArea();
    return Vec3(area.x, area.y, 0) + WorldToViewport(point) * Vec3(area.width, area.height, 1);
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
    const Mat4 projection = ProjectionMatrix();
    const glm::dvec3 nearest = Unproject(projection, point, -1);
    const glm::dvec3 along = Unproject(projection, point, 0) - nearest;
    // Moves along the line until view z is -point.z: from z = -1 with a step of -2, a depth of 5
    // needs (-5 + 1) / -2 = 2 steps. This holds for perspective and orthographic projections
    // alike.
    const glm::dvec3 inView = nearest + along * ((-point.z - nearest.z) / along.z);
    return glm::inverse(PreciseViewMatrix()) * glm::dvec4(inView, 1);
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
    return ViewportToWorld({ToViewport(PixelArea(), point), point.z});
}

Ray Camera::ScreenToRay(Vec2 point) const {
    const Mat4 projection = ProjectionMatrix();
    const Vec2 viewportPoint = ToViewport(PixelArea(), point);
    const glm::dvec3 nearest = Unproject(projection, viewportPoint, -1);
    const glm::dvec3 along = Unproject(projection, viewportPoint, 0) - nearest;
    const glm::dmat4 toWorld = glm::inverse(PreciseViewMatrix());
    // The origin lies at clip depth -1, not at the camera's position. The direction has w = 0, so
    // the camera's translation does not affect it.
    return {.origin = toWorld * glm::dvec4(nearest, 1),
            .direction = glm::normalize(toWorld * glm::dvec4(along, 0))};
}

}  // namespace Orvessa
