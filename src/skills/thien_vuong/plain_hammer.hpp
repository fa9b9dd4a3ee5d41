#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// A ball on a stick, for content that has no hammer.
const MeshDef& PlainHammer();

}  // namespace Orvessa::Keepwright::Skills
