// What the phases ask of features that the game may lack.
#pragma once

#include <optional>

#include "core/hook.hpp"

namespace Orvessa::Keepwright::AutopilotHooks {

/// How many goods the premium shop lists; nothing before its state has come.
inline Hook<std::optional<int>()> premiumGoods{"autopilot.premiumGoods"};
inline Hook<void()> closePremiumShop{"autopilot.closePremiumShop"};

}  // namespace Orvessa::Keepwright::AutopilotHooks
