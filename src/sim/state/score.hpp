// How much of the town has fallen, and what the attacker gets for it.
#pragma once

namespace Orvessa::Keepwright::Sim {

struct Score {
    double percentage = 0.0;  ///< destroyed share of the town, 0 to 1
    bool townhallDestroyed = false;
    bool fiftyPercentDestroyed = false;
    bool completelyDestroyed = false;
    int winTrophies = 0;  ///< set from the server's answer to the start
    int loseTrophies = 0;

    int stars() const { return townhallDestroyed + fiftyPercentDestroyed + completelyDestroyed; }

    /// One star already wins all the trophies; two round them down to an even number.
    int GetTrophies() const;
};

struct LootedResources {
    int lootedGold = 0;
    int lootedElixir = 0;
    int lootedDark = 0;
    int lootableGold = 0;
    int lootableElixir = 0;
    int lootableDark = 0;

    bool operator==(const LootedResources&) const = default;
};

}  // namespace Orvessa::Keepwright::Sim
