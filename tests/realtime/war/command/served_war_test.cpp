// The player's commands in the server's war: its land, its villages and its prices.
#include <gtest/gtest.h>

#include "realtime/war/command/orders.hpp"
#include "realtime/war/command/squads.hpp"
#include "server/war/musters.hpp"
#include "server/war/overview.hpp"
#include "server/war/simulation/war.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright {
namespace {

using Server::Kharu::War;

constexpr int kPlayer = 0;

/// Real villages, of which none defends itself.
std::unique_ptr<War> OpenWar(std::shared_ptr<const Server::WarLand>& land) {
    // The test server lives only as long as this function, so what the war needs is taken out of
    // it: the setup by value and the land through the shared pointer handed in.
    constexpr int kHallLevel = 5;
    Server::Kharu::Setup setup;
    Testing::TestServer server;
    server.Do([&](Server::Realm& realm) {
        land = Server::WarLandOf(realm);
        setup = Server::BotWar(realm, Server::WarRulesOf(realm), kHallLevel, 1);
    });
    // Soldiers can march from the first second, and defences have no strength to stop them. The
    // first cart is due after a million seconds, far beyond any test, so a cart leaves only when a
    // test makes it.
    setup.rules.preparationSeconds = 0;
    setup.rules.strength.defences = 0;
    setup.rules.cart = {.firstSeconds = 1e6, .everySeconds = 1e6, .speed = 1.6, .health = 3000};
    // Without trained troops and garrisons, the soldiers in the war are those that a test buys.
    for (Server::Kharu::Muster& muster : setup.musters) {
        muster.trained.clear();
        muster.garrison.clear();
    }
    return std::make_unique<War>(land->map, std::move(setup), 1);
}

class ServedWar : public testing::Test {
protected:
    void Hear() {
        // The order matters: the overview is renewed from the war, the squads are read from it,
        // and the armies are then matched to those squads. Synced before the reading, they would
        // miss squads that were just bought.
        overview.Update(*war);
        squads.KvReadMini(overview.SquadsFor(*war, kPlayer));
        armies.KvArmySync(squads, static_cast<float>(war->seconds));
    }
    void Send(const std::vector<WarMarch>& marches) {
        for (const WarMarch& march : marches) {
            // Each march goes through its packed form and back, so the server gets the place as it
            // survives the packing, not the exact one the player's side computed.
            const WarMarch heard = WarMarch::Unpack(march.Pack().value());
            EXPECT_TRUE(Order(*war, kPlayer, heard.sid, heard.to));
        }
    }
    void Play(double seconds) {
        // The end is fixed before the first step, and the last step may run a little past it. The
        // lords are marked as no bots before every step, so that none of them is played by the
        // computer.
        for (const double end = war->seconds + seconds; war->seconds < end;) {
            for (Server::Kharu::Lord& lord : war->lords) {
                lord.isBot = false;
            }
            Advance(*war);
        }
    }

    std::shared_ptr<const Server::WarLand> land;
    // Opening the war fills land, so land has to be declared before it. That order also lets the
    // land outlive the war.
    std::unique_ptr<War> war = OpenWar(land);
    Server::WarOverview overview;
    WarSquads squads;
    WarArmies armies;
    WarOrders orders;
    std::vector<WarCart> carts;
};

TEST_F(ServedWar, ABoughtArmyCrossesTheRiverToAnEnemyVillage) {
    Hear();
    const std::vector<int> kinds = {0, 1, 3};
    for (const int kind : kinds) {
        // Each purchase is made twice, once in the player's own copy of the gold and once in the
        // war. The next overview overwrites the copy, so equal gold before and after shows that
        // both took the same price.
        ASSERT_TRUE(KvBuyUnit(squads, kind, {.trades = kinds}).made);
        ASSERT_TRUE(Buy(*war, kPlayer, kind));
    }
    const int gold = squads.kvGold;
    Hear();
    EXPECT_EQ(squads.kvGold, gold) << "both ends know the prices";
    EXPECT_EQ(squads.KvAlive(), 18);

    const MpPoint gate = war->villages.all.back().gate;
    const std::map<int, BfB> noStructures;
    const WarSurroundings field{
        .map = &land->map, .size = {land->map.SizeX, land->map.SizeZ}, .structures = noStructures};
    armies.SelectAll(true);
    const WarCommanded march = KvCommand(gate, false, field, armies, squads, orders);
    ASSERT_EQ(march.marches.size(), 3);
    Send(march.marches);

    constexpr double kStep = 0.5;  // seconds
    // Each round plays half a second, hears the news and only then ticks the orders, since the
    // tick judges by the heard places whether a ford is reached. The limit of 400 seconds ends the
    // loop if a squad never arrives.
    while (!orders.kvOrd.empty() && war->seconds < 400) {
        Play(kStep);
        Hear();
        Send(orders.KvSelTick(squads, kStep));
    }
    ASSERT_EQ(squads.kvSqMine.size(), 3);
    for (const WarOwnSquad& squad : squads.kvSqMine) {
        // The squads stand in formation around the gate, not on it, so 20 m are allowed.
        EXPECT_LT(Distance(squad.at, gate), 20) << squad.at.x << "," << squad.at.z;
    }
}

TEST_F(ServedWar, AnArmyCatchesUpWithACartAndRobsIt) {
    const std::map<int, BfB> noStructures;
    WarSurroundings field{
        .map = &land->map, .size = {land->map.SizeX, land->map.SizeZ}, .structures = noStructures};
    const auto send = [&](MpPoint to) {
        armies.SelectAll(true);
        const WarCommanded march = KvCommand(to, false, field, armies, squads, orders);
        Send(march.marches);
        // Tells whether the command was aimed at an enemy instead of a mere place.
        return march.enemy.has_value();
    };
    const auto playWhile = [&](const auto& goesOn) {
        constexpr double kStep = 0.5;  // seconds
        for (const double end = war->seconds + 200; goesOn() && war->seconds < end;) {
            Play(kStep);
            Hear();
            carts = Server::WarOverview::CartsOf(*war).carts;
            Send(orders.KvSelTick(squads, kStep, carts));
        }
    };
    for (const int kind : {0, 0, 1, 3}) {
        ASSERT_TRUE(Buy(*war, kPlayer, kind));
    }
    Hear();
    Server::Kharu::Cart& cart = war->carts[1];
    // The army first waits near the place where the cart will start. The cart is let go once the
    // first squad is within 60 m, because leavesAt = 0 is a time already past.
    send(cart.start);
    playWhile([&] { return Distance(squads.kvSqMine.front().at, cart.start) > 60; });
    cart.leavesAt = 0;
    // Goes on until the cart is seen and at least 20 m under way, so that the army has to follow a
    // moving target.
    playWhile([&] { return carts.empty() || Distance(carts.front().at, cart.start) < 20; });
    // The command finds enemies in the field it is given, so the field needs the carts as they are
    // now, or the tap would count as a plain march.
    field.carts = carts;
    ASSERT_TRUE(send(carts.front().at));
    // Gold that both lords earn alike cancels out in the difference, which leaves the pay for the
    // cart.
    const auto lead = [&] { return war->lords[kPlayer].gold - war->lords.back().gold; };
    const double before = lead();
    playWhile([&] { return !carts.empty(); });
    EXPECT_NEAR(lead() - before, war->rules.gold.perCart, 1) << "whoever gets it is paid";
}

TEST_F(ServedWar, BoughtTroopsGatherClearOfWalls) {
    constexpr int kSquads = 18;
    for (int lord = 0; lord < Count(war->lords); ++lord) {
        // Enough gold and room for 18 squads of each lord, so that no purchase fails and the place
        // at the gate gets crowded.
        war->lords[lord].gold = 1e6;
        war->lords[lord].cap = 1000;
        for (int i = 0; i < kSquads; ++i) {
            ASSERT_TRUE(Buy(*war, lord, i % 3));
        }
    }
    for (const Server::Kharu::Soldier& soldier : war->troops.soldiers) {
        // The war is not advanced, so the soldiers are checked where they appear. The cells 1 m to
        // each side of a living soldier must be open to his own team.
        for (const MpPoint aside : {MpPoint{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const int cell = war->ground.CellOf(soldier.at + aside);
            EXPECT_TRUE(!soldier.IsAlive() || war->ground.IsOpen(cell, soldier.team))
                << soldier.at.x << "," << soldier.at.z;
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
