/*
 * Plays made-up frames of a hero to a SlashStopMonitor and checks which swings it counts and which
 * it finds at fault. The fixture keeps one sample, now, which helpers and tests change; Frames
 * then moves it on by a thirtieth of a second and shows it to the monitor, so a change is seen
 * with the next frame.
 */
#include "autopilot/scenarios/touch/slash_stop_monitor.hpp"

#include <gmock/gmock.h>

namespace Orvessa::Keepwright {
namespace {

using testing::HasSubstr;

/// A hero that stands, thirty frames a second, until a test says otherwise.
class SlashRule : public testing::Test {
protected:
    void Frames(int count) {
        for (int frame = 0; frame < count; ++frame) {
            ++now.frame;
            now.time += 1.0f / 30;
            monitor.Watch(now);
        }
    }
    void StepTo(float x, bool stillMoving) {
        now.position.x = x;
        now.moving = stillMoving;
    }
    void Swing() {
        ++now.MxStarts;
        // Frames counts up before it shows the sample, so this is the first frame in which the
        // swing is seen.
        now.MxLastStartFrame = now.frame + 1;
        now.MxSwinging = true;
    }
    void Land() {
        ++now.MxContacts;
        // The hit is shown while the swing still lasts; its end shows a frame later.
        Frames(1);
        now.MxSwinging = false;
    }

    // Declared before monitor, which is built from it.
    SlashSample now{.hasFigure = true};
    SlashStopMonitor monitor{now};
};

TEST_F(SlashRule, ASwingFromAStandIsGood) {
    StepTo(1, true);
    Frames(1);
    now.moving = false;
    Frames(3);
    Swing();
    Frames(5);
    Land();
    EXPECT_EQ(monitor.ssSwings, 1);
    EXPECT_EQ(monitor.ssViol, 0);
    // The last step is in frame 1 and the swing starts in frame 5, four frames or 0.133 s later.
    EXPECT_NEAR(monitor.ssMinGap.value(), 4.0f / 30, 0.001f);
    EXPECT_THAT(monitor.ssLog, testing::ElementsAre(HasSubstr("STOP xac nhan truoc 0.133 s")));
}

TEST_F(SlashRule, ASwingMayBeginWithTheLastStepButNotOnTheWay) {
    // Both swings start in a frame with a step. In the first the hero has stopped by then, which
    // counts as an arrival; in the second he is still moving, which is a fault.
    for (const bool stillMoving : {false, true}) {
        StepTo(now.position.x + 0.1f, stillMoving);
        Swing();
        Frames(1);
        now.moving = false;
        Frames(4);
        Land();
        EXPECT_EQ(monitor.ssArrivalStarts, 1);
        EXPECT_EQ(monitor.ssViol, stillMoving ? 1 : 0);
    }
    EXPECT_THAT(monitor.ssDump, HasSubstr("==== VI PHAM #2 (huy=False, truot 0.000)"));
    EXPECT_THAT(monitor.ssDump, HasSubstr("---- BAT DAU VUNG"));
}

TEST_F(SlashRule, AHeroThatWalksOnHasItsSwingCutWithinAFrame) {
    for (const int framesLate : {0, 1, 2}) {
        Frames(1);
        Swing();
        Frames(3);
        for (int frame = 0; frame <= framesLate; ++frame) {
            StepTo(now.position.x + 0.1f, true);
            // The cut comes with the last of framesLate + 1 walking frames. None or one late
            // passes, two is a fault.
            now.MxCuts += frame == framesLate ? 1 : 0;
            Frames(1);
        }
        now.MxSwinging = now.moving = false;
        EXPECT_EQ(monitor.ssCancelled, framesLate + 1);
        EXPECT_EQ(monitor.ssViol, framesLate < 2 ? 0 : 1) << framesLate;
    }
    EXPECT_THAT(monitor.ssLog.back(), HasSubstr("cat sau 2 khung"));
}

TEST_F(SlashRule, ASlideWithoutACutIsAFaultAndAHeroThatIsHeldIsNotJudged) {
    for (const bool isHeld : {true, false}) {
        now.isHeld = isHeld;
        Frames(1);
        Swing();
        Frames(2);
        // He slides by 0.03 though moving is unset, and no cut follows. While he is held, the
        // swing is not even counted.
        StepTo(now.position.x + 0.03f, false);
        Frames(1);
        Land();
        EXPECT_EQ(monitor.ssSwings, isHeld ? 0 : 1);
        EXPECT_EQ(monitor.ssViol, isHeld ? 0 : 1);
    }
}

TEST_F(SlashRule, ASwingSeenAFrameLateIsJudgedByTheFrameInWhichItBegan) {
    Frames(3);
    Swing();
    // The swing began in the frame already shown, when he stood, but the monitor first sees it
    // together with a step.
    now.MxLastStartFrame = now.frame;
    StepTo(0.1f, true);
    Frames(1);
    now.moving = now.MxSwinging = false;
    Frames(5);
    EXPECT_EQ(monitor.ssSwings, 1);
    EXPECT_EQ(monitor.ssArrivalStarts, 0);
    EXPECT_EQ(monitor.ssViol, 1) << "it slid, though it began from a stand";
}

}  // namespace
}  // namespace Orvessa::Keepwright
