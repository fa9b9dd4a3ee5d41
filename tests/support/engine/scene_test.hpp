#pragma once

#include <functional>

#include <gtest/gtest.h>

#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Testing {

/// A test that runs frames on a stopped clock, and leaves an empty scene behind.
/// It fails when an exception was logged that it did not expect.
class SceneTest : public testing::Test {
public:
    static constexpr float kFrameSeconds = 1.0f / 50;

    /// Each frame is `kFrameSeconds` after the last.
    static void RunFrames(int count = 1);
    static void RunFor(float seconds);

    /// Runs frames until the condition holds; false when it has not after that much game time.
    [[nodiscard]] static bool RunUntil(const std::function<bool()>& condition, float seconds = 10);

protected:
    SceneTest();
    ~SceneTest() override;

    LogCapture logs;
    std::size_t expectedExceptions = 0;
};

}  // namespace Orvessa::Testing
