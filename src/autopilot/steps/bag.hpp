// Steps that read the hero's bag, and wait for the merchant.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The silver, whether the shop is open, and every item; "-" without a state.
std::string InvBag();
/// A copy of the first item that matches.
std::optional<ZarnItem> InvFind(const std::function<bool(const ZarnItem&)>& matches);
/// A fatal wait for a state newer than `fromVersion` whose message begins with `prefix`.
Steps InvWaitMsg(Autopilot& run, std::string prefix, int fromVersion, float timeout);

}  // namespace Orvessa::Keepwright
