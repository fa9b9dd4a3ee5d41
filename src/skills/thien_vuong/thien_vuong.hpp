#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of the spear and the hammer. Most of what its spearmen do is drawn by `ZARN_TvVfx3D`.
SectEffects ThienVuongEffects();

}  // namespace Orvessa::Keepwright::Skills
