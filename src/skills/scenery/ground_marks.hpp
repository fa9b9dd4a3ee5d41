// What blows leave on the ground.
#pragma once

#include "engine/math/vectors.hpp"
#include "skills/quads/quad.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// The mark of the blow's element, with the dust, embers or fumes that rise from it. `strength` is
/// the blow's, 0.35 to 1.4.
void WrGround(const WorldImpact& impact, float strength, Vec3 at);
/// A mark that the oldest make room for.
void LayDecal(const Picture& picture, const QuadLook& look);
/// The marks that have not begun to make room for others.
int WrActiveDecals();
/// Ends those marks.
void ClearDecals();

/// The hole that a heavy blow or a falling wall leaves. It fades in its last third. Only the newest
/// 30 are kept.
void Crater(Vec3 at, float diameter, float life);
/// The print of a giant hand, whose fingers point that way. Only the newest 4 are kept.
void HandPrint(Vec3 at, float size, Vec3 fingers, float life);
/// Removes the holes and the prints.
void ClearGroundMarks();

}  // namespace Orvessa::Keepwright::Skills
