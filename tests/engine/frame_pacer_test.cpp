/*
 * Checks the frame rate limit worked out from the game's wish, vertical sync, pause, a fixed step
 * and the clock's rate, and how it keeps away from the display's own rate. The inputs are global
 * settings, which the fixture puts back after each test.
 */
#include "engine/frame_pacer.hpp"

#include <limits>

#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

constexpr double kNoLimit = std::numeric_limits<double>::infinity();

class HighestFrameRateTest : public testing::Test {
protected:
    // A setting left behind would change the limit that the next test sees.
    void TearDown() override {
        Application::targetFrameRate = 0;
        Application::verticalSync = true;
        Platform().displayRate = 0;
        Clock::SetRate(1);
    }
};

TEST_F(HighestFrameRateTest, IsWhatTheGameAsksForUnlessNothingElseHoldsItBack) {
    const struct {
        int wanted;
        bool sync;
        float fixedStep;
        bool paused;
        double expected;
    } cases[] = {{30, true, 0, false, 30},         {0, true, 0, false, 60},
                 {0, false, 0, false, 60},         {-1, true, 0, false, 60},
                 {-1, false, 0, false, kNoLimit},  {-1, false, 0, true, 30},
                 {-1, false, 1 / 60.0f, false, 60}};
    // The last row leaves the application unpaused, without sync and with -1 as its wish; the
    // check after the loop builds on that.
    for (const auto& c : cases) {
        Application::targetFrameRate = c.wanted;
        Application::verticalSync = c.sync;
        Application::SetPaused(c.paused);
        const FixedStep step(c.fixedStep);
        EXPECT_EQ(HighestFrameRate(/*displayPaces=*/false), c.expected) << c.wanted << c.sync;
    }
    Clock::SetRate(3);
    const FixedStep step(1 / 60.0f);
    // The clock runs three times as fast, so steps of a sixtieth are due 3 * 60 times a second.
    EXPECT_EQ(HighestFrameRate(/*displayPaces=*/false), 180);
}

TEST_F(HighestFrameRateTest, StaysClearOfTheDisplaysOwn) {
    for (const int display : {0, 60, 144, 165}) {
        Platform().displayRate = display;
        EXPECT_EQ(HighestFrameRate(/*displayPaces=*/true), 240) << display;
    }
    for (const int display : {240, 360, 500}) {
        Platform().displayRate = display;
        // Slower displays get a flat 240. From 240 on the limit must lie more than 5 % above the
        // display, so above 252 for a display of 240.
        EXPECT_GT(HighestFrameRate(/*displayPaces=*/true), 1.05 * display);
    }
}

}  // namespace
}  // namespace Orvessa
