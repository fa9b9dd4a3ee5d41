/*
 * Turns points and sizes into the four corners of a quad, and hands a batch's finished vertices to
 * the draw queue. `Now` takes the view's axes from the 3D world; the shapes are then built from
 * these, save `Ground`, which needs no view. The corners run around the quad, and `Submit` counts
 * on four vertices for each.
 */
#include "skills/quads/quad_batch.hpp"

#include <algorithm>

#include "engine/render/record/draw_queue.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

Corners Around(Vec3 at, Vec3 right, Vec3 up) {
    return {at - right - up, at + right - up, at + right + up, at - right + up};
}

}  // namespace

Handle<QuadBatch> QuadBatch::Make(std::string name, Handle<Node> parent, int layer,
                                  Ref<Material> material) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(layer);
    const Handle<QuadBatch> batch = node->Add<QuadBatch>();
    batch->SetMaterial(std::move(material));
    return batch;
}

Bounds QuadBatch::WorldBounds() const {
    // So wide that the batch stays in view wherever its quads are.
    constexpr float kEverywhere = 50000;
    return {.center = Vec3(0), .extents = Vec3(kEverywhere)};
}

void QuadBatch::Submit(DrawQueue& queue) {
    // An empty batch asks the queue for nothing.
    if (!vertices.empty()) {
        std::ranges::copy(vertices, queue.AddQuads({}, vertices.size() / 4).begin());
    }
}

QuadView QuadView::Now() {
    return {.R = ZARN_World3D::ScreenVec(1, 0),
            .U = ZARN_World3D::ScreenVec(0, 1),
            .TC = ZARN_World3D::TowardCam()};
}

Corners QuadView::Bill(Vec3 at, float size, float degrees) const {
    const float cosine = std::cos(degrees * kDegToRad);
    const float sine = std::sin(degrees * kDegToRad);
    // Both axes turn together, so the quad keeps its shape; at 90 degrees right becomes `U` and up
    // becomes `-R`.
    return Around(at, (R * cosine + U * sine) * size, (U * cosine - R * sine) * size);
}

Corners QuadView::BillTall(Vec3 at, float width, float height) const {
    const Vec3 right = R * width;
    const Vec3 up = U * height;
    // `at` is the middle of the lower edge, so `height` is the whole height while `width` is half
    // the whole width.
    return {at - right, at + right, at + right + up, at - right + up};
}

Vec3 QuadView::SideOf(Vec3 direction) const {
    constexpr float kSeenFromItsEnd = 1e-10f;
    const Vec2 shown = ZARN_World3D::ScreenDir(direction);
    const Vec2 along = Normalized(shown);
    // A direction seen from its end has no length on the screen and so no side; `R` stands in, and
    // the quad keeps its width.
    return LengthSquared(shown) < kSeenFromItsEnd ? R : U * along.x - R * along.y;
}

Corners QuadView::Stretch(Vec3 from, Vec3 to, float width) const {
    const Vec3 half = SideOf(to - from) * width;
    return {from - half, to - half, to + half, from + half};
}

Corners QuadView::Ground(Vec3 at, float size, float degrees) {
    const float cosine = std::cos(degrees * kDegToRad);
    const float sine = std::sin(degrees * kDegToRad);
    return Around(at, Vec3(cosine, 0, sine) * size, Vec3(-sine, 0, cosine) * size);
}

Vec3 QuadView::Bias(Vec3 point) const {
    constexpr float kFullWithin = 1.5f;
    constexpr float kNoneBeyond = 4.5f;
    // Starting at the limit gives no shift when `biasAt` is empty. Height is left out of the
    // distance: at 3 metres across the ground the share is 0.5, so a `biasM` of 5 moves the point
    // 2.5 metres.
    float nearest = kNoneBeyond;
    for (const Vec3 at : biasAt) {
        nearest = std::min(nearest, Length(Vec2(point.x - at.x, point.z - at.z)));
    }
    return point + TC * (biasM * InverseLerp(kNoneBeyond, kFullWithin, nearest));
}

}  // namespace Orvessa::Keepwright::Skills
