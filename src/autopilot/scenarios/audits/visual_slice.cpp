/*
 * Holds two measurements. RunVisualSlice starts a small battle and lets SliceWatch photograph it
 * while timing frames, then logs mean, 95th percentile and worst. RunGcRate adds up how much the
 * heap grows from frame to frame over a minute, in town or at the tower. In both, preparation and
 * waits come before the measuring object is built, because its starting values are read at
 * construction.
 */
#include <algorithm>
#include <array>
#include <numeric>

#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/verdict.hpp"
#include "core/clock.hpp"
#include "core/unicode.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Begins the names of the pictures, and names the measurement.
constexpr TextOption Tag{"-zarntag", "before"};

// Game seconds since the troops stand.
constexpr float kTimedFrom = 1;
// With kTimedFrom it bounds a window of ten game seconds, both ends excluded.
constexpr float kTimedTo = 11;
constexpr float kFullFight = 5;
constexpr float kEnd = 16;

/// The hero's skills but the first, which is cast too often to tell anything.
constexpr std::array kWatchedSlots{1, 2, 3};

/// What is filmed and measured of the fight.
class SliceWatch {
public:
    SliceWatch(Autopilot& run, std::string tag) : run_(run), tag_(std::move(tag)) {}

    Steps Watch() {
        // Ends at kEnd at the latest, or sooner once the simulation is gone, or once both pictures
        // are taken and the timed window has passed.
        while (Elapsed() < kEnd && Probe::Sim() && !IsDone()) {
            if (!full_ && Elapsed() >= kFullFight) {
                co_await ShowFullFight();
            }
            // A cast is looked for only after the full-fight picture, and only until one has been
            // shown; -1 stands for none.
            if (const int slot = full_ && !cast_ ? NewlyCast() : -1; slot >= 0) {
                co_await ShowCast(slot);
            }
            // The pictures are awaited outside this step, so the time they take does not enter the
            // frame times.
            co_await TimeFrame();
        }
    }

    void Report() {
        constexpr std::int64_t kMegabyte = 1 << 20;
        // FrameAt relies on this order. With 600 frames the p95 is place 570, and place 600 is
        // held to 599, the slowest.
        std::ranges::sort(frames_);
        const std::size_t count = frames_.size();
        const float sum = std::accumulate(frames_.begin(), frames_.end(), 0.0f);
        const float mean = count > 0 ? sum / static_cast<float>(count) : 0;
        run_.L(
            "PERF {} | khung {} | trung binh {:.1f} ms ({:.0f} fps) | p95 {:.1f} ms | te nhat "
            "{:.1f} ms | bo nho cap {} MB | du tru {} MB | texture {} MB (driver) | "
            "SpriteRenderer {}",
            tag_, count, mean * 1000, mean > 0 ? 1 / mean : 0, FrameAt(count * 95 / 100) * 1000,
            FrameAt(count) * 1000, AllocatedBytes() / kMegabyte, ResidentBytes() / kMegabyte,
            GetRenderCounters().textureBytes / kMegabyte, FindAll<SpriteRenderer>().size());
    }

private:
    float Elapsed() const { return Time::Now() - began_; }
    bool IsDone() const { return full_ && cast_ && Elapsed() > kTimedTo; }

    /// By the machine's clock, whatever the game's does.
    Steps TimeFrame() {
        // Decided before the frame is awaited, so a frame that begins inside the window counts in
        // full even if it ends outside.
        const bool counts = Elapsed() > kTimedFrom && Elapsed() < kTimedTo;
        const double began = Clock::MachineSeconds();
        co_await NextFrame();
        if (counts) {
            frames_.push_back(static_cast<float>(Clock::MachineSeconds() - began));
        }
    }

    /// Of the sorted frames, held to the last; 0 without any.
    float FrameAt(std::size_t place) const {
        return frames_.empty() ? 0 : frames_[std::min(place, frames_.size() - 1)];
    }

    // Compares with the counts taken at construction, so earlier casts do not matter. If several
    // slots have risen, the first in kWatchedSlots wins. The result counts from 0: slot 2 is
    // logged as "o3".
    int NewlyCast() const {
        const auto found = std::ranges::find_if(
            kWatchedSlots, [this](int slot) { return Probe::C(slot) > castsBefore_[slot]; });
        return found == kWatchedSlots.end() ? -1 : *found;
    }

    Steps ShowFullFight() {
        full_ = true;
        const Vec2 hero = Probe::HeroScreen();
        // Measures the height from the opposite edge: on a screen 1080 high, a y of 300 is logged
        // as 780.
        run_.L("FULL t={:.2f} | nhan vat man hinh ({:.0f},{:.0f}) | {}", Elapsed(), hero.x,
               Screen::Height() - hero.y, CoStat());
        co_await run_.Shot(tag_ + "_FULL");
    }

    Steps ShowCast(int slot) {
        cast_ = true;
        co_await Seconds(0.35f);  // its effect unfolds
        run_.L("VFX o{} t={:.2f}", slot + 1, Elapsed());
        co_await run_.Shot(tag_ + "_VFX");
    }

    Autopilot& run_;
    const std::string tag_;
    // Game time zero for the whole watch, hence the object is built right after the troops are
    // deployed.
    const float began_ = Time::Now();
    // Indexed by slot, so it holds slot 0 as well although that one is not watched.
    const std::array<int, 4> castsBefore_{Probe::C(0), Probe::C(1), Probe::C(2), Probe::C(3)};
    std::vector<float> frames_;  ///< seconds each
    bool full_ = false;
    bool cast_ = false;
};

/// "tower" opens the tower's panel for the measurement.
constexpr TextOption MeasuredPlace{"-zarngcwhere"};

constexpr float kMeasuredSeconds = 60;
constexpr double kKilobyte = 1024;
constexpr double kMegabyte = kKilobyte * kKilobyte;

/// What the heap has gained from frame to frame. What it has lost in others is not taken off.
struct HeapGrowth {
    std::int64_t last = AllocatedBytes();
    std::int64_t bytes = 0;
    int frames = 0;

    void Count() {
        const std::int64_t now = AllocatedBytes();
        // Readings of 100, 130, 110 and 125 add 30, 0 and 15, giving 45 although the heap ended
        // only 25 higher. Moving last down after a drop is what lets the 15 count.
        bytes += std::max<std::int64_t>(0, now - last);
        last = now;
        ++frames;
    }
};

}  // namespace

Steps RunVisualSlice(Autopilot& run) {
    // The default tag "before" becomes "BEFORE", as in "BEFORE_PREBATTLE".
    const std::string tag = Unicode::ToUpper(Tag());
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await MarchOn(run, 1);
    co_await Seconds(1.5f);
    co_await Cam(run, Cell(22, 15), /*zoom=*/2, /*settle=*/1);
    co_await run.Shot(tag + "_PREBATTLE");

    co_await DeployHero(run, {22, 11});
    co_await DeployRows(Data::UnitID::barbarian, 2, {21, 10});
    SliceWatch watch(run, tag);
    co_await watch.Watch();
    watch.Report();

    co_await GiveUpAndGoHome(run);
}

Steps RunGcRate(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(8);
    if (MeasuredPlace() == "tower") {
        ZARN_Tower::Open();
        co_await Seconds(3);
    }
    // Built after the tower has opened, so the memory taken by opening it is not counted as
    // growth.
    HeapGrowth growth;
    const float began = Time::Real();
    while (Time::Real() - began < kMeasuredSeconds) {
        co_await NextFrame();
        growth.Count();
    }
    const double bytes = static_cast<double>(growth.bytes);
    // Nothing collects garbage here.
    run.L("RAC: {:.2f} MB/s | {:.1f} KB/khung | {} khung | GC 0 lan | heap mono {} MB",
          bytes / kMegabyte / (Time::Real() - began),
          bytes / kKilobyte / std::max(growth.frames, 1), growth.frames,
          static_cast<std::int64_t>(static_cast<double>(ResidentBytes()) / kMegabyte));
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
