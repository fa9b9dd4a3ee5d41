// What troop figures ask about their surroundings.
#pragma once

#include "core/hook.hpp"

namespace Orvessa::Keepwright::TroopHooks {

/// The player is in a 10v10 war, where only the troops on screen are heard.
inline Hook<bool()> inWarRoom{"troops.inWarRoom"};
/// Once a frame while there are figures: the developer's demonstration of element statuses.
inline Hook<void()> statusDemoTick{"troops.statusDemoTick"};

}  // namespace Orvessa::Keepwright::TroopHooks
