// The shipped ground of the battlefield.
#include <gtest/gtest.h>

#include "net/wire/battlefield/gates.hpp"
#include "tests/support/server/battlefield_match.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The order of the members matters: ground is built from tables, and map is a reference into
// ground. The grid is a copy, so a test may open gates in it.
class BattlefieldGroundTest : public testing::Test {
protected:
    /// Beyond three gates.
    bool CanEnter(int team) const {
        return grid.PathStep(map.camps[team].bfSpawn, map.camps[1 - team].bfSpawn, team)
            .has_value();
    }

    const Testing::BattlefieldTables tables;
    const BattlefieldGround ground = GroundOf(tables.plan, tables.rules);
    const BfMap& map = ground.map;
    ZarnMpGrid grid = ground.arena.grid;
};

TEST_F(BattlefieldGroundTest, IsWhatClientsAccept) {
    Packet packet;
    WriteBfMap(packet, map);
    const BfMap read = ReadBfMap(packet);
    EXPECT_EQ(read.bfSize, 10);
    EXPECT_EQ(read.bfMatchS, 900);
    EXPECT_EQ(read.structures.size(), 18U);
    EXPECT_EQ(ground.arena.account, 0);
    EXPECT_TRUE(ground.arena.obstacles && ground.arena.obstacles->empty());
}

TEST_F(BattlefieldGroundTest, HasNoWayIntoAFortressButItsGates) {
    for (const BfStructure& gate : map.structures) {
        if (gate.kind != BfCodes::BB_GATE) {
            continue;
        }
        // One gate is tried at a time. The other team finds no path while this gate stands, finds
        // one as soon as it falls, and the gate is put up again so that the next round starts with
        // a closed fortress.
        const std::vector<int> cells = CellsOfBfGate(grid, map, gate);
        EXPECT_FALSE(CanEnter(1 - gate.team));
        SetBfGate(grid, cells, gate.team, /*stands=*/false);
        EXPECT_TRUE(CanEnter(1 - gate.team)) << int{gate.id};
        SetBfGate(grid, cells, gate.team, /*stands=*/true);
    }
}

TEST_F(BattlefieldGroundTest, HasStraightLanesAndFreePlaces) {
    for (const int team : {0, 1}) {
        std::vector<BfRoute> routes = {map.bfCart[team]};
        for (int lane = 0; lane < kBfLanes; ++lane) {
            // Up to the enemy's gate.
            BfRoute route = map.bfLanes[BfMap::LaneOf(team, lane)];
            route.pop_back();
            routes.push_back(route);
        }
        for (const BfRoute& route : routes) {
            // Neighbouring points are checked in pairs: a lane of 4 points keeps 3 after the pop,
            // which makes 2 checks. The cart's route keeps its last point.
            for (std::size_t i = 1; i < route.size(); ++i) {
                EXPECT_TRUE(grid.Clear(route[i - 1], route[i], team))
                    << team << ": " << route[i].x << ", " << route[i].z;
            }
        }
        const BfCamp& camp = map.camps[team];
        for (const MpPoint place : {camp.bfSpawn, camp.bfKho, camp.bfDepot, camp.bfGenPost}) {
            EXPECT_FALSE(grid.Hit(place, team)) << place.x << ", " << place.z;
        }
    }
}

/// The client tries every third cell, each way, for a tree.
TEST_F(BattlefieldGroundTest, LetsNoTreeGrowThroughTheWarehouses) {
    for (const BfCamp& camp : map.camps) {
        int blocked = 0;
        // Five places in a row, from -1.5 to 1.5; the steps are exact in binary, so the last one
        // is not missed. A place off the grid would throw at value().
        for (float x = -1.5f; x <= 1.5f; x += 0.75f) {
            const int cell = grid.CellIndex(camp.bfDepot + MpPoint{x, 2.6f}).value();
            blocked += grid.Cb(cell, -1) ? 1 : 0;
            // A tree needs row and column to leave 1 when divided by 3. In a grid 120 wide, cell
            // 481 is row 4, column 1, and would fail here.
            EXPECT_FALSE(cell / grid.N % 3 == 1 && cell % grid.N % 3 == 1);
        }
        EXPECT_GT(blocked, 3);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
