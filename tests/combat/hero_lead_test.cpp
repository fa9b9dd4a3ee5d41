/*
 * Drives the prediction of the hero's position frame by frame and checks how its lead grows, stops
 * at its limit and vanishes. No battle is needed, because the helper supplies the simulated
 * position itself.
 */
#include <gtest/gtest.h>

#include "combat/figures/hero_predict.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

TEST(HeroLead, GrowsToOneLatencyAndGoesWhenBlockedOrReleased) {
    HeroLead ahead;
    Vec2 position{0};
    const auto leadAfter = [&](int frames, bool steering, bool walking) {
        for (int frame = 0; frame < frames; ++frame) {
            // Walking covers 0.02 in 0.01 s, which matches the velocity of 2.
            position.x += walking ? 0.02f : 0;
            ahead.Advance({.seconds = 0.01f,
                           .latency = 0.22f,
                           .steering = steering,
                           .velocity = {steering ? 2 : 0, 0, 0},
                           .simPosition = position});
        }
        return ahead.lead.x;
    };
    // Ten frames add 0.032 each.
    EXPECT_NEAR(leadAfter(10, true, false), 0.32f, 1e-4f);
    EXPECT_NEAR(leadAfter(100, true, true), 0.44f, 1e-4f);
    EXPECT_EQ(leadAfter(45, true, false), 0);
    EXPECT_TRUE(ahead.blocked);
    EXPECT_NEAR(leadAfter(20, true, true), 0.44f, 1e-4f);
    EXPECT_EQ(leadAfter(45, false, false), 0);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Combat
