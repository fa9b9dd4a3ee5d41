// The market between players.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The building, buying, selling, buy requests and the other tabs.
Steps RunMarket(Autopilot& run);
/// An item and silver for a clan mate, and the refusal of anybody else. "-zarngiftexpect deny"
/// expects that the clan mate is refused too.
Steps RunGift(Autopilot& run);
/// A live trade. "trade_a" invites, any other phase is invited.
Steps RunTrade(Autopilot& run);
/// An ad, a price offer for it, and the deal. "rao_a" sells, "rao_b" buys.
Steps RunRao(Autopilot& run);
/// The home bar's buttons stay on a screen of any shape.
Steps RunAspect(Autopilot& run);

inline constexpr PhaseRow kMarketPhases[] = {
    {"market_gift", RunGift}, {"trade_*", RunTrade},        {"rao_a rao_b", RunRao},
    {"aspect", RunAspect},    {"market* rao_*", RunMarket},
};

}  // namespace Orvessa::Keepwright
