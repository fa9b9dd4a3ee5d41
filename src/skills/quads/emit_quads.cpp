/*
 * Turns the live quads into vertices. Emit empties the batches, skips quads that would not show,
 * works out the corners of each other one, and adds them to the batch that fits its sheet,
 * blending and plane. The number of vertices it returns is the sum over all batches.
 */
#include "launch/option.hpp"
#include "skills/quads/atlas_sheet.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/quads/quad_shapes.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Flat quads lie on the ground, and not over everything that stands there.
constexpr OnWhenOne GroundAmongScenery{"-zarnfxground", true};

constexpr float kUnseen = 0.004f;

Corners CornersOf(const Fx& quad, const QuadView& view) {
    const float size = SZ() * quad.SizeNow();
    // Standing pictures are settled before the kind is looked at, so neither the kind nor the
    // rotation shapes a flame.
    if (quad.picture.atlas->stands) {
        return view.BillTall(quad.p, size / 2,
                             size * (1 + 0.08f * std::sin(23 * quad.t + 9 * quad.fbT0)));
    }
    switch (quad.k) {
        case FK::STRETCH:
            return view.Stretch(quad.p, quad.p + quad.d * quad.LengthNow(), size);
        case FK::GROUND:
            return QuadView::Ground(quad.p, size, quad.rot);
        case FK::BILL:
            break;
    }
    return view.Bill(quad.p, size, quad.rot);
}

// Corners must come in the order of the uvs: lower left, lower right, upper right, upper left.
// Another order would twist the picture.
void Append(std::vector<Vertex>& vertices, const Corners& corners, const Rect& region,
            Color color) {
    const Vec2 uvs[] = {
        region.Min(), {region.Right(), region.y}, region.Max(), {region.x, region.Top()}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        vertices.push_back({.position = corners[i], .uv = uvs[i], .color = Color32::From(color)});
    }
}

}  // namespace

bool LiveQuads::GroundOn() {
    return GroundAmongScenery() && ZARN_World3D::Cam3();
}

int LiveQuads::Emit(const std::optional<Vec3>& nearest) {
    // Must come first, as Batch returns lists that still hold what the last call put there.
    AtlasSheet::ClearBatches();
    QuadView view = QuadView::Now();
    if (nearest) {
        view.biasAt = {*nearest};
    }
    const bool groundOn = GroundOn();
    int vertexCount = 0;
    for (const Fx& quad : All()) {
        const Color color = quad.ColorNow();
        if (color.a <= kUnseen || quad.SizeNow() <= 0) {
            continue;
        }
        Corners corners = CornersOf(quad, view);
        const bool onGround = quad.k == FK::GROUND && groundOn;
        // Quads on the ground keep their true place; the bias is for those drawn over the sprites.
        if (!onGround) {
            for (Vec3& corner : corners) {
                corner = view.Bias(corner);
            }
        }
        const QuadPlane plane = onGround ? QuadPlane::Ground : QuadPlane::Effects;
        Append(quad.sheet->Batch(quad.alpha, plane).vertices, corners, quad.RegionNow(), color);
        vertexCount += Count(corners);
    }
    return vertexCount;
}

}  // namespace Orvessa::Keepwright::Skills
