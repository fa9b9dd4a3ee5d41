// The fight of a village against a gang of bandits.
#pragma once

#include "data/bandit_state.hpp"
#include "data/battle_report.hpp"
#include "server/bandits/raids.hpp"

namespace Orvessa::Keepwright::Server {

struct Defence {
    ZarnBanditResult result;  ///< all that the fight itself decides: no reward yet
    Data::BattleReport report;
};

/// Plays the whole battle on the player's own town. Nothing of it is stored: the troops live on,
/// and the buildings stand.
Defence DefendVillage(Realm& realm, AccountId owner, const BanditRaid& raid, BanditTactic tactic);

}  // namespace Orvessa::Keepwright::Server
