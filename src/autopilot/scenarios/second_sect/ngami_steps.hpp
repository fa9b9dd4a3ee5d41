// What both battles of the second sect do: the same skills, by hand.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The simulation's counters of what the sect does, in one line.
std::string NmStat();
/// The HUD's: heals, slows, buffs and heals that came by themselves.
std::string HudEffects();

/// Into the first stronghold, with the hero on the field.
Steps EnterNgamiBattle(Autopilot& run, float zoom);

// Each ends at once when the battle is over.

/// Taps the first skill's badge, after which it is cast by hand only.
Steps SwitchFirstSkillOff(Autopilot& run, float pause, std::string note);
/// Drags the first skill towards a building nearby.
Steps DragFirstSkill(Autopilot& run);
/// Waits for a wounded ally, and heals him with the second skill.
Steps HealAlly(Autopilot& run, float patience);

}  // namespace Orvessa::Keepwright
