/*
 * Pins down how option objects turn launch words into switches and values, and what a missing,
 * repeated or malformed value gives.
 */
#include "launch/option.hpp"

#include <gtest/gtest.h>

#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LaunchWith;

TEST(Option, ASwitchFollowsItsOwnRule) {
    // The second argument is the answer when -x is absent. A value of 2 separates the rules: it is
    // not one, so OnWhenOne is off, and not zero, so OnUnlessZero is on.
    constexpr OnWhenOne whenOne{"-x"};
    constexpr OnWhenOne usuallyOn{"-x", true};
    constexpr OnUnlessZero unlessZero{"-x"};
    constexpr OnUnlessZero usuallyOff{"-x", false};
    constexpr OnWhenGiven whenGiven{"-x"};
    // In the last row the first -x wins over the later one.
    const struct {
        std::vector<std::string> given;
        std::vector<bool> on;  ///< in the order above
    } cases[] = {
        {{}, {false, true, true, false, false}},
        {{"-x", "1"}, {true, true, true, true, true}},
        {{"-x", "0"}, {false, false, false, false, true}},
        {{"-x", "2"}, {false, false, true, true, true}},
        {{"-x", "0", "-x", "1"}, {false, false, false, false, true}},
    };
    for (const auto& [given, on] : cases) {
        SCOPED_TRACE(testing::PrintToString(given));
        LaunchWith(given);
        EXPECT_EQ((std::vector{whenOne(), usuallyOn(), unlessZero(), usuallyOff(), whenGiven()}),
                  on);
    }
    LaunchWith({});
    EXPECT_TRUE(whenOne.Or(true));
}

TEST(Option, AValueIsTheGivenOneOrTheUsualOne) {
    // Gives 3 when -x is absent, but 1 when its value is no integer, as with "2.5" or an empty
    // word.
    constexpr IntegerOption integer{"-x", 3, 1};
    constexpr NumberOption number{"-x", 0.5f};
    constexpr TextOption text{"-x", "usual"};
    const struct {
        std::vector<std::string> given;
        int integer;
        float number;
        const char* text;
    } cases[] = {
        {{}, 3, 0.5f, "usual"},
        {{"-x", " 7"}, 7, 7, " 7"},
        {{"-x", "2.5"}, 1, 2.5f, "2.5"},
        {{"-x", ""}, 1, 0.5f, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.given));
        LaunchWith(c.given);
        EXPECT_EQ(integer(), c.integer);
        EXPECT_EQ(number(), c.number);
        EXPECT_EQ(text(), c.text);
    }
    // The last row is still in force, where integer() gave 1; Or(9) replaces that answer as well
    // as the 3.
    EXPECT_EQ(integer.Or(9), 9) << "in place of both";
}

}  // namespace
}  // namespace Orvessa::Keepwright
