// Injuries, and how time heals them.
#pragma once

#include "data/army.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/hero.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

struct HeroHealth {
    float share = 1.0f;
    int knockedOutSeconds = 0;
    int secondsToFull = 0;

    bool IsFull() const { return secondsToFull == 0; }
    bool IsKnockedOut() const { return knockedOutSeconds > 0; }
};

HeroHealth HealthOf(const Hero& hero);

/// Healing starts now, from this share of full health. Nothing left is a knock-out.
void Injure(Hero& hero, float healthShare);

// ---- For whoever runs a battle

/// At full health. Nothing before a sect is chosen.
std::optional<Data::Unit> HeroUnit(Realm& realm, AccountId account);

inline constexpr int kHeroKnockedOut = -1;

/// As the answer to a battle's start tells it: 0 is full health, `kHeroKnockedOut` bars the hero,
/// and any other value is the unit's `zarnStartHealth`.
int HeroStartHealth(Realm& realm, AccountId account);

/// Leaves the hero as hurt as the battle did. A hero who stayed out of it is not touched.
void KeepInjuries(Realm& realm, AccountId account, const Battle& battle);

/// For a raid on another player that has ended: experience by its stars, and the daily quest. Gives
/// what the hero has found.
std::vector<Receipt> RewardRaid(Realm& realm, AccountId account, int stars);

}  // namespace Orvessa::Keepwright::Server
