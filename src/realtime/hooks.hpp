// What the rooms ask of code above them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/hook.hpp"

namespace Orvessa::Keepwright::RealtimeHooks {

/// The skills of a sect's family ("NM") that have an effect of their own, in order.
inline Hook<std::vector<std::string>(std::string_view family)> sigsOf{"realtime.sigsOf"};

}  // namespace Orvessa::Keepwright::RealtimeHooks
