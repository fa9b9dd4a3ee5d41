// Parting with items, after a question where that could be regretted.
#pragma once

#include <vector>

#include "data/hero_item.hpp"

namespace Orvessa::Keepwright::Items {

/// Asks only about a yellow item.
void AskSell(const ZarnItem& item);
void AskDiscard(const ZarnItem& item);

/// The white and blue gear and manuals of the bag, sold in one go. Nothing rarer ever is, nor
/// stones and potions.
struct QuickSale {
    bool white = true;
    bool blue = false;
    int count = 0;
    int total = 0;  ///< silver

    /// Counts and prices what the two switches match.
    void Tally(const std::vector<ZarnItem>& items);
    void Ask() const;
};

}  // namespace Orvessa::Keepwright::Items
