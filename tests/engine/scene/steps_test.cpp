/*
 * Runs coroutines on an owning component and reads their progress from a shared string, to which
 * they append at known points. What the string holds after a number of frames shows how long the
 * waits took. Scaled time, exceptions and the owner's destruction are checked in the same way.
 */
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {
namespace {

class Owner : public Component {};

class Sequences : public Testing::SceneTest {
protected:
    Handle<Owner> owner = Node::Create("owner")->Add<Owner>();
    std::string story;
};

StepsOf<int> TwiceNextFrame(int value) {
    co_await NextFrame();
    if (value < 0) {
        throw std::runtime_error("negative");
    }
    co_return value * 2;
}

TEST_F(Sequences, BeginAtOnceAndNestWithoutLosingAFrame) {
    const RunningSteps running = owner->Run([&]() -> Steps {
        story += "a";
        story += std::to_string(co_await TwiceNextFrame(2));
        // The condition already holds, so this wait and the next one finish in the frame that
        // resumed the nested steps.
        co_await Until([] { return true; });
        co_await EndOfFrame();
        story += "b";
        co_await EndOfFrame();
        story += "c";
    });
    EXPECT_EQ(story, "a");
    RunFrames();
    EXPECT_EQ(story, "a4b");
    RunFrames();
    EXPECT_EQ(story, "a4bc");
    EXPECT_FALSE(running.IsRunning());
}

TEST_F(Sequences, OnlyRealWaitsEndWhileGameTimeStands) {
    Time::SetScale(0);
    owner->Run([&]() -> Steps {
        co_await RealSeconds(0.1f);
        story += "real";
        co_await Seconds(0.1f);
        story += " game";
    });
    RunFor(1);
    EXPECT_EQ(story, "real");

    Time::SetScale(1);
    // Two frames of 0.06 s pass the 0.1 s of game time; one would not.
    Time::SetCaptureStep(0.06f);
    RunFrames(2);
    EXPECT_EQ(story, "real game");
}

TEST_F(Sequences, EndWithTheirOwnerOrAnExceptionAndReleaseWhatTheyHold) {
    const auto held = std::make_shared<int>();
    owner->Run([this, held]() -> Steps {
        co_await TwiceNextFrame(-1);
        story += "after the exception";
    });
    owner->Run([this, held]() -> Steps {
        co_await NextFrame();
        // Destroying the owner does not stop the steps midway: they run on to their next wait and
        // end there.
        owner->GetNode()->DestroyNow();
        story += "last step";
        co_await NextFrame();
        story += "after the owner";
    });
    expectedExceptions = 1;
    RunFrames(3);
    EXPECT_EQ(story, "last step");
    // Just the local pointer is left, so both lambdas are gone with their captured copies.
    EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
}  // namespace Orvessa
