// Steps that read the hero's bag, and wait for the merchant.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "screens/hero/gear/gear_screen.hpp"

namespace Orvessa::Keepwright {

/// The silver, whether the shop is open, and every item; "-" without a state.
std::string InvBag();
/// A copy of the first item that matches.
std::optional<ZarnItem> InvFind(const std::function<bool(const ZarnItem&)>& matches);
bool BagHolds(std::int64_t itemId);
/// A fatal wait for a state newer than `fromVersion` whose message begins with `prefix`.
Steps InvWaitMsg(Autopilot& run, std::string prefix, int fromVersion, float timeout);
/// Presses the button, and waits for the server's message that begins with `answer`.
Steps ClickForAnswer(Autopilot& run, Handle<Button> button, std::string what, std::string answer);

/// The hero's gear screen, open or not.
GearScreen& GearPanel();
/// The home screen's; empty without that screen.
Handle<Button> MerchantButton();
/// Waits for the town and the merchant's button, and logs what the bag holds.
Steps ArriveWithBag(Autopilot& run);

/// On the open gear panel: selects the first item of that kind, logs what its card says, and saves
/// a picture. Without such an item the run has failed.
Steps SelectAndShot(Autopilot& run, std::string key, std::string shot, bool equippedOnly);

}  // namespace Orvessa::Keepwright
