/*
 * Checks that the defending master whom AddDefenders puts into a town stands on ground that the
 * buildings leave free, at several hall levels. One player's town grows step by step; at each size
 * its records are loaded inside the server, copied, and extended by the defenders, so that the
 * copy still shows the town without them.
 */
#include "server/hero/defenders.hpp"

#include <algorithm>

#include <gtest/gtest.h>

#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::Building;

TEST(Defenders, TheMasterOfATownStandsOnFreeGroundWithNoRoofInFront) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    for (const int hall : {0, 3, 5, 9}) {  // 0: the starter town
        if (hall > 0) {
            player.Grow(hall);
        }
        server.Do([&](Realm& realm) {
            std::vector<Building> town = BuildingRecords(LoadTown(realm, player.Account()));
            const std::vector<Building> before = town;
            AddDefenders(realm, player.Account(), town);
            const auto master =
                std::ranges::find(town, Data::BuildingTag::kDefendingMaster, &Building::zarnTag);
            ASSERT_NE(master, town.end());
            // Walks from his tile towards smaller x and y. On step 0 a wall blocks him like any
            // other building; on steps 1 to 3 walls are passed over.
            for (int step = 0; step <= 3; ++step) {
                const int x = master->x - step;
                const int y = master->y - step;
                const bool isBuiltOn = std::ranges::any_of(before, [=](const Building& building) {
                    const bool counts = step == 0 || building.id != Data::BuildingID::wall;
                    return counts && x >= building.x && x < building.x + building.columns &&
                           y >= building.y && y < building.y + building.rows;
                });
                EXPECT_FALSE(isBuiltOn) << "hall " << hall << ": " << x << "," << y;
            }
        });
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
