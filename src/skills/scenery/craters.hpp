// Holes that heavy blows and falling walls leave in the ground.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Skills {

/// It fades in its last third. Only the newest 30 are kept.
void Crater(Vec3 at, float diameter, float life);
/// The print of a giant hand, whose fingers point that way. Only the newest 4 are kept.
void HandPrint(Vec3 at, float size, Vec3 fingers, float life);
void ClearGroundMarks();

}  // namespace Orvessa::Keepwright::Skills
