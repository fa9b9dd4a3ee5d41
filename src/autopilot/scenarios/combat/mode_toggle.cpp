/*
 * Tests that the mode toggle flips between manual and automatic play under three patterns of
 * simulated mouse input. Each pattern reads the mode, sends its events and hands the old mode to
 * JudgeFlip, which yields 1 or 0 for ToggleTest to add up. They run one after another on the same
 * battle, so each starts from the mode the previous one left.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps Frames(int count) {
    for (int frame = 0; frame < count; ++frame) {
        co_await NextFrame();
    }
}

/// Gives 1 when the mode comes to differ from `before`, and otherwise 0.
StepsOf<int> JudgeFlip(Autopilot& run, std::string_view name, bool before) {
    co_await Seconds(0.6f);
    // Either direction passes: false to true and true to false both count as a flip.
    const bool after = Probe::HeroIsManual();
    run.L("{}: manual {} -> {} {}", name, Format::Bool(before), Format::Bool(after),
          after != before ? "PASS" : "FAIL");
    co_return after != before ? 1 : 0;
}

StepsOf<int> PressWithinOneFrame(Autopilot& run, Vec2 toggle) {
    const bool before = Probe::HeroIsManual();
    TestPort::SimMouse(/*down=*/true, /*up=*/true, toggle);
    co_return co_await JudgeFlip(run, "TOGGLE_SAMEFRAME (nhan+nha cung khung)", before);
}

StepsOf<int> PressAfterLostRelease(Autopilot& run, Vec2 toggle) {
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await Frames(3);
    // Read three frames after a press that got no release, so a flip caused by that first press is
    // not credited to the second.
    const bool before = Probe::HeroIsManual();
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await Frames(2);
    TestPort::SimMouse(/*down=*/false, /*up=*/true, toggle);
    co_return co_await JudgeFlip(run, "TOGGLE_AFTER_LOST_RELEASE (bam lai sau khi mat nha)",
                                 before);
}

StepsOf<int> PressHoldRelease(Autopilot& run, Vec2 toggle) {
    constexpr int kFramesHeld = 2;
    const bool before = Probe::HeroIsManual();
    TestPort::SimMouse(/*down=*/true, /*up=*/false, toggle);
    co_await NextFrame();
    for (int frame = 0; frame < kFramesHeld; ++frame) {
        // These two frames carry neither a press nor a release, which keeps the button down until
        // the release below.
        TestPort::SimMouse(/*down=*/false, /*up=*/false, toggle);
        co_await NextFrame();
    }
    TestPort::SimMouse(/*down=*/false, /*up=*/true, toggle);
    co_return co_await JudgeFlip(run, "TOGGLE_NORMAL (nhan-giu-nha)", before);
}

}  // namespace

Steps ToggleTest(Autopilot& run, Data::Unit /*hero*/) {
    co_await Seconds(2);
    const Vec2 toggle = TestPort::ToggleScreen();
    // Each awaited step adds 1 or 0, so one failed pattern ends as "2/3".
    int passed = co_await PressWithinOneFrame(run, toggle);
    passed += co_await PressAfterLostRelease(run, toggle);
    passed += co_await PressHoldRelease(run, toggle);
    run.L("TOGGLE_RESULT {}/3", passed);
}

}  // namespace Orvessa::Keepwright
