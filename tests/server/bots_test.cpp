/*
 * Checks the towns of the bots and the balance between them and a player's army, each time in a
 * fresh server with the named seeds planted. The helpers build on each other: AllBots lists the
 * bot accounts, RaidOnBot turns one into an encounter, and a Fight made from that gives the stars,
 * the loot or the free ground. Since the bots come weakest first and three to a hall level, the
 * tests reach a strength by index: 3 * level - 3 is the weakest of a level.
 */
#include "server/battle/bots.hpp"

#include <set>

#include <gtest/gtest.h>

#include "server/accounts/account.hpp"
#include "server/army/rules.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/battle/raids.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/state.hpp"
#include "server/town/layout.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

/// The weakest first, three to a hall level.
std::vector<AccountId> AllBots(Realm& realm) {
    std::vector<AccountId> bots;
    // The order by account carries the order of strength, so the seed has to create the weaker
    // bots first.
    for (const Row& row : realm.db.Rows("SELECT account FROM bots ORDER BY account")) {
        bots.push_back(row.Long("account"));
    }
    return bots;
}

// The target need not be a bot: a player may raid himself, which is how the defences of his own
// town are looked at below.
Encounter RaidOnBot(Realm& realm, AccountId attacker, AccountId bot) {
    return RaidOn(realm, attacker, OpponentFor(realm, bot, Data::BattleType::normal));
}

/// All troops from one side, with no hero and no spell.
int StarsOfAStorm(Realm& realm, AccountId attacker, AccountId bot) {
    Fight fight(BlankReport(attacker, RaidOnBot(realm, attacker, bot)),
                {.troops = TroopsOf(realm, attacker)});
    StormWithAll(fight);
    return fight.Field().stars();
}

TEST(Bots, EveryTownIsSoundAndHasWallsAGateGuardsAndAMaster) {
    Testing::TestServer server({.seeds = {"bots"}});
    server.Do([](Realm& realm) {
        for (const AccountId bot : AllBots(realm)) {
            SCOPED_TRACE(bot);
            const Town town = LoadTown(realm, bot);
            for (const TownBuilding& building : town.buildings) {
                EXPECT_TRUE(
                    Fits(town, Layout::Home, building.home, SideOf(town, building), building.id));
            }
            // A multiset, because several buildings may bear the same tag and their number
            // matters; the ids go into a set, whose insert reports a duplicate.
            std::multiset<int> tags;
            std::set<std::int64_t> ids;
            for (const Data::Building& building : RaidOnBot(realm, bot, bot).buildings) {
                tags.insert(building.zarnTag);
                EXPECT_TRUE(ids.insert(building.databaseID).second);
                EXPECT_GT(building.databaseID, Data::zarnHeroDatabaseID);
            }
            EXPECT_GE(town.Count(BuildingID::wall), 40);
            EXPECT_GE(tags.count(Data::BuildingTag::kGate), 2U);
            EXPECT_GE(tags.count(Data::BuildingTag::kGarrisonMaster), 1U);
            EXPECT_EQ(tags.count(Data::BuildingTag::kDefendingMaster), 1U);
        }
    });
}

TEST(Bots, AnArmyBeatsTheWeakOfItsHallLevelAndSeldomTheStrongOfTheNext) {
    Testing::TestServer server({.seeds = {"bots"}});
    server.Do([](Realm& realm) {
        const std::vector<AccountId> bots = AllBots(realm);
        int upsets = 0;
        // Stops at 10 because each round also needs a bot of the next level: for 10 the indices
        // are 27 and 32, the last of the 33 bots up to level 11.
        for (int hallLevel = 1; hallLevel <= 10; ++hallLevel) {
            SCOPED_TRACE(hallLevel);
            const AccountId player = CreateAccount(realm, "Tester");
            if (hallLevel > 1) {
                GrowAccount(realm, player, hallLevel);
            }
            EXPECT_GE(StarsOfAStorm(realm, player, bots.at(3 * hallLevel - 3)), 2);
            // An upset is a second star against the strongest of the next level; one in ten rounds
            // is allowed.
            upsets += StarsOfAStorm(realm, player, bots.at(3 * hallLevel + 2)) > 1 ? 1 : 0;
        }
        EXPECT_LE(upsets, 1);
    });
}

TEST(Bots, TheWeakestTownHoldsMoreThanTheArmyThatTakesItCost) {
    Testing::TestServer server({.seeds = {"bots"}});
    server.Do([](Realm& realm) {
        for (const int hallLevel : {3, 7, 11}) {
            const AccountId player = CreateAccount(realm, "Tester");
            GrowAccount(realm, player, hallLevel);
            int cost = 0;
            for (const Data::Unit& troop : TroopsOf(realm, player)) {
                const Data::ServerUnit row = TroopRow(realm, troop.id, troop.level);
                cost += row.requiredGold + row.requiredElixir;
            }
            const AccountId bot = AllBots(realm).at(3 * hallLevel - 3);
            // No troops are needed, as only what the storages hold is read.
            const Fight fight(BlankReport(player, RaidOnBot(realm, player, bot)), {});
            int loot = 0;
            for (const Data::BattleStartBuildingData& building : fight.Lootable()) {
                loot += building.lootGoldStorage + building.lootElixirStorage;
            }
            EXPECT_GT(loot, cost) << "hall level " << hallLevel;
        }
    });
}

TEST(Defenders, TheHeroOfAPlayersTownNeedsAFewBlowsForASwordsmanOfItsHall) {
    Testing::TestServer server;
    server.Do([](Realm& realm) {
        for (int hallLevel = 1; hallLevel <= kTopLevel; ++hallLevel) {
            SCOPED_TRACE(hallLevel);
            const AccountId player = CreateAccount(realm, "Tester");
            GrowAccount(realm, player, hallLevel);
            GrowHero(realm, player, "SECT_01_R1");
            // Kept in a variable of its own, as the iterator found below points into it and the
            // encounter is gone after this line.
            const std::vector<Data::Building> buildings =
                RaidOnBot(realm, player, player).buildings;
            const auto hero = std::ranges::find(buildings, Data::BuildingTag::kDefendingMaster,
                                                &Data::Building::zarnTag);
            ASSERT_NE(hero, buildings.end());
            const std::vector<Data::Unit> troops = TroopsOf(realm, player);
            const auto swordsman =
                std::ranges::find(troops, Data::UnitID::barbarian, &Data::Unit::id);
            ASSERT_NE(swordsman, troops.end());
            // How many blows of the hero the swordsman outlasts: 100 health against 25 damage
            // would give 4, between the bounds of 2 and 8.
            const double blows = swordsman->health / hero->damage;
            EXPECT_GT(blows, 2.0);
            EXPECT_LT(blows, 8.0);
        }
    });
}

TEST(Bots, TheSeedsGiveTheScenariosWhatTheyAssume) {
    Testing::TestServer server({.seeds = {"siegetarget", "sect", "raided"}});
    server.Do([](Realm& realm) {
        const AccountId player = PlantPlayer(realm);
        EXPECT_GT(StateOf(realm, player).awayFoeBattle, 0);

        const Fight siege(BlankReport(player, RaidOnBot(realm, player, AllBots(realm).front())),
                          {});
        EXPECT_FALSE(siege.Field().CanAddUnit(20, 33)) << "a corner of the ring";
        // All forty cells of this strip must be free for troops, while the corner at 20, 33 must
        // not.
        for (int x = 20; x < 30; ++x) {
            for (int y = 11; y < 15; ++y) {
                EXPECT_TRUE(siege.Field().CanAddUnit(x, y)) << x << "," << y;
            }
        }
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
