// How armies march: from the player's tap to their formation, their way over the river, and at whom
// they are aimed.
#include "realtime/war/command/orders.hpp"

#include <gmock/gmock.h>

#include "sim/war_map/ford_router.hpp"
#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Kinds are plain numbers here. What matters is how the formation treats them: kind 1 is placed
// with the shooters behind, kind 4 with the horse beside.
constexpr int kArchers = 1;
constexpr int kRiders = 4;
constexpr MpPoint kMapSize{480, 480};

TEST(WarFormation, ShootersStandBehindAndHorseBeside) {
    // The army heads along x, from the facing {1, 0}, around {100, 100}. The three archers stand 4
    // m behind that point in a row 6 m apart, at z 94, 100 and 106. The riders go 2 m ahead and 17
    // m out, the first to z 117 and the next to 83. The slots come out with the shooters first,
    // not in the order of the sids.
    const WarSquads squads{.kvSqMine = {{.sid = 1, .kind = kRiders},
                                        {.sid = 2, .kind = kArchers},
                                        {.sid = 3, .kind = kArchers},
                                        {.sid = 4, .kind = kArchers},
                                        {.sid = 5, .kind = kRiders}}};
    const KvArmy army{.sids = {1, 2, 3, 4, 5}};
    const std::vector<WarSlot> slots = KvFormation(army, squads, {100, 100}, {1, 0});
    EXPECT_THAT(slots,
                ElementsAre(WarSlot{2, {96, 94}}, WarSlot{3, {96, 100}}, WarSlot{4, {96, 106}},
                            WarSlot{1, {102, 117}}, WarSlot{5, {102, 83}}));
}

TEST(WarFormation, SelectedArmiesStandSideBySideWithinTheMap) {
    // Both squads start at {20, 100}, so the way to {60, 100} leads along x and their places lie 3
    // m beyond the point, at x 63. One selected army stands on the line itself; two are moved 8 m
    // to each side of it, to z 92 and 108.
    const WarSquads squads{.kvSqMine = {{.sid = 1, .at = {20, 100}}, {.sid = 2, .at = {20, 100}}}};
    std::vector<KvArmy> armies = {{.sel = true, .sids = {1}}, {.sids = {9}}, {.sids = {2}}};
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize), ElementsAre(WarSlot{1, {63, 100}}));
    armies[2].sel = true;
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize),
                ElementsAre(WarSlot{1, {63, 92}}, WarSlot{2, {63, 108}}));
    // Squad 9 is not among the player's squads. A selected army whose squads are all gone gets no
    // slot, so the caller must be ready for an empty result.
    armies = {{.sel = true, .sids = {9}}};
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize), IsEmpty());
    // Places are kept 2 m inside the edges: of a map of 480, z -3 becomes 2 and x 479 becomes 478.
    // There is also an upper limit of 511 that does not depend on the size of the map, so 900
    // becomes 511 even where the map is 1000 wide.
    EXPECT_EQ(KvClampMap({479, -3}, kMapSize), (MpPoint{478, 2}));
    EXPECT_EQ(KvClampMap({900, 900}, {1000, 1000}), (MpPoint{511, 511})) << "no order reaches it";
}

/// A river along z at x = 50, with a ford at z = 20.
WarMap River() {
    WarMap map{.SizeX = 100, .SizeZ = 100, .Cell = 2, .SeaLevel = 0, .Fords = {{50, 20}}};
    // A grid holds the corners of the cells, so 100 m in cells of 2 m need 51 points each way.
    map.H = WarGrid<float>(51, 51);
    for (int z = 0; z <= 50; ++z) {
        for (int x = 0; x <= 50; ++x) {
            // In points of 2 m, the water covers x from 48 to 52 m, and the gap in it z from 14 to
            // 26 m. The gap has to lie around the ford {50, 20}, or the route would be sent to a
            // ford that is under water.
            const bool river = x >= 24 && x <= 26 && (z < 7 || z > 13);
            map.H.At(x, z) = river ? -3.0f : 1.0f;
        }
    }
    return map;
}

TEST(WarRoute, GoesOnToTheFordOfTheSecondRiver) {
    WarMap map{.SizeX = 100, .SizeZ = 200, .Cell = 2, .Fords = {{30, 180}, {70, 20}}};
    map.H = WarGrid<float>(51, 101);
    for (int z = 0; z <= 100; ++z) {
        // The first river runs at x 30 m and is dry from z 172 to 188; the second runs at x 70 m
        // and is dry from z 12 to 28. Their fords are 160 m apart, so a straight line from start
        // to end crosses the first at its ford and the second in deep water.
        map.H.At(15, z) = z > 85 && z < 95 ? 1.0f : -3.0f;
        map.H.At(35, z) = z > 5 && z < 15 ? 1.0f : -3.0f;
    }
    std::vector<MpPoint> way;
    // The way holds the points still to be reached: the start is not in it, the target is its
    // last.
    KvRoute(map, {10, 180}, {90, 180}, way);
    EXPECT_THAT(way, ElementsAre(MpPoint{30, 180}, MpPoint{70, 20}, MpPoint{90, 180}));
}

class WarOrdersTest : public testing::Test {
protected:
    static constexpr int kSquad = 5;

    // Gives back the march that must be sent at once, or nothing if the new point has to wait
    // behind others.
    std::optional<WarMarch> Order(MpPoint to, bool append = false) {
        return orders.KvOrder(squads, &map, {.sid = kSquad, .to = to}, append);
    }
    /// The points that the server is told once the squad is there.
    std::vector<MpPoint> March(MpPoint to, float seconds = 0.1f) {
        // The squad is put at the place instead of walking there, and the list is written anew, so
        // that nothing but the place and the seconds passed decides what the tick tells.
        squads.kvSqMine = {{.sid = kSquad, .at = to}};
        std::vector<MpPoint> told;
        for (const WarMarch& march : orders.KvSelTick(squads, seconds)) {
            EXPECT_EQ(march.sid, kSquad);
            told.push_back(march.to);
        }
        return told;
    }

    WarMap map = River();
    WarSquads squads{.kvSqMine = {{.sid = kSquad, .at = {20, 60}}}};
    WarOrders orders;
};

TEST_F(WarOrdersTest, TellTheServerOnePointAtATime) {
    // The near bank is at x 20 and the target at x 80, so the ford is told first and the target is
    // kept for later.
    EXPECT_EQ(Order({80, 60})->to, (MpPoint{50, 20}));
    EXPECT_FALSE(Order({80, 90}, true)) << "the ford comes first";
    // A point on the way counts as reached somewhere between 7 and 5 m: at {43, 20} the squad
    // still walks to the ford, at {45, 20} it is sent on. At {78, 58} it is 2.8 m from {80, 60}
    // and gets the appended point.
    EXPECT_THAT(March({43, 20}), IsEmpty());
    EXPECT_THAT(March({45, 20}), ElementsAre(MpPoint{80, 60}));
    EXPECT_THAT(March({78, 58}), ElementsAre(MpPoint{80, 90}));
    // Ten metres before the last point there is nothing more to tell, but the order has to stay,
    // since the squad is still on its way. At 2 m and ten seconds later it is dropped.
    EXPECT_THAT(March({80, 80}), IsEmpty());
    EXPECT_FALSE(orders.kvOrd.empty());
    March({80, 88}, 10.0f);
    EXPECT_TRUE(orders.kvOrd.empty());
}

TEST_F(WarOrdersTest, AreForgottenOnceTheyHaveNothingToTell) {
    Order({80, 60});
    // The squad has not moved for 100 seconds. The order is kept but hidden, unless Shows is asked
    // with true.
    March({20, 60}, 100.0f);
    EXPECT_FALSE(orders.kvOrd.at(kSquad).Shows(false));
    EXPECT_TRUE(orders.kvOrd.at(kSquad).Shows(true));
    // After another 100 seconds on the same spot the ford is given up and the squad is told its
    // target directly. This is tried once: the next such wait tells nothing and drops the order.
    EXPECT_THAT(March({20, 60}, 100.0f), ElementsAre(MpPoint{80, 60})) << "it is stuck";
    EXPECT_FALSE(orders.kvOrd.at(kSquad).Shows(false));
    EXPECT_THAT(March({20, 60}, 100.0f), IsEmpty());
    EXPECT_TRUE(orders.kvOrd.empty());

    Order({80, 60});
    squads.kvSqMine.clear();
    orders.KvSelTick(squads, 0.1f);
    EXPECT_TRUE(orders.kvOrd.empty()) << "the squad has fallen";
}

TEST_F(WarOrdersTest, DrawTheWayFromWhereTheSquadIsSeen) {
    Order({20, 30});
    std::vector<MpPoint> path;
    // The path begins at the place handed in, {20, 20}, and not at the {20, 60} the squads hold.
    // The 10 m from there to the target come as four points, both ends included.
    orders.PathOf(kSquad, {20, 20}, path);
    EXPECT_EQ(path.size(), 4);
    EXPECT_EQ(path.front(), (MpPoint{20, 20}));
    EXPECT_EQ(path.back(), (MpPoint{20, 30}));
}

TEST(WarSquadWalksTest, MarksWalkEvenlyBetweenTheNews) {
    constexpr int kSquad = 5;
    constexpr float kPicture = 1 / 60.0f;
    constexpr int kPicturesToNews = 30;
    // News comes every 30 pictures, half a second, and each time the told place jumps by 30 * 0.05
    // = 1.5 m. The shown place must turn these jumps into even steps of 0.05 m.
    constexpr float kPace = 3.0f / 60;  // metres from picture to picture
    WarSquadWalks walks;
    const auto seenAt = [&](float told) {
        return walks
            .Follow({.kvSq = {{.at = {told, 0}, .sid = kSquad}},
                     .kvSqMine = {{.sid = kSquad, .at = {told, 0}}}},
                    kPicture)
            .Mine(kSquad)
            ->at.x;
    };
    float before = 0;
    for (int picture = 0; picture < 8 * kPicturesToNews; ++picture) {
        const int news = picture / kPicturesToNews;
        const float seen = seenAt(kPace * static_cast<float>(kPicturesToNews * news));
        // The first five pieces of news are left out, since the walk needs some of them to find
        // its pace. From then on each step may be off by a tenth, so it lies between 0.045 and
        // 0.055 m.
        if (news >= 5) {
            EXPECT_NEAR(seen - before, kPace, 0.1f * kPace) << picture;
        }
        before = seen;
    }
    // A jump of 30 m is shown at once instead of being walked.
    EXPECT_EQ(seenAt(before + 30), before + 30) << "nobody walks that far";
    // A picture without the squad makes the walks forget it, so that it appears where the next
    // news puts it.
    walks.Follow({}, kPicture);
    EXPECT_EQ(seenAt(before), before) << "it was out of sight meanwhile";
}

TEST_F(WarOrdersTest, GoAfterTheCartThatIsToBeRobbed) {
    constexpr std::uint8_t kFoe = 1;
    const WarCart ownSides{.at = {20, 60}};
    const auto order = [&](MpPoint cart, bool append = false) {
        Order(cart, append);
        // The cart is set on the kept order after the order is given, since the plain order knows
        // nothing of it. The order must therefore still exist at this point.
        orders.kvOrd.at(kSquad).cart = WarCart{.at = cart, .team = kFoe};
    };
    const auto told = [&](std::vector<WarCart> carts, std::uint8_t state = 0) {
        squads.kvSqMine = {{.sid = kSquad, .at = {20, 60}, .state = {.state = state}}};
        std::vector<MpPoint> points;
        for (const WarMarch& march : orders.KvSelTick(squads, 1.0f, carts)) {
            points.push_back(march.to);
        }
        return points;
    };
    // The squad stands 20 m from the ordered point. A cart 9 m from that point is left alone, at
    // 11 m the squad is sent after it. The own side's cart right beside the squad is not mistaken
    // for it.
    order({40, 60});
    EXPECT_THAT(told({ownSides, {.at = {40, 69}, .team = kFoe}}), IsEmpty()) << "near enough";
    EXPECT_THAT(told({ownSides, {.at = {40, 71}, .team = kFoe}}), ElementsAre(MpPoint{40, 71}));
    // A squad that fights or is hit is not called away, though the cart is now 19 m from the point
    // told last. The same cart is followed in the next tick without such a state.
    for (const std::uint8_t busy : {WarSquadState::kFights, WarSquadState::kIsHit}) {
        EXPECT_THAT(told({{.at = {40, 90}, .team = kFoe}}, busy), IsEmpty());
    }
    EXPECT_THAT(told({{.at = {40, 90}, .team = kFoe}}), ElementsAre(MpPoint{40, 90}));
    // The cart is far from the last told point {40, 90}, but 11 m from the squad itself, and that
    // is enough to leave the squad alone.
    EXPECT_THAT(told({{.at = {20, 71}, .team = kFoe}}), IsEmpty()) << "it can see it";

    order({20, 0});
    // From 60 m away the cart may stray further before it is worth a new march: 12 m are still
    // ignored, 18 m are not. At 20 m away 11 were already too much.
    EXPECT_THAT(told({{.at = {32, 0}, .team = kFoe}}), IsEmpty()) << "there is time enough";
    EXPECT_THAT(told({{.at = {38, 0}, .team = kFoe}}), ElementsAre(MpPoint{38, 0}));

    order({80, 60}, true);
    EXPECT_THAT(told({{.at = {80, 75}, .team = kFoe}}), IsEmpty()) << "there are points before it";
    // While other points come first nothing is told, but the last point of the way is moved along,
    // from {80, 60} to {80, 75}, so that the squad later marches to where the cart is.
    EXPECT_EQ(orders.kvOrd.at(kSquad).way.back(), (MpPoint{80, 75}));
    order({20, 60});
    EXPECT_THAT(told({ownSides}), IsEmpty());
    EXPECT_TRUE(orders.kvOrd.empty()) << "it is gone";
}

TEST(WarEnemies, TheNearestIsAimedAt) {
    constexpr int kOwn = 0;
    constexpr int kFoe = 1;
    const auto hall = [](int team, MpPoint place, bool dead = false) {
        BfB structure;
        structure.team = static_cast<std::uint8_t>(team);
        structure.place = place;
        structure.r = 5;
        structure.dead = dead;
        return structure;
    };
    const WarSquads squads{.kvSq = {{.at = {100, 0}, .team = kFoe}, {.at = {0, 0}, .team = kOwn}}};
    // Hall 3 is an enemy's but dead, and it shares its place with the own hall and own squad at 0,
    // so that the case x = 0 must find nothing.
    const std::map<int, BfB> halls = {
        {1, hall(kFoe, {113, 0})}, {2, hall(kOwn, {0, 0})}, {3, hall(kFoe, {0, 0}, true)}};
    const std::vector<WarEnemyBuilding> houses = {
        {.at = {200, 0}, .id = Data::BuildingID::townhall},
        {.at = {210, 0}, .id = Data::BuildingID::wall}};
    const std::vector<WarCart> carts = {{.at = {300, 0}, .team = kFoe},
                                        {.at = {310, 0}, .team = kOwn}};
    const struct {
        float x;
        float found;  // below 0: nothing
        float ring;
    } cases[] = {
        {0, -1, 0},          {94.1f, 100, 3.5f},  {93.9f, -1, 0},   {105, 100, 3.5f},
        {105.1f, 113, 6.5f}, {121.9f, 113, 6.5f}, {122.1f, -1, 0},  {197.1f, 200, 4.2f},
        {196.9f, -1, 0},     {209, 210, 0.9f},    {305, 300, 3.5f}, {310, -1, 0},
    };
    for (const auto& c : cases) {
        const auto target = KvEnemyAt(
            {c.x, 0}, {.team = kOwn, .structures = halls, .buildings = houses, .carts = carts},
            squads);
        EXPECT_EQ(target ? target->at.x : -1, c.found) << c.x;
        EXPECT_EQ(target ? target->rad : 0, c.ring) << c.x;
    }
}

class WarOrderTest : public WarCommandTest {
protected:
    WarOrderTest() {
        squads.kvSq = {{.at = {60, 50}, .team = 1}};
        squads.kvSqMine = {{.sid = 1, .at = {20, 50}}, {.sid = 2, .at = {20, 50}}};
        armies.AddArmy(WarRole::Foot).sids = {1};
        armies.AddArmy(WarRole::Horse).sids = {2};
    }
    WarCommanded Order(MpPoint at, bool append = false) {
        const std::map<int, BfB> none;
        // The surroundings have a size but no map, so there is no river to be led around.
        return KvCommand(at, append, {.size = {480, 480}, .structures = none}, armies, squads,
                         orders);
    }

    WarSquads squads;
    WarArmies armies;
    WarOrders orders;
};

TEST_F(WarOrderTest, ReachesOnlyTheSelectedArmies) {
    EXPECT_EQ(Order({40, 50}).told, "") << "nobody is selected";
    EXPECT_TRUE(orders.kvOrd.empty());

    armies.SelectOnly(armies.kvArmies[1].id);
    const WarCommanded march = Order({40, 50});
    EXPECT_EQ(march.told, "Tiến quân — Đạo 2 · Kỵ binh");
    ASSERT_EQ(march.marches.size(), 1);
    EXPECT_EQ(march.marches[0].sid, 2);

    armies.SelectAll(true);
    // Both armies are spoken of, but squad 2 is still marching to {40, 50} and has the new point
    // added behind it. Squad 1 had no order, so the appended point is its first and is sent at
    // once.
    const WarCommanded later = Order({40, 90}, true);
    EXPECT_EQ(later.told, "Thêm điểm đi qua — 2 đạo quân");
    ASSERT_EQ(later.marches.size(), 1) << "the other has somewhere to be first";
    EXPECT_EQ(later.marches[0].sid, 1);
}

TEST_F(WarOrderTest, GoesToTheEnemyWhoIsNearThePoint) {
    armies.SelectAll(true);
    // The tap is 3.6 m from the enemy squad at {60, 50}. The command takes over the enemy's place,
    // and the slots are laid out around that: the first army stands 3 m beyond it and 8 m aside,
    // at {63, 42}.
    const WarCommanded attack = Order({57, 52});
    EXPECT_EQ(attack.told, "TẤN CÔNG — 2 đạo quân");
    EXPECT_EQ(attack.at, (MpPoint{60, 50}));
    EXPECT_EQ(attack.marches[0].to, (MpPoint{63, 42}));
}

TEST_F(WarOrderTest, IsNoAttackFarFromAnyHouse) {
    const std::map<int, BfB> none;
    const std::vector<WarEnemyBuilding> houses = {
        {.at = {140, 50}, .id = Data::BuildingID::goldmine},
        {.at = {110, 50}, .id = Data::BuildingID::wall},
        {.at = {200, 50}, .id = Data::BuildingID::archertower}};
    armies.SelectAll(true);  // two, eight metres to each side of the point
    // A march holds if it is neither aimed at an enemy nor ends near a house. Walls are no houses:
    // 10 m from one it holds, though a tap on the wall itself is aimed at it. The gold mine
    // matters at 14 m but not at 20, the archer tower at 20 m but not at 24. The last point is 2 m
    // from the enemy squad.
    const struct {
        MpPoint to;
        bool holds;
    } cases[] = {{{110, 50}, false}, {{120, 50}, true},  {{126, 50}, false}, {{140, 70}, true},
                 {{200, 74}, true},  {{200, 70}, false}, {{58, 50}, false}};
    for (const auto& [to, holds] : cases) {
        const WarCommanded done =
            KvCommand(to, false, {.size = {480, 480}, .structures = none, .buildings = houses},
                      armies, squads, orders);
        ASSERT_EQ(done.marches.size(), 2);
        for (const WarMarch& march : done.marches) {
            EXPECT_EQ(march.holds, holds) << to.x << "," << to.z;
        }
    }
    // The kept orders carry the flag too. They hold the last case by now, which was aimed at the
    // enemy squad.
    EXPECT_FALSE(orders.ToldAfter(-1).front().holds);
}

}  // namespace
}  // namespace Orvessa::Keepwright
