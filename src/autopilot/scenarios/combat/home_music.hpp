#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Films a slow look around the town, and at last the strongholds' panel, so that the music can be
/// judged against the pictures.
Steps HomeMusicCtx(Autopilot& run);

}  // namespace Orvessa::Keepwright
