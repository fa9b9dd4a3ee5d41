/*
 * Checks the tables of buildings, troops and limits against each other, and the towns that are
 * built from them. The first tests read the tables as a player receives them at sign-in, and lay
 * out a grown town for each hall level to see that everything fits on the ground and into the
 * storages. The last two start servers with seeds, which prepare accounts and bots, and read the
 * result straight from the realm. A changed number in one table is likely to show up here as a
 * clash with another.
 */
#include <gtest/gtest.h>

#include "data/building_limits.hpp"
#include "data/player_text.hpp"
#include "data/progression.hpp"
#include "server/accounts/account.hpp"
#include "server/army/rules.hpp"
#include "server/town/layout.hpp"
#include "server/town/plans.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Testing::TestServer;
using Testing::TownPlayer;

// Each building is tried on the spot where it already stands. Its own id goes along so that it
// does not count as an obstacle to itself.
void ExpectNoOverlap(const Town& town) {
    for (const TownBuilding& building : town.buildings) {
        EXPECT_TRUE(Fits(town, Layout::Home, building.home, SideOf(town, building), building.id))
            << Data::ToString(building.kind) << " at " << building.home.x << "," << building.home.y;
    }
}

TEST(TownTables, ASignInHandsOutEveryKindAndASyncTheStarterTown) {
    TestServer server;
    TownPlayer player(server, "Yết Kiêu");
    for (const BuildingID kind : Data::EnumValues<BuildingID>()) {
        // The product is zero as soon as either the size or the health is missing, so one check
        // covers both.
        EXPECT_GT(player.Row(kind, 1).columns * player.Row(kind, 1).health, 0);
    }
    for (const Data::ServerBuilding& row : player.Tables().serverBuildings) {
        // The game tells such times without their seconds.
        EXPECT_TRUE(row.buildTime < 60 || row.buildTime % 60 == 0) << row.id << " " << row.level;
    }
    EXPECT_GT(player.Row(BuildingID::cannon, 11).damage, player.Row(BuildingID::cannon, 10).damage);
    for (const Data::ZarnTroopUnlock& troop : Data::ZARN_TROOP_UNLOCK) {
        // A troop needs one row for each level up to the highest that a laboratory allows, which
        // is the last entry of the list. A missing or doubled row changes the count.
        EXPECT_EQ(std::ranges::count(player.Tables().serverUnits, troop.id, &Data::ServerUnit::id),
                  Data::ZARN_TROOP_BY_LAB.back());
    }

    const Data::Player synced = player.Sync();
    // The name travels encoded. Letters outside ASCII show whether it comes back whole.
    EXPECT_EQ(Data::DecodeString(synced.name), "Yết Kiêu");
    EXPECT_EQ(player.Stock(), (Goods{.gold = 2000, .elixir = 2000, .gems = 500}));
    EXPECT_EQ(player.First(BuildingID::buildershut).level, 1);
    EXPECT_TRUE(synced.units.at(0).ready);
    double destruction = 0.0;
    for (const Data::Building& building : synced.buildings) {
        destruction += building.percentage;
    }
    // The shares of all buildings must add up to the whole town, with walls counting for nothing.
    // A new building in the starter town therefore changes the shares of the others.
    EXPECT_NEAR(destruction, 1.0, 1e-9);
    EXPECT_EQ(player.First(BuildingID::wall).percentage, 0.0);
    player.Arrange(ExpectNoOverlap);
}

TEST(TownTables, AtEveryHallLevelAllThatIsAllowedFitsTheStorages) {
    TestServer server;
    TownPlayer player(server);
    for (int hall = 1; hall <= kTopLevel; ++hall) {
        SCOPED_TRACE(hall);
        player.Arrange([hall](Town& town) {
            LayOutGrownTown(town, hall);
            ExpectNoOverlap(town);
            const Goods capacity = town.Capacity();
            for (const TownBuilding& building : town.buildings) {
                // A building has to be affordable at the level it has, but the hall at the next
                // one: if the storages of this hall level could not hold that price, the player
                // could never move on.
                const int level = building.level + (building.kind == BuildingID::townhall ? 1 : 0);
                EXPECT_TRUE(capacity.Covers(KindOf(town.realm, building.kind).cost.At(level)))
                    << Data::ToString(building.kind);
            }
            // The laboratory of this town sets how far troops can be researched, so only the price
            // up to that level has to fit the elixir storages.
            const int troopLevel = Data::ZarnTroopCapForLab(town.LevelOf(BuildingID::laboratory));
            for (const TroopKind& kind : ArmyRulesOf(town.realm).troops) {
                EXPECT_LE(TroopRow(town.realm, kind.id, troopLevel).researchElixir,
                          capacity.elixir);
            }
        });
    }
}

TEST(TownTables, NoBuildingHasALevelThatNoHallAllows) {
    Testing::TestServer server;
    Testing::TownPlayer player(server);
    std::map<std::string, int> highest;
    for (const Data::ServerBuilding& row : player.Tables().serverBuildings) {
        // A kind seen for the first time starts at 0 in the map, so the first row always sets the
        // value.
        highest[row.id] = std::max(highest[row.id], row.level);
    }
    const Data::BuildingAvailability limits = Data::GetTownHallLimits(kTopLevel).value();
    for (const Data::BuildingCount& limit : limits.buildings.value()) {
        // Equality works in both directions: a row above the limit could never be built, and a
        // limit above the rows would promise a level without figures. A kind without rows counts
        // as 0 here.
        EXPECT_EQ(highest[limit.id], limit.maxLevel) << limit.id;
    }
}

TEST(TownTables, TheFullTownSeedHas250WallsAnd60Buildings) {
    TestServer server({.seeds = {"midgame", "fulltown"}});
    server.Do([](Realm& realm) {
        const AccountId account = FindAccountByLogin(realm, "hero_99").value().id;
        const Data::Player player = LoadPlayerForOthers(realm, account);
        EXPECT_EQ(std::ranges::count(player.buildings, BuildingID::wall, &Data::Building::id), 250);
        // 250 walls and 60 other buildings make 310.
        EXPECT_EQ(player.buildings.size(), 310u);
        // What others get to see of a player must not carry his address, while his own record
        // keeps it.
        EXPECT_EQ(player.email, "");
        EXPECT_EQ(LoadPlayer(realm, account).email, "hero@example.com");
    });
}

TEST(TownTables, ASeedShapesThePlayerOrThePartnerAndTheWorldOnce) {
    // A seed without a prefix shapes hero_99, and the prefix partner: turns the same kind of seed
    // on hero_98. The bots belong to no player but to the whole world.
    TestServer server({.seeds = {"midgame", "partner:lategame", "bots"}});
    server.Do([](Realm& realm) {
        const auto hallOf = [&](const char* login) {
            return LoadTown(realm, FindAccountByLogin(realm, login).value().id).HallLevel();
        };
        EXPECT_EQ(hallOf("hero_99"), 5);
        EXPECT_EQ(hallOf("hero_98"), 8);

        const auto bots = [&] { return realm.db.Rows("SELECT account FROM bots").size(); };
        const std::size_t before = bots();
        // The bots are there already, so planting them again, even by way of the partner, must add
        // no rows.
        realm.seeds.Plant("partner:bots");
        EXPECT_EQ(bots(), before);
        // The seed itself is a known one, so it is the unknown prefix that must be refused.
        EXPECT_THROW(realm.seeds.Plant("nobody:midgame"), std::runtime_error);
    });
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
