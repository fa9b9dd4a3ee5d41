/*
 * Fixes the luck and stops the game clock before a test, so that the frame helpers decide how far
 * time moves. `RunFor` and `RunUntil` turn seconds into whole frames and go through `RunFrames`.
 * The destructor puts shared state back for the next test in the process.
 */
#include "tests/support/engine/scene_test.hpp"

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "engine/frame.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"

namespace Orvessa::Testing {

SceneTest::SceneTest() {
    // One luck for every run: a test passes always or never.
    Random::Shared() = Random(1);
    Clock::SetRate(0);
    // Takes up the time that passed before the clock stopped.
    Time::BeginFrame();
}

SceneTest::~SceneTest() {
    // Comes before the log is read, so that exceptions from the teardown count too.
    Scenes::DestroyEverything();
    const std::vector<std::string> exceptions = logs.Lines(Log::Level::Exception);
    EXPECT_EQ(exceptions.size(), expectedExceptions) << testing::PrintToString(exceptions);
    Input::Reset();
    EventSystem::Reset();
    Screen::SetSize(Screen::kDefaultWidth, Screen::kDefaultHeight);
    Time::SetScale(1);
    Time::SetCaptureStep(0);
    Clock::SetRate(1);
}

void SceneTest::RunFrames(int count) {
    for (int i = 0; i < count; ++i) {
        Clock::Advance(kFrameSeconds);
        Frame::Run();
    }
}

void SceneTest::RunFor(float seconds) {
    RunFrames(RoundToInt(seconds / kFrameSeconds));
}

// The condition is looked at before the first frame and again after the last: 0.05 s allows 3
// frames and 4 looks.
bool SceneTest::RunUntil(const std::function<bool()>& condition, float seconds) {
    for (int left = CeilToInt(seconds / kFrameSeconds); !condition(); --left) {
        if (left == 0) {
            return false;
        }
        RunFrames();
    }
    return true;
}

}  // namespace Orvessa::Testing
