// What things cost, and which part of a cost a screen shows.
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

struct Price {
    int gold = 0;
    int elixir = 0;
    int darkElixir = 0;
    int gems = 0;

    /// To build, train or brew what a server row describes.
    template <class Row>
    static Price ToMake(const Row& row) {
        return {row.requiredGold, row.requiredElixir, row.requiredDarkElixir, row.requiredGems};
    }

    /// To reach the level of a troop's or a spell's row.
    template <class Row>
    static Price ToResearch(const Row& row) {
        return {row.researchGold, row.researchElixir, row.researchDarkElixir, row.researchGems};
    }
};

/// Whether the player holds all four parts.
bool CanAfford(const Price& price);

/// How much provisions and gold the player still needs; empty when he holds both parts.
std::string MissingGoods(const Price& price);

/// The one part that a screen shows: gold, else elixir, else dark elixir, else gems.
struct ShownCost {
    int amount = 0;
    int held = 0;  ///< what the player has of that currency
    std::string_view icon;
    std::string_view currencyName;
    bool inGems = false;

    static ShownCost Of(const Price& price);

    bool IsMet() const { return held >= amount; }
};

/// White when the player can pay, else red. Gives `affordable` back.
bool ShowPrice(Label& label, int amount, bool affordable);

}  // namespace Orvessa::Keepwright
