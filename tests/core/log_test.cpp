#include "core/log.hpp"

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "core/log_limit.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa {
namespace {

TEST(Log, AFloodCostsAMinuteItsOtherLinesButNoError) {
    const Testing::LogCapture logs;
    Log::LimitLines(2);
    for (const char* line : {"a", "b", "c", "d"}) {
        Log::Warning("{}", line);
    }
    Log::Error("e");
    Clock::Advance(60);
    Log::Info("f");
    EXPECT_THAT(logs.Lines(), testing::ElementsAre("a", "b", "e", "2 lines were left out", "f"));
}

}  // namespace
}  // namespace Orvessa
