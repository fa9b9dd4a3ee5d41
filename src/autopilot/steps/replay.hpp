// Steps that watch the replay of the latest raid on the player's town.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "data/battle_report.hpp"
#include "sprites/skins/guard_skin.hpp"

namespace Orvessa::Keepwright {

/// Opens the replay of the newest report, paused at its start. Without a report the phase ends as
/// failed, with `none` in the log. `who` begins the line on the report.
StepsOf<Data::BattleReport> OpenNewestReplay(Autopilot& run, std::string none,
                                             std::string who = "replay");
/// The replay's own play button.
void PlayReplay();
Steps LeaveReplay();

/// The report's defending figures, in its order.
std::vector<Data::Building> DefendersIn(const std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright
