/*
 * Draws two kinds of strip. A ribbon is rebuilt from the caller's points on each Set, one row of
 * two vertices to a point, while a trail is left behind by a node that the caller moves. Both
 * start switched off: the ribbon until Set gets enough points, the trail until Move is told to
 * emit.
 */
#include "effects/blocks/streaks.hpp"

#include "effects/blocks/easing.hpp"
#include "effects/blocks/layer.hpp"
#include "engine/render/ribbon_builder.hpp"

namespace Orvessa::Keepwright {

VfxRibbon::VfxRibbon(Handle<Node> parent, Ref<Orvessa::Material> material, std::string name)
    : mr(Node::Create(std::move(name), parent)
             ->Add<MeshRenderer>(std::make_shared<Mesh>(), std::move(material))) {
    Off();
}

void VfxRibbon::Set(std::span<const VfxRibbonPoint> points, const VfxRibbonLook& look) {
    // Stands before the early return, so the same line hides a ribbon that has run short of points
    // and shows it again later.
    mr->SetEnabled(points.size() > 1);
    if (points.size() <= 1) {
        return;
    }
    mr->sortingOrder = look.order;
    RibbonBuilder strip(ClearRibbon(*mr), RibbonSides::One);
    float length = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const VfxRibbonPoint& point = points[i];
        // The last point takes the direction of the segment that ends in it, as none begins there.
        const std::size_t segment = std::min(i, points.size() - 2);
        // A segment heading along (1, 0) has its left at (0, 1), so its right is (0, -1).
        const Vec3 right = -Normalized(VfxU::Left(points[segment + 1].at - points[segment].at));
        const Vec3 aside = right * point.halfWidth;
        // Distance along the strip sets u, so the texture keeps its scale however the points are
        // spaced.
        length += i > 0 ? Distance(points[i - 1].at, point.at) : 0;
        const float u = length * look.uScale + look.uOffset;
        const Color color = look.tint.WithAlpha(look.tint.a * point.alpha);
        strip.Row({{point.at + aside, color, {u, look.flipV ? 0 : 1}},
                   {point.at - aside, color, {u, look.flipV ? 1 : 0}}});
    }
}

VfxTrail::VfxTrail(Handle<Node> parent, const VfxTrailLook& look) {
    tr = Node::Create("trail", parent)
             ->Add<TrailRenderer>(TrailLook{.time = look.time,
                                            .minVertexDistance = 0.015f,
                                            .width = look.width,
                                            .widthAlong = VfxU::Curve({0, 1, 1, 0}),
                                            .capVertices = 2},
                                  ZARN_VfxMat::Get("trail", VfxBlend::Add, look.boost));
    tr->emitting = false;
    Recolor(look.head, look.tail);
}

void VfxTrail::Recolor(Color head, Color tail) {
    // The fade takes its opacity from `alpha` and not from its colours, hence the head's alpha is
    // passed apart. The tail's alpha has no effect.
    tr->look.color = VfxU::Grad({.from = head, .to = tail, .alpha = head.a});
}

void VfxTrail::Move(Vec3 point, bool emit, int order) {
    tr->GetNode()->SetPosition(point);
    tr->emitting = emit;
    tr->sortingOrder = order;
}

void VfxTrail::Reset(Vec3 point) {
    // Emission stops with the move, and the clear comes last so that it also covers the jump.
    Move(point, false, tr->sortingOrder);
    tr->Clear();
}

}  // namespace Orvessa::Keepwright
