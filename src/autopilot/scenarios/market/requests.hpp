// What the market's phases share: requests whose answers are judged, and the bag.
#pragma once

#include <optional>

#include "autopilot/steps/answers.hpp"
#include "data/hero_item.hpp"
#include "features/market/market.hpp"

namespace Orvessa::Keepwright {

/// How a request ended. An unanswered one never counts as agreed to, whatever came before it.
enum class Reply { None, Refused, Ok };

inline constexpr float kReplyLimit = 8;

/// Call it just after sending, with the counter of that service's outcomes and its value before.
StepsOf<Reply> AwaitReply(const int& results, int before);
/// "OK", "TU CHOI" or "KHONG TRA LOI".
const char* Word(Reply reply);

/// The first piece of gear that is not worn.
std::optional<ZarnItem> SpareGear();
int BagCount();
/// Asks for the hero's state, and waits until it has come.
Steps FreshBag();

}  // namespace Orvessa::Keepwright
