// Checks that the hero looks like its gear: on the gear screen, for the server, and in battle.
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

struct GearCase {
    std::string tag;
    Outfit gear;
    std::string expectVis;  ///< the key that the server has to send
    // What the figure has to say of each slot
    std::string expBody;
    std::string expHead;
    std::string expWpn;
};

struct BattleLook {
    bool matches = false;        ///< unit and figure have the key that was expected
    std::string lastBattleInfo;  ///< the figure's `ModInfo`
};

/// In the town, with a hero's state.
Steps EnterTown(Autopilot& run);
/// Changes only what differs, and leaves the gear panel open.
Steps E2SetGear(Autopilot& run, Outfit gear);
/// Looks at the hero in a stronghold battle, and comes back. A wrong look does not fail the run
/// yet, so that the other cases are played too.
StepsOf<BattleLook> E2Step(Autopilot& run, std::string tag, std::string expectVis);
/// Compares the gear screen with the battle. False when anything differs.
StepsOf<bool> E2Case(Autopilot& run, GearCase gearCase);

}  // namespace Orvessa::Keepwright
