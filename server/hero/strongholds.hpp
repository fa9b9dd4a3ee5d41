// Who may attack which stronghold, and what a battle there brings.
#pragma once

#include "data/battle_report.hpp"
#include "data/hero_state.hpp"
#include "server/frame/request.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/stronghold_towns.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

/// The town to attack, or nothing when this player may not.
std::optional<Data::OpponentData> StrongholdFor(Realm& realm, AccountId account, int id);

/// Answers with the town and the hero, or with the reason of a refusal.
void OpenStronghold(Request& request);

/// For a battle that has ended: keeps the injuries and, for a star or more, gives the rewards.
/// Pushes the result and a new state.
void SettleStronghold(Realm& realm, AccountId account, int id, const Battle& battle);

/// What the battle came to, without rewards. For a hero who has a sect.
ZarnBattleResult ResultOf(const Hero& hero, const Stronghold& stronghold, const Battle& battle);

void DescribeStrongholds(const Hero& hero, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
