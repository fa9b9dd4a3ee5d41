// The particles that each material gives off when it is struck.
#pragma once

#include "figures/hits/hit_mat.hpp"

namespace Orvessa::Keepwright {

namespace Debris {

/// False while the effect sheet is missing. The others need it to be true.
bool Ready();

/// Adds the material's bursts to the node, and plays them.
void Throw(Handle<Node> effect, ZARN_HitMat::Mat material, int order);
/// On the ground below a wound; it fades by itself.
void LeaveBloodSpot(Vec3 wound, int order);

}  // namespace Debris

}  // namespace Orvessa::Keepwright
