// The siege vehicles: still meshes that face +z and stand on the origin.
#pragma once

#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

Mesh BatteringRam();
Mesh CatapultCart();
Mesh BallistaCart();

}  // namespace Orvessa::Keepwright::Content::Models::Figures
