// Steps on the hero's screens: opening and closing a panel, and changing gear as a player would.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The hero's screens exist, and that panel is the open one.
bool IsPanelOpen(std::string_view name);

/// Opens the panel unless it is open, and waits until it shows a state.
Steps OpenPanel(Autopilot& run, std::string name);
/// `what` names the wait in the log.
Steps OpenGearPanel(Autopilot& run, std::string what = "man TRANG BI");
/// Presses the open panel's close button, and waits for the town.
Steps CloseToHome(Autopilot& run);

// These two need the gear panel open, and end once a new state shows the change.

/// Wears the bag's first item of that kind. One that is worn already is no failure.
Steps EquipKey(Autopilot& run, std::string key);
Steps UnequipSlot(Autopilot& run, std::string slot);

// These two are valid until the next state.

/// What is worn in the slot; null for nothing.
const ZarnItem* Eq(std::string_view slot);
/// Null for a skill that the state does not list.
const ZarnSkillState* SkillOf(std::string_view skillId);

/// -1 for a skill that the state does not list, and 1 for one that is yet to be learned.
int SkillLevel(std::string_view skillId);
bool KnowsSkill(std::string_view skillId);
/// The hero's attack, health, looks, gear and bag, as one line.
std::string Look();

}  // namespace Orvessa::Keepwright
