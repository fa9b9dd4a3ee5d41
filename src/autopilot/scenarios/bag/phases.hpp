// The hero's bag: what is sold, thrown away, worn and shown of it.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The merchant buys one by one, asks about what is precious, and buys in bulk.
Steps SellToMerchant(Autopilot& run);
/// An item is sold without a merchant's visit.
Steps SellFromBag(Autopilot& run);
Steps DiscardItem(Autopilot& run);
/// Where the pictures of the items come from.
Steps TourIcons(Autopilot& run);
/// The hero of every sect on the gear screen: from near, from the side, and by tier.
Steps RunPreviewLab(Autopilot& run);

/// Each of the twelve slots takes its best item, or says which hall opens it.
Steps FillSlots(Autopilot& run);
/// What is worn after a restart.
Steps CheckSlots(Autopilot& run);

inline constexpr PhaseRow kBagPhases[] = {
    {"inv_shop", SellToMerchant},
    {"inv_bagsell", SellFromBag},
    {"inv_discard", DiscardItem},
    {"inv_icons", TourIcons},
    {"inv_cslab", RunPreviewLab},
    {"equip12", FillSlots, Verdict::ByPhase},
    {"equip12_check", CheckSlots, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
