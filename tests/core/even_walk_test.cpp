/*
 * Checks that a follower turns positions reported in coarse steps into motion that is even from
 * frame to frame. One helper simulates a steady mover at several frame rates and compares each
 * frame's advance with its duration; a separate test covers the start and the arrival.
 */
#include "core/even_walk.hpp"

#include <cmath>

#include <gtest/gtest.h>

namespace Orvessa {
namespace {

constexpr double kStep = 0.05;

/// Follows what goes a metre a second, but is only told of in steps.
void ExpectAnEvenPace(double framesASecond, double wobble) {
    EvenWalk<double> walk;
    double time = 0;
    double before = 0;
    for (int frame = 0; time < 5; ++frame) {
        const double seconds = 1 / framesASecond + (frame % 2 == 0 ? wobble : -wobble);
        time += seconds;
        // Rounds down to the last whole step: at 0.12 s the walker is told 0.1. The small
        // subtraction makes a time right on a step still report the one before, whichever way the
        // sum was rounded.
        const double told = kStep * std::floor(time / kStep - 0.001);
        const double at = walk.Follow(told, static_cast<float>(seconds), kStep);
        // The first second is left out, so the walk may settle before it is measured.
        if (time > 1) {
            ASSERT_NEAR(at - before, seconds, 0.02 * seconds)
                << framesASecond << " a second, " << wobble << ", frame " << frame;
        }
        before = at;
    }
}

TEST(EvenWalk, KeepsItsPaceHoweverFramesFallBetweenTwoSteps) {
    ExpectAnEvenPace(30, 0);
    ExpectAnEvenPace(60, 0);
    ExpectAnEvenPace(60, 0.002);  // by turns two and four of them
    ExpectAnEvenPace(144, 0);
}

TEST(EvenWalk, ReachesTheLastPlaceAndSetsOutAtOnce) {
    constexpr float kFrame = 1.0f / 60;
    EvenWalk<double> walk;
    EXPECT_EQ(walk.Follow(3, kFrame, kStep), 3);
    EXPECT_GT(walk.Follow(4, kFrame, kStep), 3.2);
    for (int frame = 0; frame < 3; ++frame) {
        walk.Follow(4, kFrame, kStep);
    }
    // Five frames of 1/60 s make about 0.083 s, longer than one 0.05 s step, so the walk must be
    // exactly at 4.
    EXPECT_EQ(walk.Follow(4, kFrame, kStep), 4);
}

}  // namespace
}  // namespace Orvessa
