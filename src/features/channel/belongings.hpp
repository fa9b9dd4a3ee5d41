// What a deal changes outside the screen that made it.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

/// The town's count of the premium currency, which goes no higher than an int.
void ShowPremiumBalance(std::int64_t balance);

/// Asks at once for the town and for the hero's bag, after an answer to an action.
void RefreshBelongings();

}  // namespace Orvessa::Keepwright
