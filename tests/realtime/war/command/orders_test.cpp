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

constexpr int kSwords = 0;
constexpr int kArchers = 1;
constexpr int kRiders = 4;
constexpr int kHealers = 8;
constexpr int kCatapults = 10;
constexpr MpPoint kMapSize{480, 480};

/// Squads of these kinds, numbered from 1, to the west of wherever they are sent.
WarSquads SquadsOf(std::initializer_list<std::pair<int, int>> countsOfKinds) {
    WarSquads squads;
    for (const auto& [count, kind] : countsOfKinds) {
        for (int i = 0; i < count; ++i) {
            const int sid = static_cast<int>(squads.kvSqMine.size()) + 1;
            squads.kvSqMine.push_back({.sid = sid, .kind = kind, .at = {20, 100}});
        }
    }
    return squads;
}

KvArmy ArmyOf(const WarSquads& squads) {
    KvArmy army{.sel = true};
    for (const WarOwnSquad& squad : squads.kvSqMine) {
        army.sids.push_back(squad.sid);
    }
    return army;
}

TEST(WarFormation, ShootersStandBehindAndHorseBeside) {
    const WarSquads squads = SquadsOf({{2, kRiders}, {3, kArchers}});
    EXPECT_THAT(KvDeploy({ArmyOf(squads)}, squads, {100, 100}, kMapSize),
                ElementsAre(WarSlot{3, {96, 94}}, WarSlot{4, {96, 100}}, WarSlot{5, {96, 106}},
                            WarSlot{1, {102, 117}}, WarSlot{2, {102, 83}}));
}

TEST(WarFormation, HorseAloneStandsWhereItIsSent) {
    const WarSquads squads = SquadsOf({{2, kRiders}});
    EXPECT_THAT(KvDeploy({ArmyOf(squads)}, squads, {100, 100}, kMapSize),
                ElementsAre(WarSlot{1, {100, 97}}, WarSlot{2, {100, 103}}));
}

TEST(WarFormation, ManySquadsStandRoundTheGoal) {
    const struct {
        WarSquads squads;
        std::size_t armies;
    } cases[] = {
        {SquadsOf({{23, kRiders}, {1, kCatapults}}), 1},
        {SquadsOf({{2, kHealers}, {7, kRiders}}), 1},
        {SquadsOf({{12, kSwords}, {12, kArchers}, {8, kRiders}, {4, kHealers}, {4, kCatapults}}),
         1},
        {SquadsOf({{15, kSwords}, {10, kRiders}}), 5},
    };
    constexpr MpPoint kGoal{240, 240};
    for (const auto& c : cases) {
        std::vector<KvArmy> armies(c.armies, {.sel = true});
        for (const WarOwnSquad& squad : c.squads.kvSqMine) {
            armies[squad.sid % c.armies].sids.push_back(squad.sid);
        }
        const std::vector<WarSlot> slots = KvDeploy(armies, c.squads, kGoal, kMapSize);
        ASSERT_EQ(slots.size(), c.squads.kvSqMine.size());
        float nearest = 1e9f;
        for (const WarSlot& slot : slots) {
            nearest = std::min(nearest, Distance(slot.to, kGoal));
            EXPECT_LT(Distance(slot.to, kGoal), 35) << slots.size() << " squads";
            for (const WarSlot& other : slots) {
                EXPECT_TRUE(slot.sid == other.sid || Distance(slot.to, other.to) > 3.9f);
            }
        }
        EXPECT_LT(nearest, 5) << slots.size() << " squads";
        std::vector<WarSlot> kept = slots;
        KvKeepClear(kept, kGoal, [](MpPoint) { return true; });
        EXPECT_EQ(kept, slots) << "there was room for all of them";
    }
}

TEST(WarFormation, SelectedArmiesStandSideBySideWithinTheMap) {
    const WarSquads squads{.kvSqMine = {{.sid = 1, .at = {20, 100}}, {.sid = 2, .at = {20, 100}}}};
    std::vector<KvArmy> armies = {{.sel = true, .sids = {1}}, {.sids = {9}}, {.sids = {2}}};
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize), ElementsAre(WarSlot{1, {60, 100}}));
    armies[2].sel = true;
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize),
                ElementsAre(WarSlot{1, {60, 92}}, WarSlot{2, {60, 108}}));
    armies = {{.sel = true, .sids = {9}}};
    EXPECT_THAT(KvDeploy(armies, squads, {60, 100}, kMapSize), IsEmpty());
    EXPECT_EQ(KvClampMap({479, -3}, kMapSize), (MpPoint{478, 2}));
    EXPECT_EQ(KvClampMap({900, 900}, {1000, 1000}), (MpPoint{511, 511})) << "no order reaches it";
}

TEST(WarFormation, SomebodyStandsWhereItIsSent) {
    const struct {
        WarSquads squads;
        std::vector<float> ahead;  // of the goal
    } cases[] = {
        {SquadsOf({{1, kCatapults}}), {0}},
        {SquadsOf({{1, kHealers}, {1, kCatapults}}), {0, -5}},
        {SquadsOf({{1, kSwords}, {1, kCatapults}}), {3, -14}},
    };
    for (const auto& c : cases) {
        std::vector<float> ahead;
        for (const WarSlot& slot : KvDeploy({ArmyOf(c.squads)}, c.squads, {60, 100}, kMapSize)) {
            ahead.push_back(slot.to.x - 60);
        }
        EXPECT_EQ(ahead, c.ahead);
    }
}

TEST(WarFormation, KeepsItsPlacesWhenItIsSentToWhereItStands) {
    WarSquads squads = SquadsOf({{1, kSwords}, {1, kArchers}, {1, kRiders}, {1, kCatapults}});
    const std::vector<KvArmy> armies = {{.sel = true, .sids = {1, 2, 3}},
                                        {.sel = true, .sids = {4}}};
    const std::vector<WarSlot> first = KvDeploy(armies, squads, {60, 100}, kMapSize);
    for (const WarSlot& slot : first) {
        squads.kvSqMine[slot.sid - 1].at = slot.to;
    }
    const std::vector<WarSlot> again = KvDeploy(armies, squads, {60, 100}, kMapSize);
    const std::vector<WarSlot> beside = KvDeploy(armies, squads, {62, 97}, kMapSize);
    for (std::size_t i = 0; i < first.size(); ++i) {
        EXPECT_LT(Distance(first[i].to, again[i].to), 0.01f);
        EXPECT_LT(Distance(first[i].to, beside[i].to), 8.0f);
    }
}

/// A river along z at x = 50, with a ford at z = 20.
WarMap River() {
    WarMap map{.SizeX = 100, .SizeZ = 100, .Cell = 2, .SeaLevel = 0, .Fords = {{50, 20}}};
    map.H = WarGrid<float>(51, 51);
    for (int z = 0; z <= 50; ++z) {
        for (int x = 0; x <= 50; ++x) {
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
        map.H.At(15, z) = z > 85 && z < 95 ? 1.0f : -3.0f;
        map.H.At(35, z) = z > 5 && z < 15 ? 1.0f : -3.0f;
    }
    std::vector<MpPoint> way;
    KvRoute(map, {10, 180}, {90, 180}, way);
    EXPECT_THAT(way, ElementsAre(MpPoint{30, 180}, MpPoint{70, 20}, MpPoint{90, 180}));
}

class WarOrdersTest : public testing::Test {
protected:
    static constexpr int kSquad = 5;

    std::optional<WarMarch> Order(MpPoint to, bool append = false) {
        return orders.KvOrder(squads, &map, {.sid = kSquad, .to = to}, append);
    }
    /// The points that the server is told once the squad is there.
    std::vector<MpPoint> March(MpPoint to, float seconds = 0.1f) {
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
    EXPECT_EQ(Order({80, 60})->to, (MpPoint{50, 20}));
    EXPECT_FALSE(Order({80, 90}, true)) << "the ford comes first";
    EXPECT_THAT(March({43, 20}), IsEmpty());
    EXPECT_THAT(March({45, 20}), ElementsAre(MpPoint{80, 60}));
    EXPECT_THAT(March({78, 58}), ElementsAre(MpPoint{80, 90}));
    EXPECT_THAT(March({80, 80}), IsEmpty());
    EXPECT_FALSE(orders.kvOrd.empty());
    March({80, 88}, 10.0f);
    EXPECT_TRUE(orders.kvOrd.empty());
}

TEST_F(WarOrdersTest, AreForgottenOnceTheyHaveNothingToTell) {
    Order({80, 60});
    March({20, 60}, 100.0f);
    EXPECT_FALSE(orders.kvOrd.at(kSquad).Shows(false));
    EXPECT_TRUE(orders.kvOrd.at(kSquad).Shows(true));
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
    March({20, 20});
    Order({20, 30});
    March({24, 20});
    std::vector<MpPoint> path;
    orders.PathOf(kSquad, path);
    ASSERT_EQ(path.size(), 4);
    EXPECT_GT(path[0].x, 20.0f);
    EXPECT_LT(path[0].x, 22.0f);
    EXPECT_EQ(path.back(), (MpPoint{20, 30}));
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
    const std::map<int, BfB> halls = {
        {1, hall(kFoe, {113, 0})}, {2, hall(kOwn, {0, 0})}, {3, hall(kFoe, {0, 0}, true)}};
    const std::vector<WarEnemyBuilding> houses = {
        {.at = {200, 0}, .id = Data::BuildingID::townhall},
        {.at = {210, 0}, .id = Data::BuildingID::wall}};
    const struct {
        float x;
        float found;  // below 0: nothing
        float ring;
    } cases[] = {
        {0, -1, 0},          {94.1f, 100, 3.5f},  {93.9f, -1, 0},  {105, 100, 3.5f},
        {105.1f, 113, 6.5f}, {121.9f, 113, 6.5f}, {122.1f, -1, 0}, {197.1f, 200, 4.2f},
        {196.9f, -1, 0},     {209, 210, 0.9f},
    };
    for (const auto& c : cases) {
        const auto target =
            KvEnemyAt({c.x, 0}, {.team = kOwn, .structures = halls, .buildings = houses}, squads);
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
    const WarCommanded later = Order({40, 90}, true);
    EXPECT_EQ(later.told, "Thêm điểm đi qua — 2 đạo quân");
    ASSERT_EQ(later.marches.size(), 1) << "the other has somewhere to be first";
    EXPECT_EQ(later.marches[0].sid, 1);
}

TEST_F(WarOrderTest, GoesToTheEnemyWhoIsNearThePoint) {
    armies.SelectAll(true);
    const WarCommanded attack = Order({57, 52});
    EXPECT_EQ(attack.told, "TẤN CÔNG — 2 đạo quân");
    EXPECT_EQ(attack.at, (MpPoint{60, 50}));
    EXPECT_EQ(attack.marches[0].to, (MpPoint{60, 42}));
}

TEST_F(WarOrderTest, KeepsSquadsOffHousesAndOnTheGoalsSideOfWalls) {
    WarArmies crowd;
    crowd.AddArmy(WarRole::Foot).sel = true;
    squads.kvSqMine.clear();
    for (int sid = 1; sid <= 12; ++sid) {
        crowd.kvArmies[0].sids.push_back(sid);
        squads.kvSqMine.push_back({.sid = sid});
    }
    std::vector<WarObstacle> village = {{.at = {190, 199}}};
    for (float x = 150; x < 250; ++x) {
        village.push_back({.at = {x, 206}, .isWall = true});
    }
    const std::map<int, BfB> none;
    const WarSurroundings field{.size = {480, 480}, .structures = none, .obstacles = village};
    const struct {
        MpPoint from;
        MpPoint goal;
    } cases[] = {
        {{20, 200}, {200, 200}},
        {{20, 200}, {200, 206}},  // to the wall itself
        {{20, 200}, {200, 206.4f}},
        {{190, 240}, {190, 199}},  // to the house behind it
    };
    for (const auto& [from, goal] : cases) {
        for (WarOwnSquad& squad : squads.kvSqMine) {
            squad.at = from;
        }
        const auto marches = KvCommand(goal, false, field, crowd, squads, orders).marches;
        ASSERT_EQ(marches.size(), 12);
        for (const WarMarch& march : marches) {
            EXPECT_LT(march.to.z, 206);
            EXPECT_GT(Distance(march.to, village[0].at), 3);
            EXPECT_LT(Distance(march.to, goal), 25);
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
