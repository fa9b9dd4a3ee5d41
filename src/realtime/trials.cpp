/*
 * Runs timed trials of a match: it cuts the link at given seconds, takes pictures and ends with a
 * summary in the log. ReadOptions fills the plan, and Tick compares it with the seconds since the
 * first entry. Counters remember which steps are done.
 */
#include "realtime/trials.hpp"

#include <filesystem>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "net/client.hpp"
#include "realtime/client_log.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The seconds at which pictures are taken, and how many more follow in a burst.
constexpr TextOption PicturesAt{"-zarnmpshots", "20,45,70"};
constexpr NumberOption BurstPictures{"-zarnmpburst"};

// The burst takes a picture on frames divisible by 4: from frame 2000 on, 2000, 2004, 2008.
constexpr double kBurstFrom = 33.0;  // seconds
constexpr int kBurstGap = 4;         // frames

/// The numbers of a comma-separated list; whatever is none is left out.
std::vector<float> Numbers(std::string_view list) {
    std::vector<float> numbers;
    for (const std::string& word : Strings::Split(list, ',')) {
        if (const auto number = Parse::Float(Strings::Trim(word))) {
            numbers.push_back(*number);
        }
    }
    return numbers;
}

/// Saves a picture of this frame, once it is drawn.
Steps SavePicture(std::string name) {
    // The name is passed by value, because the coroutine goes on after its caller has returned.
    co_await EndOfFrame();
    // Without an output folder no picture is saved.
    if (const std::string folder = TestRun::OutputFolder(); !folder.empty()) {
        Graphics::CaptureScreen().Save(std::filesystem::path(folder) / name);
    }
}

}  // namespace

void MpTrials::ReadOptions() {
    TestSec = Length();
    Drops = Numbers(CutsAt());
    // A cut at 0 or earlier counts as none.
    std::erase_if(Drops, [](float seconds) { return seconds <= 0.0f; });
}

void MpTrials::Tick(ZARN_MpLab& lab) {
    const double seconds = (ZARN_MpLab::Now() - ZARN_MpLab::firstEnterMs) / 1000.0;
    CutLink(lab, seconds);
    // A length of 0 means no end, and TestDone keeps the summary from being written twice.
    if (TestSec > 0.0f && seconds >= TestSec && !TestDone) {
        Finish(lab);
    }
    if (ZARN_Device::TestMode()) {
        TakePictures(lab, seconds);
    }
}

void MpTrials::CutLink(ZARN_MpLab& lab, double seconds) {
    // Cuts go in the order of the list, one a call, and wait until the link is joined. With
    // "30,10" the 10 therefore waits for the 30.
    if (InRange(dropsDone, Drops) && seconds >= Drops[dropsDone] && lab.link.joined) {
        ++dropsDone;
        lab.log.L("DROPTEST," + F(lab.SrvNow()));
        Client::instance()->Disconnect();
    }
}

void MpTrials::TakePictures(ZARN_MpLab& lab, double seconds) {
    // Read on the first call and kept for the whole run.
    static const std::vector<float> shotAt = Numbers(PicturesAt());
    static const int burst = ToInt(BurstPictures());
    if (InRange(shots, shotAt) && seconds >= shotAt[shots]) {
        // The counter is both the place in the list and the name: the picture at 20 seconds is
        // mp_shot_0.png.
        lab.Run(SavePicture(fmt::format("mp_shot_{}.png", shots++)));
    }
    if (seconds >= kBurstFrom && Time::FrameCount() % kBurstGap == 0 && burstN < burst) {
        lab.Run(SavePicture(fmt::format("burst_{:02}.png", burstN++)));
    }
}

void MpTrials::Finish(ZARN_MpLab& lab) {
    TestDone = true;
    const MpSnapshotGaps& gaps = lab.gaps;
    const MpPredictor& hero = lab.hero;
    Summary = fmt::format(
        "snaps {} tick_gaps {} corrections {} big(>0.3m) {} resyncs {} teleports {} "
        "extrap_frames {} reconnects {} rtt_min {} snap_gap_p95 {} max {} score {}:{}",
        gaps.snaps, gaps.tickGaps, hero.corrections, hero.bigCorrections, hero.resyncs,
        lab.motion.teleports, lab.motion.extrapFrames, lab.link.reconnects, F(lab.clock.rttMin),
        F(Percentile(gaps.snapGaps, 0.95f)), F(gaps.snapGapMax), lab.entities.objective.score0,
        lab.entities.objective.score1);
    // Underscores keep the summary one word in its log line.
    lab.log.L("SUMMARY," + F(lab.SrvNow()) + "," + Strings::Replace(Summary, " ", "_"));
    lab.log.FlushLog(/*force=*/true, lab.link.joined);
    Log::Info("[MP] KET THUC THU: {}", Summary);
}

}  // namespace Orvessa::Keepwright
