/*
 * Takes a town through building, upgrading, cancelling, finishing for gems, clearing and moving,
 * with the requests that a client sends. BUILD, UPGRADE, REPLACE and INSTANTBUILD answer with a
 * status, where 1 means done; requests sent through Act answer with a whole ZarnState. The other
 * numbers depend on the request: 4 is bad ground for BUILD but a building at work for UPGRADE.
 * Tests write stock and levels directly into the town to reach the refusal they are after, and
 * skip the clock to finish work.
 */
#include <climits>

#include <gtest/gtest.h>

#include "data/hero_state.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Testing::TestServer;
using Testing::TownPlayer;

class Construction : public testing::Test {
protected:
    // A placing of 0 asks for a new building. An id instead puts that existing building on the
    // given ground of a layout, at no cost.
    int Build(std::string_view kind, int x, int y, int layout = 1, std::int64_t placing = 0) {
        return player.Status(RequestsID::BUILD, player.Device(), kind, x, y, layout, placing);
    }
    int Upgrade(BuildingID kind) { return player.Status(RequestsID::UPGRADE, Id(kind)); }
    // Throws when the town has no building of the kind, which one test uses to see that a
    // cancelled site is gone.
    std::int64_t Id(BuildingID kind) { return player.First(kind).databaseID; }

    // Replaces the whole stock: goods left out of the argument do not keep their old amount.
    void SetStock(const Goods& stock) {
        player.Arrange([&](Town& town) { town.stock = stock; });
    }
    // Sets all buildings of the kind at once, without price, time or hall level being asked.
    void SetLevels(BuildingID kind, int level) {
        player.Arrange([&](Town& town) {
            for (TownBuilding& building : town.buildings) {
                building.level = building.kind == kind ? level : building.level;
            }
        });
    }

    // The answer arrives under STATE and not under the id that was sent, and no status precedes
    // the record. A refusal shows in the message or in values that stay the same.
    template <class... Fields>
    ZarnState Act(RequestsID id, const Fields&... fields) {
        player.Send(id, fields...);
        Packet answer = player.Receive(RequestsID::STATE);
        return ReadRecord<ZarnState>(answer);
    }

    TestServer server;
    TownPlayer player{server};
};

TEST_F(Construction, ARefusedBuildChangesNothing) {
    const Data::Player before = player.Sync();
    // One gem short of the hut's 250, and too little gold for a tower.
    SetStock({.gold = 349, .gems = 249});
    const struct {
        const char* kind;
        int x, y, status;
    } cases[] = {
        {"palace", 0, 0, 0},        {"archertower", 0, 0, 2},   {"buildershut", 0, 0, 2},
        {"mortor", 0, 0, 3},        {"obstacle", 0, 0, 3},      {"archertower", 21, 21, 4},
        {"archertower", 43, 0, 4},  {"archertower", 0, -1, 4},  {"archertower", INT_MAX, 0, 4},
        {"archertower", 12, 17, 4}, {"archertower", 11, 17, 2}, {"cannon", 0, 0, 6}};
    // Ground is checked before price: the tower is too dear in all its rows, yet gets 4 on bad
    // ground and 2 where it would fit. In row 17, column 12 is taken and 11 is free; 43 is too far
    // out, while the next test builds at 42. INT_MAX must be refused too, although adding a width
    // to it would overflow.
    for (const auto& c : cases) {
        EXPECT_EQ(Build(c.kind, c.x, c.y), c.status) << c.kind << " at " << c.x << "," << c.y;
    }
    EXPECT_EQ(player.Sync().buildings.size(), before.buildings.size());
    EXPECT_EQ(player.Stock(), (Goods{.gold = 349, .gems = 249}));
}

TEST_F(Construction, ANewBuildingHoldsItsBuilderAndIsFinishedAcrossARestart) {
    ASSERT_EQ(Build("archertower", 42, 42), 1);
    const Data::Building site = player.First(BuildingID::archertower);
    EXPECT_TRUE(site.isConstructing);
    EXPECT_EQ(site.level, 0);
    EXPECT_EQ(site.damage, 0.0f);
    EXPECT_EQ(player.Stock().gold, 2000 - player.Row(BuildingID::archertower, 1).requiredGold);
    // The only builder is busy with the tower, hence 5. The site itself answers 4, so its own work
    // is noticed before a free builder is looked for.
    EXPECT_EQ(Build("wall", 0, 0), 5);
    EXPECT_EQ(Upgrade(BuildingID::goldmine), 5);
    EXPECT_EQ(Upgrade(BuildingID::archertower), 4);

    // The hut needs no builder and serves at once, so the wall that was just refused now goes
    // through.
    EXPECT_EQ(Build("buildershut", 2, 2), 1);
    EXPECT_EQ(player.Stock().gems, 250);
    EXPECT_EQ(Build("wall", 0, 0), 1);
    EXPECT_EQ(player.Sync().buildings.back().level, 1);

    server.Restart();
    std::vector<BuildingID> built;
    server.Do([&](Realm& realm) {
        // Added after the restart, so it hears what the restarted server finishes.
        realm.State<TownEvents>().built.Add(
            [&](Realm&, AccountId, BuildingID kind) { built.push_back(kind); });
    });
    server.SkipSeconds(site.buildTime);
    // A new client signs in to the same account after the restart. It syncs twice because the
    // tower must be finished once: one event and one gain of xp.
    Testing::TestClient again(server.Port());
    ASSERT_TRUE(again.SignIn(player.Tables().password));
    again.Ask(RequestsID::SYNC, "");
    again.Ask(RequestsID::SYNC, "");
    server.Do([&](Realm& realm) {
        Town town = LoadTown(realm, player.Account());
        EXPECT_EQ(town.Find(site.databaseID)->level, 1);
        EXPECT_EQ(town.xp, player.Row(BuildingID::archertower, 1).gainedXp);
        EXPECT_EQ(built, std::vector{BuildingID::archertower});
    });
}

TEST_F(Construction, AnUpgradeIsRefusedForEachReason) {
    TownPlayer neighbour(server);
    // The id exists but belongs to another town, so the neighbour gets 0.
    EXPECT_EQ(neighbour.Status(RequestsID::UPGRADE, Id(BuildingID::goldmine)), 0);
    EXPECT_EQ(Upgrade(BuildingID::buildershut), 3);
    EXPECT_EQ(Upgrade(BuildingID::cannon), 6);
    SetStock({.gold = 999});
    EXPECT_EQ(Upgrade(BuildingID::townhall), 2);
    // With the same 999 gold, the raised hall answers 7 and no longer 2.
    SetLevels(BuildingID::townhall, 2);
    EXPECT_EQ(Upgrade(BuildingID::townhall), 7);
    SetLevels(BuildingID::townhall, 8);
    SetLevels(BuildingID::cannon, 7);
    EXPECT_EQ(Upgrade(BuildingID::cannon), 8);
}

TEST_F(Construction, TheHallTakesItsWiderGroundWhenItsUpgradeStartsAndACancelGivesAllBack) {
    player.Grow(4);
    const std::int64_t hall = Id(BuildingID::townhall);
    const std::int64_t wall = Id(BuildingID::wall);
    const Goods before = player.Stock();
    ASSERT_EQ(player.Status(RequestsID::REPLACE, wall, 24, 24, 1), 1);
    ASSERT_EQ(player.Status(RequestsID::REPLACE, wall, 24, 24, 2), 1);
    // The upgrade widens the hall from 4 to 5 columns, and the wall stands on the added ground in
    // both layouts. In layout 1 that is enough to refuse it.
    EXPECT_EQ(Upgrade(BuildingID::townhall), 9);

    ASSERT_EQ(player.Status(RequestsID::REPLACE, wall, 25, 25, 1), 1);
    ASSERT_EQ(Upgrade(BuildingID::townhall), 1);
    EXPECT_EQ(player.First(BuildingID::townhall).columns, 5);
    // The wall still stands at 24, 24 in layout 2. There it does not stop the upgrade; the hall
    // loses its place instead, shown as -1.
    EXPECT_EQ(player.First(BuildingID::townhall).warX, -1);
    EXPECT_EQ(player.Status(RequestsID::REPLACE, wall, 24, 24, 1), 2);

    // The flag confirms: with false the work goes on, so the next line still has something to
    // cancel, and the third call finds no work left.
    EXPECT_TRUE(Act(RequestsID::CANCELBUILD, hall, false).message.starts_with("Huỷ không"));
    EXPECT_TRUE(Act(RequestsID::CANCELBUILD, hall, true).message.starts_with("Đã huỷ"));
    EXPECT_EQ(player.Stock(), before);
    EXPECT_EQ(player.First(BuildingID::townhall).columns, 4);
    EXPECT_TRUE(
        Act(RequestsID::CANCELBUILD, hall, true).message.starts_with("Công trình không đang xây"));
}

TEST_F(Construction, ACancelledNewBuildingIsGoneAndItsRefundStopsAtTheStorages) {
    ASSERT_EQ(Build("voduong", 0, 0), 1);
    // The storages hold 3000, so 100 of the refund fits and the rest is lost, as the message says.
    SetStock({.gold = 2900});
    EXPECT_TRUE(Act(RequestsID::CANCELBUILD, Id(BuildingID::voduong), true)
                    .message.ends_with("không hoàn lại được hết."));
    EXPECT_THROW(Id(BuildingID::voduong), std::runtime_error);
    EXPECT_EQ(player.Stock().gold, 3000);
}

TEST_F(Construction, FinishingNowCostsTheProratedPrice) {
    const std::int64_t mine = Id(BuildingID::goldmine);
    EXPECT_EQ(player.Status(RequestsID::INSTANTBUILD, mine), 0);
    // By the time left alone, this would cost 5.
    player.Arrange([&](Town& town) {
        // With 900 of 20000 seconds left, 4.5 percent of the work remains, and that share sets the
        // price at 3. So 2 gems are refused, and 3 are spent to the last.
        town.Find(mine)->work = Work{.end = town.time.AddSeconds(900), .seconds = 20000};
        town.stock.gems = 2;
    });
    EXPECT_EQ(player.Status(RequestsID::INSTANTBUILD, mine), 2);
    SetStock({.gems = 3});
    EXPECT_EQ(player.Status(RequestsID::INSTANTBUILD, mine), 1);
    EXPECT_EQ(player.First(BuildingID::goldmine).level, 2);
    EXPECT_EQ(player.Stock().gems, 0);
}

TEST_F(Construction, AnObstacleIsClearedForItsPriceAndNeitherMovedNorKept) {
    const Data::Building tree = player.First(BuildingID::obstacle);
    EXPECT_EQ(player.Status(RequestsID::REPLACE, tree.databaseID, 0, 0, 1), 2);
    // Upgrading an obstacle means clearing it, for elixir. Unlike other work it cannot be
    // cancelled.
    ASSERT_EQ(Upgrade(BuildingID::obstacle), 1);
    EXPECT_TRUE(
        Act(RequestsID::CANCELBUILD, tree.databaseID, true).message.starts_with("Không huỷ"));
    EXPECT_EQ(player.Stock().elixir, 2000 - player.Row(tree.id, tree.level).requiredElixir);
    // The tree is gone after a minute, and the wall on its cell proves that the ground is free.
    server.SkipSeconds(60);
    EXPECT_EQ(Build("wall", tree.x, tree.y), 1);
}

TEST_F(Construction, AFinishedBuildingTellsOfTheLimitThatItSets) {
    SetLevels(BuildingID::townhall, 2);
    const struct {
        const char* kind;
        int x;
        // A pointer to member lets one loop check a different field for each kind. The sites lie 4
        // columns apart so that they do not overlap.
        int ZarnState::* limit;
        int now;
    } cases[] = {{"donthu", 0, &ZarnState::garrisonCap, 6},
                 {"voduong", 4, &ZarnState::voDuongLevel, 1},
                 {"tangkinh", 8, &ZarnState::tangKinhLevel, 1}};
    for (const auto& [kind, x, limit, now] : cases) {
        ASSERT_EQ(Build(kind, x, 0), 1) << kind;
        server.SkipSeconds(20);
        player.Sync();
        // Nobody asked for this STATE: it is pushed when the Sync finishes the building, so the
        // client learns the new limit.
        Packet pushed = player.Receive(RequestsID::STATE);
        EXPECT_EQ(ReadRecord<ZarnState>(pushed).*limit, now) << kind;
    }
}

TEST_F(Construction, TheTwoLayoutsAreMovedApart) {
    const Data::Building cannon = player.First(BuildingID::cannon);
    Packet moved = player.Ask(RequestsID::REPLACE, cannon.databaseID, cannon.x - 1, cannon.y, 1);
    EXPECT_EQ(moved.ReadInt(), 1);
    EXPECT_EQ(moved.ReadInt(), cannon.x - 1);
    EXPECT_EQ(moved.ReadInt(), cannon.y);
    EXPECT_EQ(moved.ReadLong(), cannon.databaseID);
    EXPECT_EQ(player.Status(RequestsID::REPLACE, std::int64_t{7}, 0, 0, 1), 0);

    EXPECT_EQ(Build("cannon", 20, 20, 2, cannon.databaseID), 1);
    // At 18, 18 the hall would cover the cannon just placed at 20, 20 in the same layout.
    EXPECT_EQ(Build("townhall", 18, 18, 2, Id(BuildingID::townhall)), 4);
    EXPECT_EQ(Build("cannon", 0, 0, 2, 7), 0);
    EXPECT_EQ(player.First(BuildingID::cannon).warX, 20);
    EXPECT_EQ(player.First(BuildingID::cannon).x, cannon.x - 1);
    EXPECT_EQ(player.Stock().gold, 2000);
}

TEST_F(Construction, GatesStopAtTheHallsCountAndOnlyPlainWallsAreRemoved) {
    const std::int64_t wall = Id(BuildingID::wall);
    // Counted while the wall is a gate. The number is the same once it is plain again, so gates
    // count as walls.
    const int walls = Act(RequestsID::GATE, wall).wallCount;
    EXPECT_EQ(Act(RequestsID::GATE, wall + 1).message, "Nhà Chính cấp 1 chỉ cho 3 ô cổng.");
    Act(RequestsID::GATE, Id(BuildingID::cannon));
    EXPECT_EQ(player.First(BuildingID::wall).zarnTag, 1);
    EXPECT_EQ(std::ranges::count(player.Sync().buildings, 1, &Data::Building::zarnTag), 3);

    // Neither request removes anything, as the first meets a gate and the second a hall. The next
    // GATE makes the wall plain again, and false leaves it standing, so the count falls only with
    // the confirmed removal.
    Act(RequestsID::REMOVEWALL, wall, true);
    Act(RequestsID::REMOVEWALL, Id(BuildingID::townhall), true);
    Act(RequestsID::GATE, wall);
    EXPECT_EQ(Act(RequestsID::REMOVEWALL, wall, false).wallCount, walls);
    const ZarnState state = Act(RequestsID::REMOVEWALL, wall, true);
    EXPECT_EQ(state.wallCount, walls - 1);
    EXPECT_EQ(state.wallCap, 50);

    Act(RequestsID::ROTATE, Id(BuildingID::townhall), 4);
    // A rotation of 5 is ignored, so the hall keeps the 4.
    Act(RequestsID::ROTATE, Id(BuildingID::townhall), 5);
    EXPECT_EQ(player.First(BuildingID::townhall).zarnRot, 4);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
