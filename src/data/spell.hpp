// Spells and their per-level rows.
#pragma once

#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// One level of a spell kind. Times are in seconds.
struct ServerSpell {
    std::int64_t databaseID = 0;
    SpellID id = SpellID::lightning;
    int level = 0;
    int requiredGold = 0;
    int requiredElixir = 0;
    int requiredGems = 0;
    int requiredDarkElixir = 0;
    int brewTime = 0;
    int housing = 1;
    float radius = 0.0f;  ///< cells
    int pulsesCount = 0;
    float pulsesDuration = 0.0f;  ///< seconds between pulses
    float pulsesValue = 0.0f;     ///< damage, heal or boost, by kind
    float pulsesValue2 = 0.0f;
    int researchTime = 0;
    int researchGold = 0;
    int researchElixir = 0;
    int researchDarkElixir = 0;
    int researchGems = 0;
    int researchXp = 0;
};
RECORD(ServerSpell, databaseID, id, level, requiredGold, requiredElixir, requiredGems,
       requiredDarkElixir, brewTime, housing, radius, pulsesCount, pulsesDuration, pulsesValue,
       pulsesValue2, researchTime, researchGold, researchElixir, researchDarkElixir, researchGems,
       researchXp);

/// One brewed or brewing spell of the player.
struct Spell {
    std::int64_t databaseID = 0;
    SpellID id = SpellID::lightning;
    int level = 0;
    int hosing = 1;  ///< only carried; `housing` counts
    bool brewed = false;
    bool ready = false;
    int brewTime = 0;  ///< seconds
    float brewedTime = 0.0f;
    int housing = 1;
    std::optional<ServerSpell> server;  ///< its level's row, filled before a cast
};
RECORD(Spell, databaseID, id, level, hosing, brewed, ready, brewTime, brewedTime, housing, server);

}  // namespace Orvessa::Keepwright::Data
