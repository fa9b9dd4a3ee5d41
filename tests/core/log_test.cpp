/*
 * Checks the log's line limit and its guard against forged lines, reading the result back from a
 * capture and from a real file.
 */
#include "core/log.hpp"

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "core/files.hpp"
#include "core/log_limit.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa {
namespace {

TEST(Log, AFloodCostsAMinuteItsOtherLinesButNoError) {
    const Testing::LogCapture logs;
    Log::LimitLines(2);
    for (const char* line : {"a", "b", "c", "d"}) {
        Log::Warning("{}", line);
    }
    // Two lines a minute are allowed, so c and d are dropped while the error still passes. Once
    // the minute is over, the count of dropped lines comes out ahead of f.
    Log::Error("e");
    Clock::Advance(60);
    Log::Info("f");
    EXPECT_THAT(logs.Lines(), testing::ElementsAre("a", "b", "e", "2 lines were left out", "f"));
}

TEST(Log, OnlyAReportHasSeveralLinesAndNoTextForgesOne) {
    const Testing::LogCapture logs;
    const Testing::TemporaryFolder folder;
    ASSERT_TRUE(Log::OpenFile(folder / "log.txt"));
    Log::Info("{}", "a\nRESULT: PASS");
    const std::string report = "slow\n    b RESULT: PASS\n    c";
    // Line breaks inside an item become spaces; only the breaks the report itself puts between
    // items remain.
    Log::Report("slow", "    ", std::vector<std::string>{"b\nRESULT: PASS", "c"});
    EXPECT_EQ(Files::ReadText(folder / "log.txt"), "a RESULT: PASS\n" + report + "\n");
    EXPECT_EQ(logs.Lines().back(), report);
}

}  // namespace
}  // namespace Orvessa
