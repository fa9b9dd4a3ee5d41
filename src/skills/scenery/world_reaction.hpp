// How the 3D town answers the blows of a battle.
#pragma once

#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// Marks and shakes what stands around the blow, and the ground below it.
WorldHooks::SceneryCounts WrImpact(const WorldImpact& impact);
/// Lets the marks fade, and cracks what is badly damaged.
void TickWorldReact(float seconds);
/// Everything stands as before the first blow, except for what is charred.
void WrReset();
/// Buildings and trees that have been marked.
int WrObjCount();

}  // namespace Orvessa::Keepwright::Skills
