// The player's hero on a floor of the tower: what it brings, and what it takes home.
#pragma once

#include "net/wire/rooms/tower.hpp"
#include "server/floors/rules.hpp"
#include "server/tower.hpp"

namespace Orvessa::Keepwright::Server {

/// Bottles.
struct Provisions {
    int potions = 0;
    int mana = 0;

    static void AddSchema(Realm& realm);
    static Provisions Load(Realm& realm, AccountId account, const TowerFightRules& rules);
    void Store(Realm& realm, AccountId account) const;
};

/// What a hero's slots do by themselves. Percentages are of his attack, for harm, or his health.
struct HeroPassives {
    float auraCells = 0.0f;  ///< of the town's grid, in which the aura harms
    float auraHarmPct = 0.0f;
    float auraHealPct = 0.0f;
    float rescuePct = 0.0f;  ///< regained at once, below the share of his health that follows
    float rescueBelow = 0.0f;
    int rescueSeconds = 0;  ///< until it works again
};

/// The player's hero, as it was when the visit began.
struct Challenger {
    int strength = 0;
    int attack = 0;
    int health = 0;
    int critPct = 0;
    float critFactor = 1.5f;
    int dodgePct = 0;
    HeroPassives passives;
    bool isHealing = false;  ///< knocked out
    PlayTime time;
    Provisions provisions;

    static Challenger Load(Realm& realm, AccountId account, const TowerFightRules& rules);
};

/// What a monster leaves.
struct Spoils {
    int silver = 0;
    int xp = 0;
    std::vector<Drop> drops;
    int tries = 1;           ///< for each drop
    bool isCertain = false;  ///< the first drop, when no other came
};

/// Gives them to the player's hero, and says what was found.
std::vector<TowerLoot> GiveSpoils(Realm& realm, AccountId account, const Spoils& spoils);
int SilverIn(const std::vector<TowerLoot>& loot);

}  // namespace Orvessa::Keepwright::Server
