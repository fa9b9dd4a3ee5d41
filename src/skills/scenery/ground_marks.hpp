// What blows leave on the ground.
#pragma once

#include "skills/quads/quad.hpp"
#include "world3d/impact.hpp"

namespace Orvessa::Keepwright::Skills {

/// The mark of the blow's element, with the dust, embers or fumes that rise from it. `strength` is
/// the blow's, 0.35 to 1.4.
void WrGround(const WorldImpact& impact, float strength, Vec3 at);
/// A mark that the oldest make room for.
void LayDecal(const Picture& picture, const QuadLook& look);
/// Those that have not begun to make room for others.
int WrActiveDecals();
void ClearDecals();

}  // namespace Orvessa::Keepwright::Skills
