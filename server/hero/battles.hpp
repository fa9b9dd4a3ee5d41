// What whoever runs a battle needs of the attacker's hero.
#pragma once

#include "data/army.hpp"
#include "server/frame/realm.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

/// At full health. Nothing before a sect is chosen.
std::optional<Data::Unit> HeroUnit(Realm& realm, AccountId account);

inline constexpr int kHeroKnockedOut = -1;

/// As the answer to a battle's start tells it: 0 is full health, `kHeroKnockedOut` bars the hero,
/// and any other value is the unit's `zarnStartHealth`.
int HeroStartHealth(Realm& realm, AccountId account);

/// Leaves the hero as hurt as the battle did. A hero who stayed out of it is not touched.
void KeepInjuries(Realm& realm, AccountId account, const Battle& battle);

/// For a raid on another player that has ended: experience by its stars, and the daily quest.
void RewardRaid(Realm& realm, AccountId account, int stars);

}  // namespace Orvessa::Keepwright::Server
