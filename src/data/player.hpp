// A player's account and town, and the ranking of all players.
#pragma once

#include "core/date_time.hpp"
#include "data/army.hpp"
#include "data/building.hpp"
#include "data/record.hpp"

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

/// One row of the player ranking.
struct PlayerRank {
    std::int64_t id = 0;  ///< account id
    int rank = 0;
    std::string name;  ///< Base64
    int trophies = 0;
    int xp = 0;
    int level = 0;
};
RECORD(PlayerRank, id, rank, name, trophies, xp, level);

/// One page of the player ranking.
struct PlayersRanking {
    int page = 1;  ///< from 1
    int pagesCount = 1;
    std::vector<PlayerRank> players;
};
RECORD(PlayersRanking, page, pagesCount, players);

}  // namespace Orvessa::Keepwright::Data
