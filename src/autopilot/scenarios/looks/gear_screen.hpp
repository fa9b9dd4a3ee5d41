// The hero on the gear screen: what it puts on, and films of its preview there.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The keys of what is worn; empty for an empty slot.
struct Outfit {
    std::string ao;
    std::string non;
    std::string vukhi;
};

/// What the first tier drops, with the sabre of the first day.
inline const Outfit kLowOutfit{"ITEM_ARMOR_T1", "ITEM_HELM_T1", "ITEM_DAO_STARTER"};
inline const Outfit kTopOutfit{"ITEM_ARMOR_YELLOW", "ITEM_HELM_YELLOW", "ITEM_DAO_YELLOW"};

/// The preview's `ModInfo`; "null" without a preview.
std::string PreviewInfo();

/// In the town, with a hero's state.
Steps EnterTown(Autopilot& run);
/// Changes only what differs, and leaves the gear panel open.
Steps E2SetGear(Autopilot& run, Outfit gear);

/// Saves "cs_<tag>/0000.png" and so on, and "frames.csv" with what the hero was doing. Each frame
/// lasts `every` game seconds and gives a picture. Without a preview the run fails and goes on.
Steps CsRecord(Autopilot& run, std::string tag, float seconds, float every);

}  // namespace Orvessa::Keepwright
