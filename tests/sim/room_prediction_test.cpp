/*
 * Checks how a hero is predicted ahead of the server and how the server's clock is estimated.
 * Correction plays ten inputs, lets the server confirm the fifth with a chosen error and hands the
 * result to OwnApply; the cases then read the counters, the inputs still pending and the place
 * where the hero is drawn. The clock cases feed in made-up times in milliseconds, so each expected
 * value can be worked out by hand.
 */
#include <gtest/gtest.h>

#include "sim/rooms/mp_predictor.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr ZarnMpCore::Input kRight = {.dx = 127};

/// Ten steps ahead of the server, which then has it `off` metres further along.
struct Correction {
    explicit Correction(float off) {
        hero.resyncNext = false;
        hero.pred.x = -10.0f;
        for (int seq = 1; seq <= 10; ++seq) {
            hero.Apply(seq, kRight, nullptr);
        }
        before = hero.predCur;
        MpVerdict verdict{.ack = 5, .mover = hero.pred};
        // Inputs count from 1 but pending from 0, so at(4) is the place predicted for input 5. It
        // must be read before Acknowledge, which deals with that entry.
        verdict.mover.x = hero.pending.at(4).px + off;
        error = hero.Acknowledge(5, verdict.mover.Place());
        hero.OwnApply(verdict, error, nullptr);
    }

    MpPredictor hero;
    MpPoint before;
    float error = 0.0f;
};

TEST(MpPredictor, GlidesOverSmallCorrectionsAndJumpsLargeOnes) {
    // An error of 0.01 is not counted, 0.1 is, and 0.5 also counts as big. At 2.6 the hero is
    // simply put in his new place and neither counter moves.
    const struct {
        float off;
        int corrections;
        int bigCorrections;
        bool glides;
    } cases[] = {{0.0f, 0, 0, true},
                 {0.01f, 0, 0, true},
                 {0.1f, 1, 0, true},
                 {0.5f, 1, 1, true},
                 {2.6f, 0, 0, false}};
    for (const auto& c : cases) {
        const Correction made(c.off);
        EXPECT_EQ(made.hero.corrections, c.corrections) << c.off;
        EXPECT_EQ(made.hero.bigCorrections, c.bigCorrections) << c.off;
        // Inputs 6 to 10 are still unconfirmed.
        EXPECT_EQ(made.hero.pending.size(), 5U);
        // Where it is drawn.
        const MpPoint shown = made.hero.predCur + made.hero.visOff;
        // While he glides, visOff makes up for the change in predCur, so the drawn place does not
        // move at the moment of correction.
        EXPECT_NEAR(Distance(shown, made.before), c.glides ? 0.0f : 2.6f, 1e-4f) << c.off;
    }
}

TEST(MpPredictor, ADeadHeroWaitsAndForgetsItsInputs) {
    Correction made(0.0f);
    made.hero.OwnApply({.mover = {.x = 3.0f}, .dead = true}, -1.0f, nullptr);
    EXPECT_TRUE(made.hero.pending.empty());
    // A dead hero's input moves nothing but is still queued, as the next lines show.
    EXPECT_EQ(made.hero.Apply(11, kRight, nullptr), 0);
    EXPECT_EQ(made.hero.pred.x, 3.0f);
    EXPECT_EQ(made.hero.pending.size(), 1U);
    // Only input 11 is pending, so there is no prediction to compare with input 10, and the error
    // is -1.
    EXPECT_EQ(made.hero.Acknowledge(10, {}), -1.0f);
}

TEST(MpServerClock, BelievesTheQuickestRecentAnswer) {
    MpServerClock clock;
    clock.TakeSnapshot(5000, 100);
    EXPECT_EQ(clock.At(100), 5000);
    // The server's time is taken to belong to the middle of the round trip: 6000 at 1050 gives an
    // offset of 4950. The next answer gives 7300 - 2200 = 5100, but took 400 instead of 100, so it
    // does not count.
    EXPECT_TRUE(clock.TakeAnswer(1000, 6000, 1100));
    EXPECT_TRUE(clock.TakeAnswer(2000, 7300, 2400));
    EXPECT_FALSE(clock.TakeAnswer(0, 0, 20001));
    // Once there are answers, a snapshot no longer moves the clock.
    clock.TakeSnapshot(0, 100);
    EXPECT_EQ(clock.At(0), 4950);
    EXPECT_EQ(clock.rttMin, 100.0f);
    EXPECT_TRUE(clock.TakeAnswer(16000, 21300, 16400));  // the first one is too old by now
    EXPECT_EQ(clock.At(0), 5100);
    // After Forget a snapshot counts again: 100 - 90 = 10.
    clock.Forget();
    clock.TakeSnapshot(100, 90);
    EXPECT_EQ(clock.At(0), 10);
}

TEST(MpServerClock, GoesOnWhenTheTimeOnTheWireBeginsAnew) {
    constexpr double kDay = 86'400'000.0;
    // The times lie beyond 2^31, just before 2^31 and 2^32 so that the trip crosses them, and
    // beyond 2^32. The middle is at sent + 50, hence 950 at the sending.
    for (const double sent : {25 * kDay, 0x1p31 - 50, 0x1p32 - 50, 60 * kDay}) {
        MpServerClock clock;
        EXPECT_TRUE(clock.TakeAnswer(MpServerClock::OnWire(sent), 1000, sent + 100));
        EXPECT_EQ(clock.At(sent), 950);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
