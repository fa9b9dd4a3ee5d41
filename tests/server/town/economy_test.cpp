/*
 * Checks what a player's goods go through: mines that fill up and are emptied, boosts, upgrades,
 * plunder, the gem store, the trophy ranking and a ban. Requests travel as packets through the
 * player's connection, while Arrange and Do reach into the town or the realm directly to set up a
 * state that play would take long to reach. Each test gets its own server and a new player with
 * 2000 gold, 2000 elixir and 500 gems, and the expected sums are counted from there.
 */
#include "server/town/economy.hpp"

#include <gtest/gtest.h>

#include "data/player.hpp"
#include "server/accounts/account.hpp"
#include "server/town/construction.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "server/town/town.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Testing::TestServer;
using Testing::TownPlayer;

// The members depend on each other in the order of their declaration: the player needs the running
// server, and the mine's id is read from the player's town.
class Economy : public testing::Test {
protected:
    // The answer repeats the building's id as a long before the amount, so the id has to be read
    // first even where only the amount matters.
    int CollectGold() {
        Packet answer = player.Ask(RequestsID::COLLECT, mine);
        EXPECT_EQ(answer.ReadLong(), mine);
        return answer.ReadInt();
    }

    TestServer server;
    TownPlayer player{server};
    const std::int64_t mine = player.First(BuildingID::goldmine).databaseID;
};

TEST_F(Economy, AMineFillsUpAndKeepsWhatFindsNoRoom) {
    Goods heard;
    player.Arrange([&](Town& town) {
        // The store holds 3000, so 2700 leaves room for 300 of the 1000 gold that the full mine
        // has to give.
        town.stock.gold = 2700;
        town.realm.State<TownEvents>().collected.Add(
            [&](Realm&, AccountId, const Goods& goods) { heard = heard + goods; });
    });
    server.SkipSeconds(100000);
    EXPECT_EQ(player.First(BuildingID::goldmine).goldStorage, 1000);
    EXPECT_EQ(CollectGold(), 300);
    EXPECT_EQ(CollectGold(), 0);
    EXPECT_EQ(player.Stock().gold, 3000);
    // 1000 less 300 leaves 700. The range from 700 to 720 allows for what the mine yields while
    // the test runs.
    EXPECT_NEAR(player.First(BuildingID::goldmine).goldStorage, 710, 10);
    EXPECT_EQ(heard, Goods{.gold = 300});
}

TEST_F(Economy, AMineDoublesWhileBoostedAndRestsWhileUpgraded) {
    const auto fillStore = [&](bool full) {
        player.Arrange([&](Town& town) { town.stock.gold = full ? town.Capacity().gold : 0; });
    };
    fillStore(true);
    EXPECT_EQ(player.Status(RequestsID::BOOST, mine), 0) << "it would bring nothing";
    EXPECT_EQ(player.Stock().gems, 500);
    fillStore(false);
    EXPECT_EQ(player.Status(RequestsID::BOOST, player.First(BuildingID::cannon).databaseID), 0);
    EXPECT_EQ(player.Status(RequestsID::BOOST, mine), 1);
    EXPECT_EQ(player.Status(RequestsID::BOOST, mine), 0);
    // Only one of the four requests was accepted, and it cost 20 gems. The refused ones, on a full
    // store, a cannon and a mine already boosted, cost nothing.
    EXPECT_EQ(player.Stock().gems, 480);

    player.Arrange([&](Town& town) {
        const DateTime start = town.time;
        town.Find(mine)->produce = 0.0;
        town.Find(mine)->boostEnd = start.AddSeconds(100);
        // Of the 150 seconds 100 are boosted and count twice, so 100 * 2 + 50 makes 250 gold at
        // one a second.
        PassTime(town, start.AddSeconds(150));
        EXPECT_NEAR(town.Find(mine)->produce, 250.0, 0.01);

        EXPECT_EQ(Upgrade(town, mine), UpgradeStatus::Started);
        town.Find(mine)->boostEnd = town.time.AddSeconds(180);
        // The end is copied now, as the steps below pass time beyond the work itself.
        const DateTime done = town.Find(mine)->work->end;
        const auto looksBoosted = [&] {
            return std::ranges::any_of(BuildingRecords(town), [&](const Data::Building& building) {
                return building.boost > town.time;
            });
        };
        PassTime(town, town.time.AddSeconds(1));
        EXPECT_FALSE(looksBoosted());
        PassTime(town, done.AddSeconds(1));
        EXPECT_TRUE(looksBoosted());
        PassTime(town, done.AddSeconds(360));
        // The work leaves the mine at level 2. Of the 360 seconds after it 180 are boosted, which
        // makes 540 seconds' worth, or 0.15 of an hour, on top of the 250 from before.
        const int hourly = WholeAt(KindOf(town.realm, BuildingID::goldmine).hourly, 2);
        EXPECT_NEAR(town.Find(mine)->produce, 250.0 + hourly * 1.5 / 10.0, 0.01)
            << "the boost still had its 180 seconds when the work was done";
    });
}

TEST_F(Economy, PlunderTakesNoMoreThanIsThereAndANestedEditIsKept) {
    const std::int64_t hall = player.First(BuildingID::townhall).databaseID;
    player.Arrange([&](Town& town) {
        town.Find(mine)->produce = 40.5;
        EXPECT_EQ(Plunder(town, mine, {.gold = 100, .elixir = 100}), Goods{.gold = 40});
        // This spends through the realm while the same town is still being edited. The outer edit
        // must not write its older gems back over it, hence the 499 at the end.
        EXPECT_TRUE(SpendGoods(town.realm, town.account, {.gems = 1}));
        EXPECT_EQ(Plunder(town, hall, {.gold = 1, .elixir = 9000, .gems = 5}),
                  (Goods{.gold = 1, .elixir = 2000}));
    });
    EXPECT_EQ(player.Stock(), (Goods{.gold = 1999, .gems = 499}));
}

TEST_F(Economy, TheStoreSellsRoomAndShieldsForGems) {
    using Pack = Data::BuyResourcePack;
    EXPECT_EQ(player.Status(RequestsID::BUYRESOURCE, Pack::elixir_50), 1);
    EXPECT_EQ(player.Status(RequestsID::BUYRESOURCE, Pack::gold_100), 1);
    // The order matters for gold_10: gold_100 has just filled the store to 3000, so there is no
    // room left to sell.
    for (const Pack refused : {Pack::gold_10, Pack::dark_100, Pack{9}, Pack{-1}}) {
        EXPECT_EQ(player.Status(RequestsID::BUYRESOURCE, refused), 0);
    }
    EXPECT_EQ(player.Stock(), (Goods{.gold = 3000, .elixir = 2500, .gems = 498}));

    const struct {
        int pack, status;
    } shields[] = {{1, 1}, {1, 0}, {2, 1}, {0, 0}, {4, 0}};
    for (const auto& shield : shields) {
        EXPECT_EQ(player.Status(RequestsID::BUYSHIELD, shield.pack), shield.status) << shield.pack;
    }
    const Data::Player synced = player.Sync();
    // Pack 2 is added to what pack 1 began, 143 hours in all, while shield1 still ends after 23.
    // The tolerance of 0.1 hours covers the running time of the test.
    EXPECT_NEAR((synced.shield - synced.nowTime).TotalHours(), 23 + 120, 0.1);
    EXPECT_NEAR((synced.shield1 - synced.nowTime).TotalHours(), 23, 0.1);
}

TEST_F(Economy, TheRankingPagesByTrophiesAndLeavesOutTheBanned) {
    server.Do([](Realm& realm) {
        for (int trophies = 1; trophies <= 22; ++trophies) {
            const AccountId rival = CreateAccount(realm, "Rival");
            EditTown(realm, rival, [&](Town& town) { town.trophies = trophies; });
            SetBanned(realm, rival, trophies == 22);
        }
    });
    const auto page = [&](int number) {
        Packet answer = player.Ask(RequestsID::PLAYERSRANK, number);
        return ReadRecord<Data::PlayersRanking>(answer);
    };
    // The rival with 22 trophies is banned, so the one with 21 leads.
    EXPECT_EQ(page(0).players.at(0).trophies, 21);
    // A number past the end is answered with the last page. The 21 rivals who are left all have
    // more trophies than the player, which puts him at rank 22.
    const Data::PlayersRanking last = page(99);
    EXPECT_EQ(last.page, 2);
    EXPECT_EQ(last.players.back().id, player.Account());
    EXPECT_EQ(last.players.back().rank, 22);
}

TEST_F(Economy, ABannedPlayerLearnsItFromASyncAndCannotAct) {
    server.Do([&](Realm& realm) { SetBanned(realm, player.Account(), true); });
    player.Send(RequestsID::BOOST, mine);
    EXPECT_TRUE(player.Sync().banned);
    // An accepted boost would have cost 20 gems, so the full 500 show that the request did
    // nothing.
    EXPECT_EQ(player.Stock().gems, 500);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
