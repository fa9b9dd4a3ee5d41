// What an upgrade changes and what it still needs, in rich text.
#pragma once

#include <string>
#include <vector>

#include "data/building.hpp"
#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

/// Reads the player's town and stock from the session.
class UpgradeSummary {
public:
    /// `next` is the row of the next level; null at the top.
    static std::string Of(const Data::Building& building, const Data::ServerBuilding* next,
                          int townHallLevel);

    /// In whole units: "1 giờ 5 phút".
    static std::string BuildTimeText(int seconds);
    /// What the second town-hall level allows beyond the first.
    static std::vector<std::string> Unlocks(int townHallLevel, int nextTownHallLevel);
    /// Counts them and names the first few. Empty for none.
    static std::string UnlockLine(std::vector<std::string> unlocks);
};

}  // namespace Orvessa::Keepwright
