/*
 * Checks where a raid's bandits start, where they stop first and where the hero stands guard, for
 * a village 20 wide and 16 high. PlanGang works from the extent and the raid alone, so no scene is
 * needed.
 */
#include "features/bandits/gang_plan.hpp"

#include <gtest/gtest.h>

#include "tests/support/engine/near.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Data::VillageExtent kVillage{.minX = 10, .minY = 12, .maxX = 30, .maxY = 28};
constexpr float kFirstStop = 3.5f;

TEST(GangPlan, SpreadsTheGangBeforeItsSideWithTheHeroInBetween) {
    // A side that no server names is the east.
    const struct {
        int side;
        // The hero stands 1.5 outside the edge and the gang starts 9 outside it, spread over the
        // full length of that side: for side 0, y is 12 - 1.5 = 10.5 and 12 - 9 = 3, with x from
        // 10 to 30.
        Vec2 guard, start, end, out;
    } cases[] = {{0, {20, 10.5f}, {10, 3}, {30, 3}, {0, -1}},
                 {1, {20, 29.5f}, {10, 37}, {30, 37}, {0, 1}},
                 {2, {8.5f, 20}, {1, 12}, {1, 28}, {-1, 0}},
                 {3, {31.5f, 20}, {39, 12}, {39, 28}, {1, 0}},
                 {7, {31.5f, 20}, {39, 12}, {39, 28}, {1, 0}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.side);
        const GangPlan plan = PlanGang(kVillage, {.uid = "a", .bandits = 5, .side = c.side});
        EXPECT_EQ(plan.guardCenter, Vec2(20, 20));
        EXPECT_EQ(plan.heroGuard, c.guard);
        ASSERT_EQ(plan.ways.size(), 5U);
        EXPECT_EQ(plan.ways.front().start, c.start);
        EXPECT_EQ(plan.ways.back().start, c.end);
        for (const BanditWay& way : plan.ways) {
            // The distance covered towards the village. Between 4.5 and 5.5 of the 9 leaves a
            // bandit 3.5 to 4.5 outside the edge, still beyond the hero at 1.5.
            const float walked = Dot(way.start - way.target, c.out);
            EXPECT_GT(walked, 4.5f);
            EXPECT_LE(walked, 9 - kFirstStop);
        }
    }
}

TEST(GangPlan, PutsOneInTheMiddleShowsTenAtMostAndScattersARaidAlike) {
    // A lone bandit has no line to spread along and takes its middle, x = 20.
    EXPECT_EQ(PlanGang(kVillage, {.bandits = 1}).ways.at(0).start, Vec2(20, 3));
    const GangPlan plan = PlanGang(kVillage, {.uid = "1-1", .bandits = 25});
    EXPECT_EQ(plan.ways.size(), 10U);
    // The scatter repeats for the same raid, so planning it again does not make the bandits jump.
    EXPECT_EQ(plan.ways.at(3).target,
              PlanGang(kVillage, {.uid = "1-1", .bandits = 25}).ways.at(3).target);
}

}  // namespace
}  // namespace Orvessa::Keepwright
