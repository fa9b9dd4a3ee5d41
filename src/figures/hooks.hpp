// What troop figures ask about their surroundings.
#pragma once

#include "core/hook.hpp"

namespace Orvessa::Keepwright::TroopHooks {

/// The player is in a 10v10 war, where only the troops on screen are heard.
inline Hook<bool()> inWarRoom{"troops.inWarRoom"};

}  // namespace Orvessa::Keepwright::TroopHooks
