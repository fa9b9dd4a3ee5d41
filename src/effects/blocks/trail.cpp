/*
 * Wraps a trail renderer on a node of its own, which the caller moves point by point. It starts
 * without emitting, so placing the node at first draws nothing; Move then sets position, emission
 * and order together.
 */
#include "effects/blocks/trail.hpp"

#include "effects/blocks/vfx_mat.hpp"
#include "effects/blocks/vfx_u.hpp"

namespace Orvessa::Keepwright {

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
    // The head's alpha goes in apart, because the fade does not read the alphas of its two
    // colours.
    tr->look.color = VfxU::Grad({.from = head, .to = tail, .alpha = head.a});
}

void VfxTrail::Move(Vec3 point, bool emit, int order) {
    tr->GetNode()->SetPosition(point);
    tr->emitting = emit;
    tr->sortingOrder = order;
}

void VfxTrail::Reset(Vec3 point) {
    // Keeps the current sorting order, and clears after the move so that no streak spans the jump.
    Move(point, false, tr->sortingOrder);
    tr->Clear();
}

}  // namespace Orvessa::Keepwright
