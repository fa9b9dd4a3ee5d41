// The player ranking.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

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
