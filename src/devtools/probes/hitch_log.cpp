/*
 * Collects the main thread's log lines during a frame and reports them if the frame took too long.
 * Update closes one frame and opens the next: it compares the elapsed time with the limit, reports
 * if need be, then clears the lines and restarts the clock. OnLog fills the list in between.
 */
#include "devtools/probes/hitch_log.hpp"

#include <algorithm>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Slow frames are explained in the log.
constexpr OnUnlessZero ExplainsSlowFrames{"-zarnhitch"};
/// From how many milliseconds on a frame is slow.
constexpr NumberOption SlowFrameMilliseconds{"-zarnhitchms", 200};

double MachineMilliseconds() {
    return Clock::MachineSeconds() * 1000;
}

}  // namespace

void ZARN_HitchLog::Boot() {
    if (ExplainsSlowFrames()) {
        CreatePersistent<ZARN_HitchLog>("~ZARN_HitchLog");
    }
}

void ZARN_HitchLog::OnCreated() {
    constexpr float kLeastLimit = 0.02f;
    // The default of 200 ms gives 0.2 s; 10 ms would be raised to 0.02 s.
    LIMIT_S = std::max(SlowFrameMilliseconds() / 1000, kLeastLimit);
}

void ZARN_HitchLog::OnLog(const Log::Entry& entry) {
    constexpr int kLongest = 110;
    if (std::this_thread::get_id() != mainThread_ || busy) {
        return;
    }
    std::string line =
        fmt::format("{}ms {}", Format::Number(MachineMilliseconds() - frameStart, "0"),
                    Unicode::Truncate(entry.message, kLongest));
    // A full list keeps its first 13 lines and overwrites the last. After 20 lines it holds 1 to
    // 13 and 20, with dropped at 6.
    if (Count(msgs) == KEEP) {
        ++dropped;
        msgs.back() = std::move(line);
    } else {
        msgs.push_back(std::move(line));
    }
}

void ZARN_HitchLog::Update() {
    const double milliseconds = MachineMilliseconds() - frameStart;
    if (frameStart > 0 && milliseconds > LIMIT_S * 1000.0) {
        Report(milliseconds);
    }
    msgs.clear();
    dropped = 0;
    // Read anew: the next frame does not pay for the report.
    frameStart = MachineMilliseconds();
}

void ZARN_HitchLog::Report(double milliseconds) {
    const std::string head =
        fmt::format("[HITCH] {} ms | t={}s | {} dong log", Format::Number(milliseconds, "0"),
                    Format::Number(Time::Real(), "0.0"), dropped + Count(msgs));
    if (dropped > 0) {
        msgs.push_back(fmt::format("(bo qua {} dong giua)", dropped));
    }
    // While busy is set, OnLog ignores the report's own lines and leaves msgs unchanged as it is
    // read.
    busy = true;
    Log::Report(head, "    ", msgs);
    busy = false;
}

}  // namespace Orvessa::Keepwright
