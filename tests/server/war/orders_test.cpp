// What players may buy and order, and how their squads get there.
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "server/war/musters.hpp"
#include "server/war/simulation/steps.hpp"
#include "server/war/simulation/war.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/war_map/ford_router.hpp"
#include "tests/server/war/small_war.hpp"
#include "tests/support/server/test_server.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

using Data::BuildingID;

// The middle of the second plot of LevelLand, where the hall of lord 1 stands.
constexpr MpPoint kEnemyHall{120, 40};

// The order matters: the hall is building 0 and the barracks building 1, which is how the case of
// the ruined barracks finds them.
std::vector<Data::Building> TownWithBarracks() {
    std::vector<Data::Building> town = LoneHall();
    town.push_back(Samples::House(BuildingID::barracks, 5, 5));
    return town;
}

// Each case gets a fresh war, so that what one case arranges cannot be the reason for a refusal in
// the next. Apart from the return value, gold and troops are checked, because a purchase that
// fails halfway could already have taken the one or raised the other.
TEST(WarOrders, RefusedPurchasesChangeNothing) {
    constexpr int kSwordsman = 0;
    constexpr int kRider = 4;
    // The limits are missed by one: six swordsmen cost 200, so 199 gold is too little, and a cap
    // of 5 cannot hold six men. The kinds 15 and -1 lie on either side of the valid range and have
    // to be refused before they serve as an index.
    const struct {
        const char* why;
        int kind = kSwordsman;
        // Does nothing by default, so that the cases without an arrangement are refused for their
        // kind alone.
        std::function<void(War&)> arrange = [](War&) {};
    } cases[] = {
        {"no such kind", 15},
        {"a kind below all", -1},
        {"no building trains it", kRider},
        {"too poor", kSwordsman, [](War& war) { war.lords[0].gold = 199; }},
        {"no room for six more", kSwordsman, [](War& war) { war.lords[0].cap = 5; }},
        {"the barracks lie in ruins", kSwordsman,
         [](War& war) { war.villages.houses[war.villages.all[0].buildings[1]].health = 0; }},
        {"it is over", kSwordsman, [](War& war) { war.result = Result(); }},
    };
    const WarMap land = LevelLand();
    for (const auto& [why, kind, arrange] : cases) {
        War war(land, SmallWar(TownWithBarracks()), 1);
        arrange(war);
        // Read after the arrangement, which may itself have changed the gold, as to 199.
        const double gold = war.lords[0].gold;
        EXPECT_FALSE(Buy(war, 0, kind)) << why;
        EXPECT_EQ(war.lords[0].gold, gold) << why;
        EXPECT_TRUE(war.troops.living.empty()) << why;
    }
}

TEST(WarOrders, APurchaseStandsAtTheGateUntilThereAreSquadsEnough) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(TownWithBarracks()), 1);
    ASSERT_TRUE(Buy(war, 0, 0));
    // 1,000 at the start less 200 for the squad.
    EXPECT_EQ(war.lords[0].gold, 800);
    EXPECT_EQ(ArmyOf(war, 0).men, 6);
    const MpPoint at = war.troops.PlaceOf(war.troops.squads[war.troops.living.front()]);
    EXPECT_LT(Distance(at, war.villages.all[0].gate), 1);
    // The middle of the village is at x = 40 and the enemy lies towards greater x, so the gate has
    // to be more than 20 metres to the east of the middle.
    EXPECT_GT(at.x, 60) << "it faces the enemy";

    EXPECT_TRUE(Buy(war, 0, 0));
    EXPECT_TRUE(Buy(war, 0, 0));
    const MpPoint beside = war.troops.PlaceOf(war.troops.squads[war.troops.living.back()]);
    // Compares the first squad with the third: between 2.5 and 5.5 metres apart, so they neither
    // stand in one another nor far from the gate.
    EXPECT_NEAR(Distance(at, beside), 4, 1.5f) << "each has a place of its own";
    // Three squads are 18 men, and a fourth would exceed the cap of 20. The higher cap takes that
    // reason away, so that the refusal can only come from the limit of three squads in the rules.
    war.lords[0].cap = 100;
    EXPECT_FALSE(Buy(war, 0, 0)) << "three squads are the most";
}

TEST(WarOrders, OnlyTheOwnSquadsObey) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int own = RaiseSquad(war, 0, {70, 10});
    const int foreign = RaiseSquad(war, 1, {100, 70});
    // One squad that exists but belongs to the other lord, and three numbers under which no squad
    // was raised, one of them negative.
    for (const int squad : {foreign, own + 5, -1, 1024}) {
        EXPECT_FALSE(Order(war, 0, squad, {75, 60})) << squad;
    }
    // A refusal alone would not show that the squad stays. At 4 metres a second, an order obeyed
    // in secret would have taken it up to 20 metres away in this time, far beyond the 3 allowed.
    Play(war, 5);
    EXPECT_LT(Distance(war.troops.PlaceOf(war.troops.squads[foreign]), {100, 70}), 3);

    // A target off the map is accepted and moved to the nearest point on it, here the corner {160,
    // 0}. The way there is about 91 metres, or 23 seconds at speed 4, so 40 seconds are enough.
    EXPECT_TRUE(Order(war, 0, own, {900, -900}));
    Play(war, 40);
    EXPECT_LT(Distance(war.troops.PlaceOf(war.troops.squads[own]), {160, 0}), 4)
        << "beyond the map is its edge";
}

TEST(WarOrders, ASquadWadesThroughTheFordAndNowhereElse) {
    const WarMap land = LevelLand(/*hasRiver=*/true);
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {70, 60});
    // The straight way is 20 metres but crosses deep water at z = 60. The squad has to go down to
    // the ford around z = 10 and back up, roughly 100 metres or 25 seconds.
    ASSERT_TRUE(Order(war, 0, squad, {90, 60}));
    bool hasForded = false;
    for (int second = 0; second < 40; ++second) {
        Play(war, 1);
        // Looks at each man and not just at the place of the squad, since single men could cut
        // through deep water while the squad as a whole seems to be on land.
        for (const int slot : war.troops.squads[squad].men) {
            const MpPoint at = war.troops.soldiers[slot].at;
            EXPECT_NE(war.ground.Effort(war.ground.CellOf(at)), 0) << at.x << "," << at.z;
            // Ground below 0 is either ford or deep water. As the line above rules out cells that
            // cannot be walked, a height below 0 here means the ford.
            hasForded |= land.HeightAt(at.x, at.z) < 0;
        }
    }
    EXPECT_TRUE(hasForded);
    EXPECT_LT(Distance(war.troops.PlaceOf(war.troops.squads[squad]), {90, 60}), 3);
}

TEST(WarOrders, ClosedWallsHoldUntilOneFalls) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(LoneHall(), WalledHall()), 1);
    const int squad = RaiseSquad(war, 0, {90, 40});
    ASSERT_TRUE(Order(war, 0, squad, kEnemyHall));
    // A reference, so that the loop below sees the walls fall as the war goes on.
    const Village& village = war.villages.all[1];
    const float hallHealth = war.villages.houses[village.hall].health;
    // Short steps of a tenth of a second catch the moment of the first breach, and show that the
    // hall is untouched up to then. The limit of 60 seconds ends the test if no wall ever falls.
    while (village.fallenWalls.empty()) {
        ASSERT_LT(war.seconds, 60);
        Play(war, 0.1);
        ASSERT_EQ(war.villages.houses[village.hall].health, hallHealth);
    }
    EXPECT_EQ(village.fallenWalls.size(), 1U) << "nobody tears down more than is in the way";
    Play(war, 60);
    EXPECT_TRUE(village.fallen);
    // value() throws if the war is not over yet, so the next line can rely on there being a
    // result. With one village a side, the fall of its hall decides the war.
    EXPECT_EQ(war.result.value().winner, 0);
    EXPECT_EQ(war.result->reason, BfCodes::BY_HALL);
}

// Nobody is given an order, so the squads choose their own targets. SmallWar gives each kind the
// same figures, which leaves the kind as the difference between the two runs.
TEST(WarOrders, EnginesTakeDownHousesWhileSoldiersFightEachOther) {
    constexpr int kRam = 12;
    constexpr int kSwordsman = 0;
    const WarMap land = LevelLand();
    for (const int kind : {kRam, kSwordsman}) {
        War war(land, SmallWar(), 1);
        const MpPoint beforeTheHall{108, 40};
        war.troops.Raise({.kind = kind, .men = 6, .team = 0, .lord = 0}, war.figures[kind].at(1),
                         beforeTheHall);
        // Guards stand 3 metres from the attackers while the hall is 12 metres away. Without them,
        // swordsmen would have nobody to fight.
        const int guards = RaiseSquad(war, 1, {108, 43});
        for (const int slot : war.troops.squads[guards].men) {
            // Six men who strike for 10 a second deal at most 480 in eight seconds, so the guards
            // outlast the test. As they deal no damage either, the attackers outlast it too.
            war.troops.soldiers[slot].health = 1e6f;
        }
        war.troops.squads[guards].figures.damage = 0;
        Play(war, 8);
        // Compares two truths, so it checks both directions: rams must have damaged the hall, and
        // swordsmen must not have.
        EXPECT_EQ(war.villages.houses[war.villages.all[1].hall].health < 1000, kind == kRam);
    }
}

TEST(WarOrders, SquadsAreListedInTheSameOrderInEveryTick) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    // The lords alternate, so a list grouped by lord would differ from the order of raising. The
    // squads stand far apart, so none is lost to a fight meanwhile.
    const std::vector<int> squads = {RaiseSquad(war, 0, {30, 10}), RaiseSquad(war, 1, {130, 10}),
                                     RaiseSquad(war, 0, {50, 10})};
    for (int tick = 0; tick < 3; ++tick) {
        // Play stops at the first step that reaches its end. Half a step therefore asks for
        // exactly one, without rounding adding a second.
        Play(war, ZarnMpCore::DT / 2);
        EXPECT_EQ(war.troops.living, squads);
    }
}

TEST(WarOrders, ABlowByAGeneralIsAnAlarmForACart) {
    const WarMap land = LevelLand();
    // The word struct is needed: inside a test, plain Setup finds a member function of
    // testing::Test instead of the type.
    struct Setup setup = SmallWar();
    // Replaces the cart rules as a whole. The first cart, which SmallWar puts off to 1,000,000
    // seconds, thereby returns to its default time and is on its way after the 0.2 seconds played
    // below.
    setup.rules.cart = {.everySeconds = 100, .speed = 1, .health = 100};
    War war(land, std::move(setup), 1);
    Play(war, 0.2);
    const int wagon = war.troops.squads[war.carts[0].squad].men.front();
    // Forgets earlier news, so that an alarm found below comes from this blow.
    war.news.clear();
    // The source names a team and a lord but no squad. One point of damage out of 100 leaves the
    // cart alive, so the alarm is about the blow and not about a loss.
    Hurt(war, SoldierAt(war, wagon), 1, {.team = 1, .lord = 1});
    Play(war, 0.1);
    EXPECT_NE(std::ranges::find(war.news, BfCodes::BE_CARTHIT, &News::type), war.news.end());
}

TEST(WarOrders, OwnGatesLetTheirPeoplePassAndHoldTheEnemy) {
    const WarMap land = LevelLand();
    for (const int lord : {0, 1}) {
        War war(land, SmallWar(LoneHall(), WalledHall(/*hasGate=*/true)), 1);
        const int squad = RaiseSquad(war, lord, {90, 40});
        SendTo(war, squad, kEnemyHall);
        Play(war, 20);
        const bool isInside =
            Distance(war.troops.PlaceOf(war.troops.squads[squad]), kEnemyHall) < 6;
        // The owner has to get in with the walls intact. The enemy passes the test by staying
        // outside or by breaking a wall, but not by walking through the gate.
        EXPECT_EQ(isInside && war.villages.all[1].fallenWalls.empty(), lord == 1);
    }
}

/// A squad on the way that the client's router gives.
struct Traveller {
    int squad = 0;
    Way way;
    // The point the squad is heading for now. SendOn gives an order only after a point is reached,
    // so whoever creates a traveller has to send it to the first one.
    std::size_t next = 0;

    // True as soon as the last point has been ticked off, which happens within six metres of it.
    bool HasArrived() const { return next == way.size(); }

    /// As the client does it: a squad that comes within six metres of a point is sent to the next.
    void SendOn(War& war) {
        constexpr float kNear = 6.0f;
        // The order of the two conditions matters: after the last point, way[next] would lie
        // beyond the end.
        if (!HasArrived() &&
            Distance(war.troops.PlaceOf(war.troops.squads[squad]), way[next]) < kNear) {
            // At most one point per call, so SendOn has to be called again and again while the war
            // is played.
            ++next;
            if (!HasArrived()) {
                SendTo(war, squad, way[next]);
            }
        }
    }
};

/// From a village of the real land, among real villages.
class WarRoutes : public testing::TestWithParam<int> {};

// Runs the test for 0 to 19, once for each village as the starting point.
INSTANTIATE_TEST_SUITE_P(, WarRoutes, testing::Range(0, 20));

TEST_P(WarRoutes, TheClientsWayLeadsToEveryEnemyVillage) {
    constexpr int kHallLevel = 5;
    // Declared outside the lambda so that the land is still held when the war is built from its
    // map and played.
    std::shared_ptr<const WarLand> land;
    struct Setup setup;
    Testing::TestServer server;
    server.Do([&](Realm& realm) {
        land = WarLandOf(realm);
        setup = BotWar(realm, WarRulesOf(realm), kHallLevel, 1);
    });
    // From here on, whatever could stop or kill a squad on its way is removed: preparation,
    // defences, carts and the troops of the others. A squad that does not arrive is then stuck
    // because of the route or the ground. Play also keeps the lords from acting as bots.
    setup.rules.preparationSeconds = 0;
    setup.rules.strength.defences = 0;
    setup.rules.cart.firstSeconds = 1e6;
    for (Muster& muster : setup.musters) {
        muster.trained.clear();
        muster.garrison.clear();
    }
    War war(land->map, std::move(setup), 1);

    // Serves as the number of both a village and its lord, since the two lists run in parallel.
    const int from = GetParam();
    const MpPoint start = war.villages.all[from].gate;
    std::vector<Traveller> travellers;
    for (const Village& village : war.villages.all) {
        if (village.team != war.lords[from].team) {
            // The reference is good only until the next emplace_back, which may move the
            // travellers, so it is not kept beyond this turn of the loop.
            Traveller& traveller =
                travellers.emplace_back(Traveller{.squad = RaiseSquad(war, from, start)});
            KvRoute(war.map, start, village.gate, traveller.way);
            SendTo(war, traveller.squad, traveller.way.front());
        }
    }
    // Ends early once everybody has arrived. A squad that is stuck lets the 300 seconds run out
    // and is then reported below with its target and the place where it stands.
    while (!std::ranges::all_of(travellers, &Traveller::HasArrived) && war.seconds < 300) {
        Play(war, 0.5);
        for (Traveller& traveller : travellers) {
            traveller.SendOn(war);
        }
    }
    for (const Traveller& traveller : travellers) {
        const MpPoint at = war.troops.PlaceOf(war.troops.squads[traveller.squad]);
        EXPECT_TRUE(traveller.HasArrived())
            << "to " << traveller.way.back().x << "," << traveller.way.back().z << ": stuck at "
            << at.x << "," << at.z;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server::Kharu
