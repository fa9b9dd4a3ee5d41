// The record of a player's account and town.
#pragma once

#include "core/date_time.hpp"
#include "data/building.hpp"
#include "data/record.hpp"
#include "data/spell.hpp"
#include "data/unit.hpp"

namespace Orvessa::Keepwright::Data {

/// A player's account and town.
struct Player {
    std::int64_t id = 0;
    std::string name = "Player";  ///< Base64
    int gems = 0;
    int trophies = 0;
    bool banned = false;
    DateTime nowTime;  ///< the server's clock; every timer compares with it
    DateTime shield;   ///< when the protection shield ends
    int xp = 0;        ///< within the current level
    int level = 1;
    DateTime clanTimer;
    std::int64_t clanID = 0;  ///< 0: none
    int clanRank = 0;         ///< a `ClanRank` value
    std::int64_t warID = 0;   ///< 0: none
    std::string email;
    int layout = 0;
    DateTime shield1;
    DateTime shield2;
    DateTime shield3;
    std::vector<Building> buildings;
    std::vector<Unit> units;
    std::vector<Spell> spells;
};
RECORD(Player, id, name, gems, trophies, banned, nowTime, shield, xp, level, clanTimer, clanID,
       clanRank, warID, email, layout, shield1, shield2, shield3, buildings, units, spells);

}  // namespace Orvessa::Keepwright::Data
