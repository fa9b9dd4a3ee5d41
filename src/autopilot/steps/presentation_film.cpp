/*
 * Films a phase frame by frame and writes its traces as CSV files. PresentationFilm starts
 * PaCapture beside the caller and shares a Reel with it: the owner names the event and clears the
 * flag, while the capture reads both and saves its table once the loop ends. FrameGrabber has no
 * table; DfCapture runs on and takes pictures while `dfCap` is set.
 */
#include "autopilot/steps/presentation_film.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "combat/agency.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The table alone: no pictures, and the clock runs as it did.
constexpr OnWhenOne OnlyTable{"-zarnpanocap"};

// The order has to match the arguments in HeroRow, which fill these thirteen columns by position.
constexpr std::string_view kColumns =
    "fi,t,event,hero_x,hero_y,target,intent,goal,manual,moving,player_cmds,auto_targets,"
    "auto_casts\n";

/// Nothing without a hero.
std::string HeroRow(int frame, float elapsed, std::string_view event) {
    const Battle::Unit* hero = Probe::HeroU();
    // A frame without a hero leaves a gap in the table: if only frame 5 has none, the rows go from
    // 4 to 6, and the numbers still match the pictures.
    if (hero == nullptr) {
        return "";
    }
    const Sim::Statistics& stats = Probe::Sim()->stats;
    return fmt::format(
        "{},{},{},{},{},{},{},{:d},{:d},{:d},{},{},{}\n", frame, Format::Number(elapsed, "0.000"),
        event, Format::Number(hero->position.x, "0.00"), Format::Number(hero->position.y, "0.00"),
        hero->target, hero->zarnIntentB, hero->zarnHasGoal, hero->zarnManual, hero->moving,
        ZARN_Agency::decisions.PlayerCmds, stats.zarnHeroAutoTargets, stats.zarnAutoCasts);
}

void SaveTrace(Autopilot& run, std::string_view kind, std::string_view text) {
    run.Save(run.PathFor(fmt::format("{}_{}.csv", kind, run.phase)), text);
}

}  // namespace

PresentationFilm::PresentationFilm(Autopilot& run) {
    // The capture gets its own share of the reel, since it still reads the flag after the film
    // object is gone.
    run.Run(PaCapture(run, reel_));
}

Steps PresentationFilm::End() {
    reel_->paCap = false;
    // Gives the capture time to see the flag and save the table; at a thirtieth of a second, this
    // is about six frames.
    co_await Seconds(0.2f);
}

Steps PresentationFilm::PaCapture(Autopilot& run, std::shared_ptr<const Reel> reel) {
    constexpr float kStep = 1.0f / 30;
    const std::filesystem::path folder = run.PathFor("cap_" + run.phase);
    FrameSeries pictures(folder, {.digits = 4, .jpegQuality = 82});
    // An empty step stands for the table alone: the clock is not fixed, and the loop below takes
    // no pictures.
    const std::optional<FixedStep> step =
        OnlyTable() ? std::nullopt : std::optional<FixedStep>(std::in_place, kStep);
    const float began = Time::Now();
    std::string table(kColumns);
    // The flag is tested before the wait for the frame's end, so a frame under way when it is
    // cleared is still recorded.
    for (int frame = 0; reel->paCap; ++frame) {
        co_await EndOfFrame();
        if (step) {
            run.Capture(pictures);
        }
        if (frame == 0) {
            ZARN_AudioMix::Trace("#FRAME0", /*volume=*/0, /*pitch=*/1);
        }
        table += HeroRow(frame, Time::Now() - began, reel->paEv);
    }
    run.Save(folder / "frames.csv", table);
}

void SaveLatencies(Autopilot& run) {
    SaveTrace(run, "latency", "stage,seq,type,frame,time,utc\n" + ZARN_Agency::LatLog);
}

void SaveCrescentLog(Autopilot& run) {
    SaveTrace(run, "sk24", CrescentStats::Sk24Log.Text());
}

void SaveSliceTrace(Autopilot& run) {
    SaveTrace(run, "slice", SliceCsv.Text());
}

FrameGrabber::FrameGrabber(Autopilot& run, std::string_view name)
    : run_(run),
      series_(run.PathFor(fmt::format("cap_{}", name)), {.digits = 5, .jpegQuality = 85}) {}

void FrameGrabber::DfMark(std::string_view seg) const {
    run_.L("DF {} | frame {}", seg, dfFrame());
}

Steps DfCapture(std::shared_ptr<FrameGrabber> film) {
    constexpr float kStep = 1.0f / 30;
    // Lives as long as the coroutine, so the step stays fixed even while `dfCap` is off.
    const FixedStep step(kStep);
    while (true) {
        // Waiting comes before the test of `dfCap`, so the loop gives way once a frame even when
        // nothing is saved.
        co_await EndOfFrame();
        if (!film->dfCap) {
            continue;
        }
        // Tested before the capture, while the count is still 0, so the mark goes with the first
        // picture and not with the start of the coroutine.
        if (film->dfFrame() == 0) {
            ZARN_AudioMix::Trace("#FRAME0", /*volume=*/0, /*pitch=*/1);
        }
        film->run_.Capture(film->series_);
    }
}

}  // namespace Orvessa::Keepwright
