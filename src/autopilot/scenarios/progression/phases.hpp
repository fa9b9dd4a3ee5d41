// What a town and its hero grow into.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A skill breaks through to level 10; then the shop, the academy and the hall.
Steps TourProgression(Autopilot& run);
/// A picture of each kind of building.
Steps ShootBuildings(Autopilot& run);

inline constexpr PhaseRow kProgressionPhases[] = {
    {"pv2", TourProgression},
    {"pv2_vis", ShootBuildings},
};

}  // namespace Orvessa::Keepwright
