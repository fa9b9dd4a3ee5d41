/*
 * Runs a fixed list of scenes one after another, times their frames and writes the rows as JSON. A
 * PerfScene is data: a set-up function fills a PerfStage with figures, and up to two timed plays
 * act on that stage while Sample measures. Perf wraps this with clearing, settling frames and the
 * counts taken afterwards, and PerfAll gathers the rows. The baseline scenes set up the same
 * figures as a scene with effects, so the two can be compared for what the effects cost.
 */
#include "devtools/effect_lab/perf_report.hpp"

#include <algorithm>
#include <array>
#include <numeric>

#include "core/files.hpp"
#include "core/periodic.hpp"
#include "data/json.hpp"
#include "devtools/effect_lab/crowd.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/stages.hpp"
#include "effects/vfx.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "realtime/client_log.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The stage of one measurement.
struct PerfStage {
    Lab& lab;
    LabTroops casters{};
    LabTroops targets{};
    int perfK = 0;  ///< turns through casters, targets and skills
};

/// What a measured scene plays again and again.
struct PerfPlay {
    float every = 0;  ///< seconds of game time
    void (*play)(PerfStage& stage) = nullptr;
};

struct PerfScene {
    std::string_view name;
    float seconds;
    void (*setUp)(PerfStage& stage);
    // An unused place has no play function, and Sample passes over it.
    std::array<PerfPlay, 2> plays{};
};

constexpr std::string_view kWard = "VFX_ALAHAN_AURA_01";

std::string_view Skill(int number) {
    return kLabSkills[number % kLabSkills.size()];
}

/// Pairs of a caster and its target, in columns of five.
template <int n>
void SetupDuel(PerfStage& stage) {
    stage.lab.stage.SetCam({0, 0.8f}, 3.4f);
    for (int i = 0; i < n; ++i) {
        const Vec2 cell = CellOf(i, 5);
        // Cell (0, 0) puts the caster at (-3.6, -1.6) and its target at (-1.3, -1.7); neighbouring
        // cells lie 3.8 apart across and 0.8 apart upward.
        const Vec2 at(cell.y * 3.8f - 3.6f, cell.x * 0.8f - 1.6f);
        stage.casters.push_back(
            stage.lab.stage.Char({.visual = i % 2 == 0 ? LabCast::kSabreHero : LabCast::kSwordHero,
                                  .at = at,
                                  .facing = at + Vec2(2.5f, 0),
                                  .scale = 1.1f}));
        stage.targets.push_back(stage.lab.stage.Char(
            {.visual = LabCast::kSwordsman, .at = at + Vec2(2.3f, -0.1f), .facing = at}));
    }
}

/// Troops that stand, each with a status.
void SetupStatuses(PerfStage& stage) {
    constexpr int n = 30;
    stage.lab.stage.SetCam({0, 0.8f}, 3.4f);
    for (int i = 0; i < n; ++i) {
        const Vec2 at = CellOf(i, 8) * Vec2(1.25f, 0.9f) - Vec2(4.5f, 1.8f);
        const auto troop = stage.lab.stage.Char({.visual = LabCast::kSwordsman,
                                                 .at = at,
                                                 .facing = at + Vec2(1, 0),
                                                 .scale = 0.9f,
                                                 .loop = SpriteAction::kWalk});
        // It stands still at speed 0, but the component makes Perf count it among the troops.
        troop->GetNode()->Add<LabWalker>(Vec2(0));
        Afflict(troop, i);
    }
}

// Puts up buildings, 40 walkers and 6 casters, with no effects. SetupHeavy starts from the same
// field, so a change here alters both heavy scenes alike.
void SetupHeavyNoVfx(PerfStage& stage) {
    constexpr int kTroops = 40;
    constexpr int kCasters = 6;
    Lab& lab = stage.lab;
    lab.stage.SetCam({0, 0.8f}, 3.6f);
    lab.stage.Static("TEMP_VY_TOWNHALL_T2", {2.6f, 1.8f});
    lab.stage.Static("TEMP_VY_ARCHERTOWER_T1", {-2.8f, 2.2f});
    for (int i = 0; i < kTroops; ++i) {
        const Vec2 at = CellOf(i, 10) * Vec2(1, 0.7f) - Vec2(5, 2.2f);
        stage.targets.push_back(PlaceWalker(lab, i, at, {0.05f, 0.02f}));
    }
    for (int i = 0; i < kCasters; ++i) {
        const Vec2 at(static_cast<float>(i) * 1.3f - 3, static_cast<float>(i % 2) * 0.4f + 1.4f);
        stage.casters.push_back(
            lab.stage.Char({.visual = i % 2 == 0 ? LabCast::kGeneral : LabCast::kSwordHero,
                            .at = at,
                            .facing = {0, -1},
                            .scale = 1.1f}));
    }
}

void SetupHeavy(PerfStage& stage) {
    constexpr int kAfflicted = 30;
    SetupHeavyNoVfx(stage);
    ZARN_Vfx::Aura(kWard, stage.casters.front());
    // Indexes the targets directly, so kAfflicted must not exceed the 40 troops that
    // SetupHeavyNoVfx places.
    for (int i = 0; i < kAfflicted; ++i) {
        Afflict(stage.targets[i], i);
    }
}

void Play(std::string_view profile, Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target,
          bool applyStatus = true) {
    ZARN_Vfx::PlaySkill(
        profile,
        {.caster = caster, .target = target, .at = target->Feet(), .applyStatus = applyStatus});
}

void PlayPalm(PerfStage& stage) {
    Play("VFX_PALM_FIRE_01", stage.casters.front(), stage.targets.front());
}

void PlayAll(PerfStage& stage) {
    // Pairs caster and target by index, which needs at least as many targets as casters; SetupDuel
    // places them in equal numbers.
    for (int i = 0; i < Count(stage.casters); ++i) {
        Play(Skill(i), stage.casters[i], stage.targets[i]);
    }
}

// Moves on by one caster and one skill a call and spreads the targets. With 6 casters and 40
// targets, the first call makes perfK 1, so casters 1 to 4 play at targets 3, 7, 11 and 15.
void PlayFour(PerfStage& stage) {
    const int casters = Count(stage.casters);
    const int targets = Count(stage.targets);
    ++stage.perfK;
    for (int i = 0; i < 4; ++i) {
        const int a = i + stage.perfK;
        const int c = a % casters;
        Play(Skill(a), stage.casters[c], stage.targets[(i + 3 * c) % targets],
             /*applyStatus=*/false);
    }
}

// Does not advance perfK itself: the target changes as PlayFour counts on.
void TurnBlowBack(PerfStage& stage) {
    ZARN_Vfx::Reflect(kWard, stage.casters.front(),
                      stage.targets[stage.perfK % Count(stage.targets)]);
}

std::span<const PerfScene> PerfScenes() {
    // Static, because the returned span points into it.
    static constexpr PerfScene kScenes[] = {
        {"baseline_no_vfx_1caster", 4, SetupDuel<1>},
        {"single_vfx_palm_loop", 5, SetupDuel<1>, {{{1, PlayPalm}}}},
        {"10_simultaneous_vfx", 6, SetupDuel<10>, {{{1.2f, PlayAll}}}},
        {"30_status_effects", 6, SetupStatuses},
        {"heavy_battle_representative", 8, SetupHeavy, {{{0.5f, PlayFour}, {0.7f, TurnBlowBack}}}},
        {"heavy_battle_baseline_no_vfx", 6, SetupHeavyNoVfx},
    };
    return kScenes;
}

constexpr std::int64_t kKilobyte = 1024;

int LiveStatuses() {
    return static_cast<int>(std::ranges::count_if(
        FindAll<ZARN_VfxStatus>(), [](const auto& status) { return status->Alive(); }));
}

/// `frameTimes` are milliseconds, and `elapsed` the seconds of the whole sample.
void SumUp(PerfRow& row, const std::vector<float>& frameTimes, float elapsed) {
    row.frames = Count(frameTimes);
    const float sum = std::accumulate(frameTimes.begin(), frameTimes.end(), 0.0f);
    // With no frames the sum is 0, and dividing by 1 gives an average of 0.
    row.avgMs = sum / static_cast<float>(std::max(row.frames, 1));
    row.p95Ms = Percentile(frameTimes, 0.95f);
    row.maxMs = Percentile(frameTimes, 1);
    row.fps = static_cast<float>(row.frames) / elapsed;
    // Growth of 2048 KB in 4 seconds gives 512; the lower bound keeps a very short sample from
    // dividing by almost nothing.
    row.allocKBPerSec = ToInt(static_cast<float>(row.monoDeltaKB) / std::max(elapsed, 0.01f));
}

/// Plays a scene that is set up, and measures every frame of it.
StepsOf<PerfRow> Sample(PerfStage stage, PerfScene scene) {
    PerfRow row{.scene = std::string(scene.name)};
    std::array<Periodic, 2> timers{Periodic{scene.plays[0].every}, Periodic{scene.plays[1].every}};
    std::vector<float> frameTimes;
    const std::int64_t heap = AllocatedBytes();
    const float started = Time::Real();
    // The length is in real time, while the plays fall due in game time.
    while (Time::Real() - started < scene.seconds) {
        for (std::size_t i = 0; i < timers.size(); ++i) {
            if (scene.plays[i].play && timers[i].IsDue(Time::Now())) {
                scene.plays[i].play(stage);
            }
        }
        co_await NextFrame();
        frameTimes.push_back(Time::UnscaledDelta() * 1000);
        row.peakParticles = std::max(row.peakParticles, ZARN_VfxPool::Particles());
        row.peakActiveModules = std::max(row.peakActiveModules, ZARN_VfxPool::ActiveCount());
    }
    const float elapsed = Time::Real() - started;
    row.monoDeltaKB = (AllocatedBytes() - heap) / kKilobyte;
    SumUp(row, frameTimes, elapsed);
    co_return row;
}

StepsOf<PerfRow> Perf(Lab& lab, PerfScene scene) {
    constexpr int kSettlingFrames = 20;
    // The order matters: the old scene goes, a frame passes, the new one is set up, and 20 frames
    // run before the measuring, so the cost of setting up stays out of the sample.
    lab.stage.Clear();
    co_await NextFrame();
    PerfStage stage{.lab = lab};
    scene.setUp(stage);
    for (int frame = 0; frame < kSettlingFrames; ++frame) {
        co_await NextFrame();
    }
    PerfRow row = co_await Sample(std::move(stage), scene);
    // Counted before the next scene's Clear, while the stage is still full.
    row.pooledObjects = ZARN_VfxPool::Objects();
    row.statuses = LiveStatuses();
    row.troops = Count(FindAll<LabWalker>());
    // One log line a scene, so finished rows remain even if the report cannot be written.
    lab.log.L("PERF {}", Data::ToJson(row));
    co_return row;
}

/// Frames then take as long as their work.
void RunFreely() {
    Time::SetCaptureStep(0);
    Application::verticalSync = false;
    Application::targetFrameRate = -1;
}

}  // namespace

StepsOf<bool> PerfAll(Lab& lab) {
    // Has to come before the first scene, or vertical sync and a frame limit would stretch the
    // frame times.
    RunFreely();
    PerfDoc report{.gpu = Platform().graphicsDevice,
                   .cpu = Platform().processor,
                   .engine = std::string(Application::Version()),
                   .res = fmt::format("{}x{}", Screen::Width(), Screen::Height())};
    for (const PerfScene& scene : PerfScenes()) {
        // Waiting for each row keeps the scenes apart; together they take at least 35 seconds of
        // real time, besides the settling frames.
        report.rows.push_back(co_await Perf(lab, scene));
    }
    co_return Files::WriteText(lab.outDir / "PERF_RAW.json",
                               Data::ToJson(report, Data::JsonLayout::Pretty));
}

}  // namespace Orvessa::Keepwright
