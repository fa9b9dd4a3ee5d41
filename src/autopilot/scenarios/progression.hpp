#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A skill breaks through to level 10; then the shop, the academy and the hall.
Steps TourProgression(Autopilot& run);
/// A picture of each kind of building.
Steps ShootBuildings(Autopilot& run);
/// The newcomer's quest, from its banner over the tower's first floor to the chest with its reward.
Steps RunNewbie(Autopilot& run);
/// The chest that shows a valuable find.
Steps RunLootChest(Autopilot& run);

inline constexpr PhaseRow kProgressionPhases[] = {
    {"pv2", TourProgression},
    {"pv2_vis", ShootBuildings},
    {"newbie", RunNewbie},
    {"lootchest", RunLootChest},
};

}  // namespace Orvessa::Keepwright
