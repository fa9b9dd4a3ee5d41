/*
 * Builds the corners of quads from sizes in the layer's own units, which each shape multiplies by
 * `SZ` to get metres. `Now` reads the axes of the view, and the shapes that face the camera
 * combine them; `Ground` uses the world's x and z instead. `Bias` works on a single point and
 * applies no size factor.
 */
#include "skills/quads/quad_shapes.hpp"

#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

Corners Around(Vec3 at, Vec3 right, Vec3 up) {
    return {at - right - up, at + right - up, at + right + up, at - right + up};
}

}  // namespace

QuadView QuadView::Now() {
    return {.R = ZARN_World3D::ScreenVec(1, 0),
            .U = ZARN_World3D::ScreenVec(0, 1),
            .TC = ZARN_World3D::TowardCam()};
}

Corners QuadView::Bill(Vec3 at, float size, float degrees) const {
    // Measured from the middle to the edge: at a factor of 2.2, a size of 0.5 reaches 1.1 metres
    // each way.
    const float half = SZ() * size;
    const float cosine = std::cos(degrees * kDegToRad);
    const float sine = std::sin(degrees * kDegToRad);
    return Around(at, (R * cosine + U * sine) * half, (U * cosine - R * sine) * half);
}

Corners QuadView::BillTall(Vec3 at, float width, float height) const {
    const Vec3 right = R * (SZ() * width);
    // Goes up from `at` in full, whereas `right` is laid off to both sides.
    const Vec3 up = U * (SZ() * height);
    return {at - right, at + right, at + right + up, at - right + up};
}

Corners QuadView::Stretch(Vec3 from, Vec3 to, float width) const {
    constexpr float kSeenFromItsEnd = 1e-10f;
    const Vec2 shown = ZARN_World3D::ScreenDir(to - from);
    const Vec2 along = Normalized(shown);
    // Seen from its end, the direction gives no side to widen towards, so `R` is used.
    const Vec3 side = LengthSquared(shown) < kSeenFromItsEnd ? R : U * along.x - R * along.y;
    const Vec3 half = side * (SZ() * width);
    // Only the width is scaled; `from` and `to` are already points in the world.
    return {from - half, to - half, to + half, from + half};
}

Corners QuadView::Ground(Vec3 at, float size, float degrees) {
    const float half = SZ() * size;
    const float cosine = std::cos(degrees * kDegToRad);
    const float sine = std::sin(degrees * kDegToRad);
    return Around(at, Vec3(cosine, 0, sine) * half, Vec3(-sine, 0, cosine) * half);
}

Vec3 QuadView::Bias(Vec3 point) const {
    constexpr float kForwardMetres = 5;
    constexpr float kFullWithin = 1.5f;
    constexpr float kNoneBeyond = 4.5f;
    if (!biasAt) {
        return point;
    }
    // Measured over the ground, so a high point counts as near too. At 3 metres the share is 0.5,
    // which brings it 2.5 metres forward.
    const float away = Length(Vec2(point.x - biasAt->x, point.z - biasAt->z));
    return point + TC * (kForwardMetres * InverseLerp(kNoneBeyond, kFullWithin, away));
}

}  // namespace Orvessa::Keepwright::Skills
