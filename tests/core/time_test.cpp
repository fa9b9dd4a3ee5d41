/*
 * Checks calendar arithmetic, the adjustable clock and rounding to int, chiefly at their limits.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "core/numbers.hpp"

namespace Orvessa {
namespace {

TEST(DateTime, CountsTicksFromYearOneAndStopsAtTheEnds) {
    const DateTime leapDay = DateTime::From({.year = 2024, .month = 2, .day = 29, .hour = 23});
    EXPECT_EQ(leapDay.ticks, 638'448'444'000'000'000);
    // 3661.25 s is 1 h 1 min 1.25 s, which carries 23:00 on the leap day over into 1 March.
    EXPECT_EQ(leapDay.AddSeconds(3661.25).Format("dd/MM/yy HH:mm:ss.fff"), "01/03/24 00:01:01.250");
    EXPECT_EQ(leapDay.AddSeconds(1e300).Format("yyyy-MM-dd"), "9999-12-31");
    EXPECT_EQ(leapDay.AddSeconds(-1e300).Format("yyyy-MM-dd"), "0001-01-01");
}

TEST(Clock, ARateChangeNeitherJumpsNorLeavesTheCalendarBehind) {
    Clock::SetRate(0);
    const double stopped = Clock::Seconds();
    const DateTime then = Clock::UtcNow();
    // At rate 0 time stands still by itself, yet Advance still moves both the running seconds and
    // the calendar.
    Clock::Advance(90);
    EXPECT_DOUBLE_EQ(Clock::Seconds(), stopped + 90);
    EXPECT_NEAR((Clock::UtcNow() - then).TotalSeconds(), 90, 1e-5);
    // The rate belongs to the whole process, so it goes back to 1 for the tests that follow.
    Clock::SetRate(1);
    EXPECT_GE(Clock::Seconds(), stopped + 90);
}

TEST(Numbers, HalvesRoundToEvenAndEveryFloatHasAnInt) {
    const struct {
        double value;
        int rounded;
    } cases[] = {{0.5, 0}, {1.5, 2}, {-2.5, -2}, {NAN, INT32_MIN}, {3e9, INT32_MIN}};
    // NaN and values beyond the int range all give INT32_MIN.
    for (const auto& c : cases) {
        EXPECT_EQ(RoundToInt(c.value), c.rounded) << c.value;
    }
}

}  // namespace
}  // namespace Orvessa
