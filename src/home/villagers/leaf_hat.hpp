// The conical hat of palm leaves that farmers wear.
#pragma once

#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"

namespace Orvessa::Keepwright {

/// Its rim lies around the origin. Both sides show.
const Ref<Mesh>& ConeMesh();

/// Rings and ribs of woven leaf, as seen from above.
const Ref<Material>& HatMat();

}  // namespace Orvessa::Keepwright
