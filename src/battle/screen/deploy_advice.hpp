// What a player reads who does not know whom to put down, or how.
#pragma once

#include "battle/screen/battle_session.hpp"
#include "battle/screen/deploy_bar.hpp"

namespace Orvessa::Keepwright {

/// A hero who recovers has a card, too.
bool HasHeroToPlace(const DeployBar& bar);
/// For a press on the ground while no card is chosen.
void TellWhatToPress(const BattleSession& session, const DeployBar& bar);

}  // namespace Orvessa::Keepwright
