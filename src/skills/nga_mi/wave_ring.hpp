// A ring of water that rises from the ground and runs outward.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

struct WaveRing {
    Vec3 at{0};
    float radius = 1;  ///< all in metres
    float height = 0.1f;
    float delay = 0;  ///< seconds
};
void NmWaveRing(const Aim& aim, const WaveRing& ring);

}  // namespace Orvessa::Keepwright::Skills
