#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// A bell that stands on its open mouth, with bands and slanting lines on its wall.
const MeshDef& TvBell();

}  // namespace Orvessa::Keepwright::Skills
