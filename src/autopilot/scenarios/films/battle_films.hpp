// The pieces of "co_content", which films a stronghold and its fall.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Ends the names of the films, and of the stills.
inline constexpr TextOption BattleTag{"-zarnperftag", "battle"};

/// Pans over the enemy's 3D town.
Steps ContentVillage(Autopilot& run);
/// Deploys so many of every kind that the player has brought.
Steps DeployMixedArmy(Autopilot& run, int ofEach);
/// Films the fight, into which it sends a second wave.
Steps ContentBattle(Autopilot& run);

}  // namespace Orvessa::Keepwright
