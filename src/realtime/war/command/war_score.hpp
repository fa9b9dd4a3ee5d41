// How much of each side's villages is left, as the bar at the top tells it.
#pragma once

#include <optional>
#include <string>

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright {

struct WarScore {
    struct Side {
        int halls = 0;
        int standing = 0;
        float damage = 0.0f;  ///< 1 for each hall that has fallen, and shares of others

        /// Percent.
        int Destroyed() const;
        bool operator==(const Side&) const = default;
    };

    Side own;
    Side enemy;

    bool operator==(const WarScore&) const = default;
};

WarScore KvScoreOf(const std::map<int, BfB>& structures, int team);

/// What the player has.
struct WarPurse {
    int gold = 0;  ///< for the war
    int silver = 0;
    int elixir = 0;

    bool operator==(const WarPurse&) const = default;
};

/// A rich text.
std::string KvTopText(const WarScore& score, const std::optional<WarPurse>& purse);

}  // namespace Orvessa::Keepwright
