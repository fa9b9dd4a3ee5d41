/*
 * Checks training, learning, research and brewing through a player's requests, with the clock
 * moved by hand. Train and Research return a status in which 1 means accepted, while the other
 * values name reasons that differ between requests. The fixture gives each test a fresh server and
 * player, and Arrange or Grow changes the town directly to reach the state a rule needs.
 */
#include "data/army.hpp"

#include <gtest/gtest.h>

#include "server/army/troops.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Data::UnitID;
using Testing::TestServer;
using Testing::TownPlayer;

class Army : public testing::Test {
protected:
    int Train(std::string_view kind) { return player.Status(RequestsID::TRAIN, kind); }
    int Research(std::string_view kind) { return player.Status(RequestsID::RESEARCH, 1, kind); }

    // The leading int is read only to reach the state behind it.
    ZarnTroopLabState Learn(std::string_view kind) {
        Packet answer = player.Ask(RequestsID::TROOPLAB, TroopLabOperation::Learn, kind);
        answer.ReadInt();
        return ReadRecord<ZarnTroopLabState>(answer);
    }

    // Units still queued or in training, in the order Sync gives them.
    std::vector<Data::Unit> Waiting() {
        std::vector<Data::Unit> units = player.Sync().units;
        std::erase_if(units, [](const Data::Unit& unit) { return unit.ready; });
        return units;
    }

    void SetElixir(int elixir) {
        player.Arrange([elixir](Town& town) { town.stock.elixir = elixir; });
    }

    // Has to stay above player, which is built from it.
    TestServer server;
    TownPlayer player{server};
};

// Eight barbarians at 25 elixir take 1000 down to 800 and fill the room from 12 to 20. Queued
// troops count at once, so the ninth gets 3 and costs nothing. With 24 elixir the player is one
// short of the price.
TEST_F(Army, TrainingIsRefusedForEachReasonAndQueuedTroopsTakeTheirRoom) {
    EXPECT_EQ(Train("tiger"), 4);
    EXPECT_EQ(Train("chuongmon"), 4);
    EXPECT_EQ(Train("santac"), 5);
    EXPECT_EQ(Train("archer"), 5);
    SetElixir(24);
    EXPECT_EQ(Train("barbarian"), 2);
    SetElixir(1000);
    for (int housed = 12; housed < 20; ++housed) {
        EXPECT_EQ(Train("barbarian"), 1);
    }
    EXPECT_EQ(Train("barbarian"), 3);
    EXPECT_EQ(player.Stock().elixir, 800);
}

TEST_F(Army, TroopsFinishInTurnAndACancelMovesTheRestUp) {
    player.Grow(11);
    int trained = 0;
    server.Do([&](Realm& realm) {
        realm.State<ArmyEvents>().trained.Add([&](Realm&, AccountId, UnitID) { ++trained; });
    });
    const Goods before = player.Stock();
    ASSERT_EQ(Train("daituong"), 1);  // 30 seconds each
    const int price = before.elixir - player.Stock().elixir;
    ASSERT_EQ(Train("daituong"), 1);
    ASSERT_EQ(Train("daituong"), 1);
    const std::vector<Data::Unit> queued = Waiting();
    ASSERT_EQ(queued.size(), 3u);
    EXPECT_EQ(queued[1].trainedTime, 0.0f);

    // The first is done after 30 seconds and the second has had 10. A cancel fails for another
    // player's troop, through the brewing request and for a finished troop.
    server.SkipSeconds(40);
    TownPlayer neighbour(server);
    EXPECT_EQ(neighbour.Status(RequestsID::CANCELTRAIN, queued[1].databaseID), 0);
    EXPECT_EQ(player.Status(RequestsID::CANCELBREW, queued[1].databaseID), 0);
    EXPECT_EQ(player.Status(RequestsID::CANCELTRAIN, queued[0].databaseID), 0);
    EXPECT_EQ(player.Status(RequestsID::CANCELTRAIN, queued[1].databaseID), 1);
    // Three were paid for, and the cancelled one is refunded in full although its training had
    // begun.
    EXPECT_EQ(player.Stock().elixir, before.elixir - 2 * price);
    server.SkipSeconds(10);
    // The third starts when the second is cancelled, so it has about 10 seconds. The range of 10
    // to 18 rules out 0, had it not moved up, and 20, had it inherited the time already spent.
    EXPECT_NEAR(Waiting().at(0).trainedTime, 14.0f, 4.0f);

    server.Do([&](Realm& realm) {
        EXPECT_EQ(trained, 1);
        // Only a finished troop can be taken, and taking removes it, so the second try with the
        // same id fails.
        EXPECT_FALSE(TakeTroop(realm, player.Account(), queued[2].databaseID));
        EXPECT_TRUE(TakeTroop(realm, player.Account(), queued[0].databaseID));
        EXPECT_FALSE(TakeTroop(realm, player.Account(), queued[0].databaseID));
    });
}

TEST_F(Army, AKindIsLearnedOnceWhenTheBuildingsAllowIt) {
    EXPECT_FALSE(Learn("thuongbinh").ok);
    player.Arrange([](Town& town) {
        for (TownBuilding& building : town.buildings) {
            building.level = 2;
        }
        town.stock.elixir = 599;
    });
    EXPECT_EQ(Train("thuongbinh"), 6);
    // archer is refused as already known: it stands in the learned list below without being
    // learned here. thuongbinh lacks only elixir, the one thing changed before it succeeds.
    for (const char* refused : {"thuongbinh", "archer", "santac", "tiger", "kybinh"}) {
        const ZarnTroopLabState state = Learn(refused);
        EXPECT_TRUE(state.hasResult && !state.ok && !state.message.empty()) << refused;
    }
    SetElixir(2000);
    const ZarnTroopLabState state = Learn("thuongbinh");
    EXPECT_TRUE(state.ok);
    EXPECT_EQ(state.learned, (std::vector<std::string>{"barbarian", "archer", "thuongbinh"}));
    EXPECT_FALSE(Learn("thuongbinh").ok);
    EXPECT_EQ(player.Stock().gold, 2000 - state.unlockGold.at(0));
    EXPECT_EQ(Train("thuongbinh"), 1);
}

TEST_F(Army, AResearchRunsAloneAndRaisesTheTroopsInCampEvenOverARestart) {
    // The town allows no further level yet. Grow(2) makes room for one, and once that is reached
    // the same 4 comes back.
    EXPECT_EQ(Research("barbarian"), 4);
    EXPECT_EQ(Research("tiger"), 0);
    EXPECT_EQ(player.Status(RequestsID::RESEARCH, 2, "lightning"), 5);
    player.Grow(2);
    SetElixir(799);
    EXPECT_EQ(Research("barbarian"), 2);
    SetElixir(5000);

    Packet answer = player.Ask(RequestsID::RESEARCH, 1, "barbarian");
    ASSERT_EQ(answer.ReadInt(), 1);
    const auto started = ReadRecord<Data::Research>(answer);
    EXPECT_TRUE(started.researching);
    EXPECT_EQ(started.level, 1);
    EXPECT_EQ(Research("archer"), 3);
    const Data::Player before = player.Sync();

    server.SkipSeconds(30);
    const Data::Player after = player.Sync();
    EXPECT_GT(after.units.at(0).health, before.units.at(0).health);
    EXPECT_EQ(player.Sync().xp, before.xp + 15);
    EXPECT_EQ(Research("barbarian"), 4);
    EXPECT_EQ(Research("archer"), 1);

    // The archer research is still running at this point and has to finish after the restart.
    server.Restart();
    server.SkipSeconds(30);
    Testing::TestClient again(server.Port());
    const auto research = again.SignIn(player.Tables().password).value().research;
    EXPECT_EQ(research.at(0).id, started.id);
    EXPECT_EQ(research.at(1).level, 2);
    EXPECT_FALSE(research.at(1).researching);
}

TEST_F(Army, SpellsNeedTheirFactoryAndItsRoom) {
    const auto brew = [&](std::string_view kind) { return player.Status(RequestsID::BREW, kind); };
    EXPECT_EQ(brew("lightning"), 0);
    player.Arrange([](Town& town) { town.Add(BuildingID::spellfactory, 2, {0, 0}); });
    EXPECT_EQ(brew("jump"), 3);
    EXPECT_EQ(brew("healing"), 1);
    EXPECT_EQ(brew("lightning"), 1);
    // Neither of these two is queued: after one cancel and one take the list is empty.
    EXPECT_EQ(brew("healing"), 4);
    EXPECT_EQ(brew("lightning"), 2);

    server.SkipSeconds(30);
    const std::vector<Data::Spell> spells = player.Sync().spells;
    EXPECT_TRUE(spells.at(0).ready);
    EXPECT_FALSE(spells.at(1).ready);
    EXPECT_EQ(player.Status(RequestsID::CANCELBREW, spells[1].databaseID), 1);
    EXPECT_EQ(player.Stock().elixir, 1100);
    server.Do([&](Realm& realm) {
        EXPECT_TRUE(TakeSpell(realm, player.Account(), spells[0].databaseID));
    });
    EXPECT_TRUE(player.Sync().spells.empty());
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
