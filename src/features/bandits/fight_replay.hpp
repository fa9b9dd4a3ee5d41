#pragma once

#include "data/battle_report.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// Shows the fight for the player's own town in the viewer, and leaves that when it is over or the
/// player has left. Begin it at home.
Steps ReplayFight(Data::BattleReport report);

}  // namespace Orvessa::Keepwright
