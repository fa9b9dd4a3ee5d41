// What troop figures ask about their surroundings.
#pragma once

#include <optional>

#include "core/hook.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::TroopHooks {

/// The 3D world has a camera, and is shown or stands for the home town.
inline Hook<bool()> worldIsUp{"troops.worldIsUp"};
/// The 3D world's ground under a point of the 2D view.
inline Hook<std::optional<Vec3>(Vec3)> groundPoint{"troops.groundPoint"};
/// 2D world units for each metre of the 3D world.
inline Hook<std::optional<float>()> worldPerMetre{"troops.worldPerMetre"};
/// How much larger than life units are shown at this zoom.
inline Hook<std::optional<float>()> zoomUnitFactor{"troops.zoomUnitFactor"};

/// The player is in a 10v10 war, where only the troops on screen are heard.
inline Hook<bool()> inWarRoom{"troops.inWarRoom"};
/// Once a frame while there are figures: the developer's demonstration of element statuses.
inline Hook<void()> statusDemoTick{"troops.statusDemoTick"};

}  // namespace Orvessa::Keepwright::TroopHooks
