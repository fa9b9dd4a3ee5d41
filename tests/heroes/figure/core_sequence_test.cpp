/*
 * Checks how ParseCore turns a segment string into timed parts and how At blends them into clip
 * times and weights, with slots 0, 1 and 2 for A, B and C.
 */
#include "heroes/figure/core_sequence.hpp"

#include <gtest/gtest.h>

namespace Orvessa::Keepwright {
namespace {

constexpr float kClose = 1e-4f;

TEST(CoreSequence, TheSwingStandsStillAtItsHit) {
    const CoreSequence swing = CoreSequence::ParseCore("C:7.4-31.4#17:0.065~13^20.2").value();
    const CoreSeg& only = swing.coreSegs.front();
    EXPECT_NEAR(swing.coreLen, 1.065f, kClose);
    // Frames count from 1 at 24 a second: 13 lies 5.6 frames after the start at 7.4, hence 0.2333
    // s, while 20.2 comes after the 0.065 s hold, hence 0.5333 + 0.065.
    EXPECT_NEAR(only.swingAt, 0.2333333f, kClose);
    EXPECT_NEAR(only.followAt, 0.5983333f, kClose);
    for (const auto [time, inClip] :
         {std::pair{0.2f, 0.4666667f}, {0.43f, 0.6666667f}, {0.7f, 0.9016667f}}) {
        EXPECT_NEAR(swing.At(time).times[2], inClip, kClose) << time;
        EXPECT_EQ(swing.At(time).weights[2], 1) << time;
    }
}

TEST(CoreSequence, FadesFromOneSegmentIntoTheNext) {
    const CoreSequence::Mix plain = CoreSequence::ParseCore("A:1-25/6,b:1-13")->At(1.1f);
    EXPECT_NEAR(plain.weights[0], 0.6f, kClose);
    EXPECT_NEAR(plain.times[0], 1.1f, kClose);
    EXPECT_NEAR(plain.times[1], 0.1f, kClose);

    // With the ! both clips stand still during the 0.25 s fade, which is eased: 0.4 of the way
    // gives 3 * 0.16 - 2 * 0.064 = 0.352.
    const CoreSequence frozen = CoreSequence::ParseCore("A:1-25/6!,B:1-13").value();
    EXPECT_NEAR(frozen.coreLen, 1.75f, kClose);
    EXPECT_NEAR(frozen.At(1.1f).weights[1], 0.352f, kClose);
    EXPECT_NEAR(frozen.At(1.1f).times[0], 1, kClose);
    EXPECT_EQ(frozen.At(1.1f).times[1], 0);
}

TEST(CoreSequence, RefusesWhatCannotBePlayed) {
    for (const char* text : {"", "C", "C:1", "D:1-25", "C:1-25@0", "C:1-x", "C:1-25#", "C:1-25,",
                             "C:1-25^20~13", "C:1-NaN"}) {
        EXPECT_FALSE(CoreSequence::ParseCore(text)) << text;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
