// What scenarios and players need of the strongholds' plans, and of those who defend a town.
#include "server/hero/strongholds.hpp"

#include <algorithm>
#include <cmath>
#include <map>
#include <span>

#include <gtest/gtest.h>

#include "data/constants.hpp"
#include "server/army/troops.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/health.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "sim/battle.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::Building;
using Data::BuildingID;

class StrongholdPlans : public testing::Test {
protected:
    // Strongholds are numbered from 1 while the list counts from 0, hence the minus one; at()
    // throws on a number that is not there. The plan is kept in a local vector so that tests can
    // go on reading it once Do has returned.
    std::vector<Building> BuildingsOf(int stronghold) {
        std::vector<Building> buildings;
        server.Do([&](Realm& realm) {
            buildings =
                OpponentOf(realm, AllStrongholds(realm).at(stronghold - 1)).buildings.value();
        });
        return buildings;
    }

    Testing::TestServer server;
};

// Row by row, with x and y as the lowest corner and the far edges left out: 2 columns and 3 rows
// at (10, 20) give x 10 to 11 and y 20 to 22, six cells.
std::vector<Cell> CellsUnder(const Building& building) {
    std::vector<Cell> cells;
    for (int y = building.y; y < building.y + building.rows; ++y) {
        for (int x = building.x; x < building.x + building.columns; ++x) {
            cells.push_back({x, y});
        }
    }
    return cells;
}

/// In cells, from the middle of a cell to that of a building.
double DistanceTo(Cell cell, const Building& building) {
    // Dividing by 2.0 keeps the half cell of odd sizes. From cell (22, 12) to a 2 by 2 building at
    // (20, 12) the offsets are -1.5 and 0.5, about 1.58 cells.
    return std::hypot(building.x + building.columns / 2.0 - cell.x - 0.5,
                      building.y + building.rows / 2.0 - cell.y - 0.5);
}

// The tag decides, since the building id alone does not tell him from other guards.
bool IsMaster(const Building& building) {
    return building.zarnTag == Data::BuildingTag::kDefendingMaster;
}

TEST_F(StrongholdPlans, LeaveRoomForTheArmyAndShowTheirMasterOnOpenGround) {
    const struct {
        // Numbered from 1. Rows 0 to emptyRows - 1 must be free of buildings, and each listed gate
        // must exist; an empty list of gates asks for none, and gates beyond those listed are
        // allowed.
        int stronghold;
        int emptyRows;
        std::vector<Cell> gates;
    } cases[] = {
        {1, 13, {{22, 16}}}, {2, 11, {{22, 14}, {14, 22}}}, {3, 11, {}}, {4, 11, {}}, {5, 11, {}},
        {6, 11, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.stronghold);
        std::map<std::pair<int, int>, BuildingID> ground;
        std::vector<Cell> gates;
        Cell master;
        for (const Building& building : BuildingsOf(c.stronghold)) {
            for (const Cell cell : CellsUnder(building)) {
                // try_emplace refuses a cell that is already taken, so its second value turns
                // false as soon as two buildings overlap.
                EXPECT_TRUE(ground.try_emplace({cell.x, cell.y}, building.id).second)
                    << "two on " << cell.x << "," << cell.y;
                EXPECT_GE(cell.y, c.emptyRows);
                // The larger coordinate stands for both, so one check covers the right and the far
                // edge.
                EXPECT_LT(std::max(cell.x, cell.y), Data::gridSize);
            }
            if (IsMaster(building)) {
                master = {building.x, building.y};
            }
            if (building.zarnTag == Data::BuildingTag::kGate) {
                gates.push_back({building.x, building.y});
            }
        }
        for (const Cell gate : c.gates) {
            EXPECT_EQ(std::ranges::count(gates, gate), 1) << gate.x << "," << gate.y;
        }
        // The screen opens on cell (22, 16).
        EXPECT_LE(std::abs(master.x - 22), 3);
        // With the line before, this keeps him within columns 19 to 25 and rows 13 to 19.
        EXPECT_LE(std::abs(master.y - 16), 3);
        // Whatever stands one row before him fails this, walls included.
        EXPECT_FALSE(ground.contains({master.x, master.y - 1}));
    }
}

TEST_F(StrongholdPlans, TheFirstLeavesAHeroBeforeItInPeaceWithTargetsNearby) {
    // Row 12 is the last of the 13 rows that the first stronghold leaves empty.
    constexpr Cell kHero{22, 12};
    const std::vector<Building> buildings = BuildingsOf(1);
    int guards = 0;
    bool hasTarget = false;
    for (const Building& building : buildings) {
        const double distance = DistanceTo(kHero, building);
        // Harmless buildings pass whatever their radius. One that deals damage must not reach the
        // hero, and a distance equal to its radius already fails.
        EXPECT_TRUE(building.damage == 0 || distance > building.radius)
            << building.x << "," << building.y;
        const bool canBeHit =
            building.id != BuildingID::wall && building.id != BuildingID::obstacle;
        // One building is enough, and both limits are exclusive: 5 cells away counts, exactly 4 or
        // 7.5 does not.
        hasTarget |= canBeHit && distance > 4 && distance < 7.5;
        // Each match adds 1. The master is left out, so at least one other guard with a ranged
        // attack has to be there.
        guards +=
            building.id == BuildingID::guard && building.rangedSpeed > 0 && !IsMaster(building);
    }
    EXPECT_TRUE(hasTarget);
    EXPECT_GT(guards, 0);
}

TEST_F(StrongholdPlans, TheFirstShowsAStraightWallACornerAndAGateWhereTheyArePictured) {
    std::map<std::pair<int, int>, int> walls;
    for (const Building& building : BuildingsOf(1)) {
        if (building.id == BuildingID::wall) {
            walls[{building.x, building.y}] = building.zarnTag;
        }
    }
    // Asking with contains adds no entry, which operator[] would do for a cell without a wall.
    const auto isWall = [&](int x, int y) { return walls.contains({x, y}); };
    EXPECT_TRUE(isWall(16, 21) && isWall(16, 22) && isWall(16, 23));
    // The wall comes down column 28 and turns to column 27 at row 21; (28, 22) must be free, or
    // the column would run on past the corner.
    EXPECT_TRUE(isWall(28, 20) && isWall(28, 21) && isWall(27, 21) && !isWall(28, 22));
    // A gate is a wall with its own tag. The inner parentheses keep the macro from splitting its
    // arguments at the comma in the braces.
    EXPECT_EQ((walls[{22, 16}]), Data::BuildingTag::kGate);
}

/// In rows of six, from this cell on toward the edge of the grid.
void Deploy(Battle& battle, const std::vector<Data::Unit>& troops, Cell first) {
    for (int index = 0; index < std::ssize(troops); ++index) {
        // Rows run toward smaller y, away from the stronghold. From (19, 11), index 7 lands on
        // (20, 10).
        battle.AddUnit(troops[index], first.x + index % 6, first.y - index / 6);
    }
}

TEST_F(StrongholdPlans, FallToANewcomerWithTheArmyOfTheFirstHours) {
    // Two from each stronghold. The hero wears what those before have dropped.
    const std::pair<std::string_view, std::string_view> drops[] = {{"ITEM_ARMOR_T1", "ao"},
                                                                   {"ITEM_BOOTS_T1", "giay"},
                                                                   {"ITEM_DAO_T1", "vukhi"},
                                                                   {"ITEM_HELM_T1", "non"}};
    const struct {
        int stronghold;
        Cell hero;
        int swordsmen;
        int archers;
    } cases[] = {{1, {22, 12}, 12, 6}, {2, {22, 10}, 30, 14}, {3, {22, 10}, 30, 14}};
    for (const auto& c : cases) {
        // A new player for each case, so neither gear nor troops carry over from the one before.
        Testing::HeroPlayer player(server);
        // Takes 0, 2 or 4 drops for strongholds 1, 2 and 3. A case for the fourth would ask for 6,
        // so the list has to grow first.
        for (const auto& [key, slot] : std::span(drops).first(2 * (c.stronghold - 1))) {
            player.Act(RequestsID::EQUIP, player.Give(key), slot);
        }
        server.Do([&](Realm& realm) {
            const auto troopsOf = [&](Data::UnitID kind, int count) {
                GiveTroops(realm, player.Account(), kind, count);
                std::vector<Data::Unit> troops = TroopsOf(realm, player.Account());
                // The list covers the whole army, so the call for archers must drop the swordsmen
                // given just before. The resize then leaves exactly the number asked for.
                std::erase_if(troops, [kind](const Data::Unit& unit) { return unit.id != kind; });
                troops.resize(count);
                return troops;
            };
            Battle battle;
            battle.Initialize(Data::BuildingsToBattleBuildings(
                OpponentOf(realm, AllStrongholds(realm).at(c.stronghold - 1)).buildings.value(),
                Data::BattleType::quest));
            battle.AddUnit(HeroUnit(realm, player.Account()).value(), c.hero.x, c.hero.y);
            // Starting three columns to the side spreads the six columns around the hero: 19 to 24
            // when he stands on 22.
            Deploy(battle, troopsOf(Data::UnitID::barbarian, c.swordsmen),
                   {c.hero.x - 3, c.hero.y - 1});
            Deploy(battle, troopsOf(Data::UnitID::archer, c.archers), {c.hero.x - 3, c.hero.y - 4});
            // A frame runs before the first question whether the battle can go on.
            do {
                battle.ExecuteFrame();
            } while (battle.CanBattleGoOn());
            EXPECT_GT(battle.stars(), 0) << c.stronghold;
        });
    }
}

TEST_F(StrongholdPlans, HaveAGuardBehindThemFromTheSecondOn) {
    // The far side of the plan: the other tests put the hero on rows 10 to 12.
    constexpr Cell kBehind{22, 44};
    const Testing::HeroPlayer player(server);
    server.Do([&](Realm& realm) {
        for (const Stronghold& stronghold : AllStrongholds(realm)) {
            Battle battle;
            battle.Initialize(Data::BuildingsToBattleBuildings(
                OpponentOf(realm, stronghold).buildings.value(), Data::BattleType::quest));
            battle.AddUnit(HeroUnit(realm, player.Account()).value(), kBehind.x, kBehind.y);
            do {
                battle.ExecuteFrame();
            } while (battle.CanBattleGoOn());
            // Comparing two truths checks both directions: from the second stronghold on the lone
            // hero must be hurt by a melee guard, and at the first he must not be.
            EXPECT_EQ(battle.stats.zarnDmg.ValueOr("D:garrison_melee->unit") > 0, stronghold.id > 1)
                << stronghold.id;
        }
    });
}

TEST(Defenders, TheMasterOfATownStandsOnFreeGroundWithNoRoofInFront) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    // The order matters, as the same player's town grows from one round to the next; the starter
    // town has to come first.
    for (const int hall : {0, 3, 5, 9}) {  // 0: the starter town
        if (hall > 0) {
            player.Grow(hall);
        }
        server.Do([&](Realm& realm) {
            std::vector<Building> town = BuildingRecords(LoadTown(realm, player.Account()));
            // Kept from before the defenders join the list, or the master would count as a
            // building on his own cell.
            const std::vector<Building> before = town;
            AddDefenders(realm, player.Account(), town);
            const auto master =
                std::ranges::find(town, Data::BuildingTag::kDefendingMaster, &Building::zarnTag);
            // Ends only this lambda, before the end iterator is read; the next hall is still
            // tried.
            ASSERT_NE(master, town.end());
            // Walks the diagonal toward smaller x and y: a master on (20, 20) needs (20, 20), (19,
            // 19), (18, 18) and (17, 17) free.
            for (int step = 0; step <= 3; ++step) {
                const int x = master->x - step;
                const int y = master->y - step;
                const bool isBuiltOn = std::ranges::any_of(before, [=](const Building& building) {
                    // A wall counts only under his feet; on the three cells in front it is
                    // allowed.
                    const bool counts = step == 0 || building.id != Data::BuildingID::wall;
                    return counts && x >= building.x && x < building.x + building.columns &&
                           y >= building.y && y < building.y + building.rows;
                });
                EXPECT_FALSE(isBuiltOn) << "hall " << hall << ": " << x << "," << y;
            }
        });
    }
}

TEST(Defenders, ArchersStandBesideWallsAndSwordsmenAroundTheHall) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    player.Grow(5);
    server.Do([&](Realm& realm) {
        const AccountId owner = player.Account();
        GiveTroops(realm, owner, Data::UnitID::archer, 3);
        GiveTroops(realm, owner, Data::UnitID::barbarian, 3);
    });
    player.Act(RequestsID::GARRISON, "archer", 3);
    // The second answer counts both kinds together, 3 and 3. Without all six in the garrison the
    // checks below would mean nothing.
    ASSERT_EQ(player.Act(RequestsID::GARRISON, "barbarian", 3).garrisonUsed, 6);
    server.Do([&](Realm& realm) {
        std::vector<Building> town = BuildingRecords(LoadTown(realm, player.Account()));
        const Cell heart = HeartOf(town);
        // Defenders are appended, so those from this index on are the new ones.
        const std::size_t built = town.size();
        AddDefenders(realm, player.Account(), town);
        // Beside means sharing an edge. For a guard on (11, 10) a wall on (10, 10) gives 1 and
        // passes; from (11, 11) it gives 2 and does not.
        const auto isBesideWall = [&](const Building& guard) {
            return std::ranges::any_of(town, [&](const Building& building) {
                return building.id == BuildingID::wall &&
                       std::abs(building.x - guard.x) + std::abs(building.y - guard.y) == 1;
            });
        };
        ASSERT_EQ(town.size(), built + 7) << "with the hero";
        int archers = 0;
        for (std::size_t index = built; index < town.size(); ++index) {
            const Building& guard = town[index];
            // Archers are the defenders without a tag; swordsmen carry one that is not the
            // master's.
            if (guard.zarnTag == 0) {
                ++archers;
                EXPECT_TRUE(isBesideWall(guard)) << guard.x << "," << guard.y;
            } else if (!IsMaster(guard)) {  // he stands where no roof hides him
                // Columns and rows are added up: 3 and 2 away from the heart passes, 3 and 3 does
                // not.
                EXPECT_LT(std::abs(guard.x - heart.x) + std::abs(guard.y - heart.y), 6);
            }
        }
        EXPECT_EQ(archers, 3);
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
