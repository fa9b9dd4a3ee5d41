// The numbers of the rooms: server/tables/rooms.json.
#pragma once

#include "data/record.hpp"
#include "net/wire/rooms/joined.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// In cells of the home grid.
struct ArenaObstacle {
    int x = 0;
    int y = 0;
    int columns = 0;
    int rows = 0;
};
RECORD(ArenaObstacle, x, y, columns, rows);

/// The arena of the rooms that are shown in the town's 3D scene.
struct TownArena {
    int spawnFromEdge = 0;  ///< cells
    std::vector<ArenaObstacle> obstacles;
};
RECORD(TownArena, spawnFromEdge, obstacles);

struct DuelRules {
    double botAfterSeconds = 0.0;
};
RECORD(DuelRules, botAfterSeconds);

/// The 3v3 match.
struct ChestMatchRules {
    int teamSize = 0;
    double botAfterSeconds = 0.0;
    double prepareSeconds = 0.0;  ///< before each round
    double roundSeconds = 0.0;
    double swapSeconds = 0.0;  ///< after the first round
    double overSeconds = 0.0;  ///< until the next match, where there is one

    ChestMatchRules AtPace(double pace) const;
};
RECORD(ChestMatchRules, teamSize, botAfterSeconds, prepareSeconds, roundSeconds, swapSeconds,
       overSeconds);

struct RoomRules {
    double linkGraceSeconds = 0.0;  ///< for which the seat of a lost player is kept
    double mostAwaySeconds = 0.0;   ///< until the end, for whom a match still pays
    int mostUnofficialWars = 0;     ///< at the same time, or lighter rooms of that weight together
    int longestKey = 0;             ///< characters
    int longestChat = 0;
    double chatGapSeconds = 0.0;
    int mostLogMegabytes = 0;  ///< of the clients' room logs, in one run of the server
    std::vector<std::string> botNames;
    double briskPace = 0.0;  ///< see `PaceOf`
    DuelRules duel;
    ChestMatchRules chestMatch;
    TownArena townArena;
};
RECORD(RoomRules, linkGraceSeconds, mostAwaySeconds, mostUnofficialWars, longestKey, longestChat,
       chatGapSeconds, mostLogMegabytes, botNames, briskPace, duel, chestMatch, townArena);

const RoomRules& RoomRulesOf(Realm& realm);

/// The length of rounds and waits, of the usual one. The seed `brisk` shortens them for tests.
double PaceOf(Realm& realm);

RoomArena ArenaOf(const TownArena& town);

}  // namespace Orvessa::Keepwright::Server
