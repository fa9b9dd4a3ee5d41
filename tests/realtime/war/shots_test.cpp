// How the shots of a war fly.
#include <gtest/gtest.h>

#include "realtime/war/shots/shot_plan.hpp"

namespace Orvessa::Keepwright {
namespace {

// Each case fires along the x axis. Unit 1 covers 50 in 1.5625 s, which is 32 a second; at that
// speed 2 would take 0.0625 s, so the expected 0.18 s is a shortest flight. Unit 10 likewise needs
// 0.9 s for 5.
TEST(KvShots, FlyAsTheirKindDoes) {
    const struct {
        int unit;
        float way;
        float seconds;
        std::optional<CometKind> comet;
    } cases[] = {
        {1, 50, 1.5625f, std::nullopt},    {1, 2, 0.18f, std::nullopt},
        {10, 50, 3.57f, CometKind::Stone}, {10, 5, 0.9f, CometKind::Stone},
        {7, 50, 2.78f, CometKind::Magic},  {8, 50, 2.78f, CometKind::Healing},
        {11, 50, 1.5625f, std::nullopt},
    };
    for (const auto& c : cases) {
        const KvShot shot = PlanKvShot(c.unit, Vec3(0.0f), {c.way, 0, 0}).value();
        EXPECT_NEAR(shot.dur, c.seconds, 0.01f) << c.unit;
        EXPECT_EQ(shot.comet, c.comet) << c.unit;
        // The arc is measured from the middle of the straight line between both ends, not from the
        // ground.
        const float middle = (shot.a.y + shot.b.y) / 2;
        EXPECT_NEAR(shot.At(0.5f).y, middle + shot.arc, 0.001f);
    }
    for (const int melee : {-1, 0, 4, 15}) {
        EXPECT_FALSE(PlanKvShot(melee, {}, {})) << melee;
    }
}

TEST(KvShots, TowersShootLikeTheUnitsTheyResemble) {
    using enum Data::BuildingID;
    EXPECT_EQ(KvUnitOfTower(cannon), 10);
    EXPECT_EQ(KvUnitOfTower(infernotower), 7);
    EXPECT_EQ(KvUnitOfTower(xbow), 11);
    // A gold mine resembles no shooter and gets unit 1.
    EXPECT_EQ(KvUnitOfTower(goldmine), 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright
