// The shots of healers and sorcerers, who borrow the archer's arrow.
#pragma once

#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::OrbShots {

/// Turns their projectile into a ball of light, and leaves that of any other kind as it is.
void SkinProjectile(Handle<Node> projectile, Data::UnitID shooter);

}  // namespace Orvessa::Keepwright::OrbShots
