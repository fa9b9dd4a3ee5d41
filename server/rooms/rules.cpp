/*
 * Reads the rooms' numbers from their table and derives from them what the rooms use: a pace for
 * waits and rounds, match rules at that pace, and an arena built from a list of obstacles. The
 * table itself is not changed by any of this.
 */
#include "server/rooms/rules.hpp"

#include "data/constants.hpp"

namespace Orvessa::Keepwright::Server {

const RoomRules& RoomRulesOf(Realm& realm) {
    return realm.tables.Get<RoomRules>("rooms");
}

double PaceOf(Realm& realm) {
    return realm.seeds.IsPlanted("brisk") ? RoomRulesOf(realm).briskPace : 1.0;
}

// Works on a copy and leaves the team size alone. At a pace of 0.5, a round of 60 seconds lasts
// 30.
ChestMatchRules ChestMatchRules::AtPace(double pace) const {
    ChestMatchRules rules = *this;
    for (double* seconds : {&rules.botAfterSeconds, &rules.prepareSeconds, &rules.roundSeconds,
                            &rules.swapSeconds, &rules.overSeconds}) {
        *seconds *= pace;
    }
    return rules;
}

RoomArena ArenaOf(const TownArena& town) {
    constexpr int kSide = Data::gridSize;
    RoomArena arena{.obstacles = std::vector<RoomObstacle>()};
    ZarnMpGrid& grid = arena.grid;
    grid.N = kSide;
    grid.B.resize(kSide * kSide);
    for (const ArenaObstacle& obstacle : town.obstacles) {
        arena.obstacles->push_back(
            {.x = obstacle.x, .y = obstacle.y, .columns = obstacle.columns, .rows = obstacle.rows});
        for (int x = obstacle.x; x < obstacle.x + obstacle.columns; ++x) {
            for (int y = obstacle.y; y < obstacle.y + obstacle.rows; ++y) {
                // Cells are stored column after column: with a side of 40, the cell x 2, y 5 has
                // the index 85. `at` throws for an index beyond the grid.
                grid.B.at(x * kSide + y) = true;
            }
        }
    }
    const float length = grid.Cell * kSide;
    const float fromEdge = grid.Cell * static_cast<float>(town.spawnFromEdge);
    grid.CX = grid.CZ = length / 2;
    // The two spawns mirror each other along x and share the middle of z. With cells of 1, a side
    // of 40 and 3 cells from the edge, they lie at x 3 and 37, z 20.
    grid.SX = {fromEdge, length - fromEdge};
    grid.SZ = {length / 2, length / 2};
    return arena;
}

}  // namespace Orvessa::Keepwright::Server
