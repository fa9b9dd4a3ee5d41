// What the battlefield's HUD says, and what the things and heroes there are called.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "net/wire/battlefield/tail.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

std::string_view BfBldName(const BfStructure& structure);
/// What must be done before that kind of structure can be attacked.
std::string_view BfLockWhy(int kind);

/// "?" for null.
std::string BfGloryName(const Ent* hero);

/// Of so many kills in a row.
std::string_view BfStreakWord(int streak);

/// The texts of the battlefield's HUD.
namespace BfTexts {

/// Ticks of the server as whole seconds, rounded up.
int SecondsOf(int ticks);

std::string Clock(const BfState& state);
std::string Record(const BfState& state);
/// `seconds` are those for which it can be attacked.
std::string Hall(bool own, int seconds);

/// In the shop it shows its price, unless the bag is full.
std::string Bottle(int held, const BfShop::Goods& bottles, bool inShop);
std::string Scroll(const BfState& state, bool inShop);
std::string_view Shop(const BfState& state, bool inShop);

}  // namespace BfTexts

/// The glory board, which ranks the heroes of a battlefield.
struct BfGlory {
    using Find = std::function<const Ent*(int ent)>;

    std::vector<BfGloryRow> bfGlory;  ///< the best first

    /// The own rank in a line; empty while the own hero is not on it.
    std::string RankLine(int ownEnt) const;
    /// The first five and the own row, in rich text.
    std::string Board(int ownEnt, const Find& find) const;
    /// For the log of a scenario.
    std::string Describe(int ownEnt, const Find& find) const;
};

}  // namespace Orvessa::Keepwright
