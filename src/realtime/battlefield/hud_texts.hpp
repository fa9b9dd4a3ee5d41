// The texts of the battlefield's HUD.
#pragma once

#include <string>
#include <string_view>

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright::BfTexts {

/// Ticks of the server as whole seconds, rounded up.
int SecondsOf(int ticks);

std::string Clock(const BfState& state);
std::string Record(const BfState& state);
std::string_view BfWinWhy(int reason);
/// How much of each side a war has destroyed: nobody makes points there.
std::string WarEnd(const BfState& state, int team);
/// `seconds` are those for which it can be attacked.
std::string Hall(bool own, int seconds);

/// What can be bought shows its price. More than 99 do not fit into the bag.
std::string Bottle(int held, int price, bool inShop);
std::string Scroll(const BfState& state, bool inShop);
std::string_view Shop(const BfState& state, bool inShop);

}  // namespace Orvessa::Keepwright::BfTexts
