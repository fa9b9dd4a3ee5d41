#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/client/memory_log.hpp"
#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/steps/raid.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "engine/platform/memory.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/time.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::int64_t kMegabyte = 1 << 20;
constexpr float kTimedSeconds = 15;
constexpr float kSkirmishSeconds = 3;
/// For shaders to compile, and for what is left of a battle to fade.
constexpr float kSettleSeconds = 3;

UI_Battle& Raid() {
    return *UI_Battle::instanse;
}

Steps TimeFrames(Autopilot& run, std::string place) {
    co_await RealSeconds(kSettleSeconds);
    const Handle<ZARN_PerfProbe> probe = ZARN_PerfProbe::Begin(place);
    const int firstFrame = Time::FrameCount();
    const double began = Clock::MachineSeconds();
    co_await RealSeconds(kTimedSeconds);
    const double rate = (Time::FrameCount() - firstFrame) / (Clock::MachineSeconds() - began);
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    run.L("{}: {:.1f} frames a second, {} draws, {} triangles", place, rate, frame.draws,
          frame.triangles);
    run.L("PERF {}", probe->End(run.outDir));
    LogMemory(run, place);
}

/// One of each card in turn, where the camera looks. The first starts the battle.
Steps Deploy(Autopilot& run, int count) {
    constexpr int kRow = 14;
    int column = kRow;
    while (!Raid().Sim()->CanAddUnit(column, kRow)) {
        --column;
    }
    for (int turn = 0; count > 0 && Raid().bar.HaveUnitLeftToPlace(); ++turn) {
        Raid().UnitSelected(Raid().bar.units[turn % Count(Raid().bar.units)]->id);
        if (Raid().bar.Selected()) {
            Raid().PlaceUnit(column, kRow);
            --count;
        }
        if (!Raid().IsRunning()) {
            co_await run.Require([] { return Raid().IsRunning(); }, 20, "the battle starts");
        }
    }
}

Steps StartRaid(Autopilot& run, int troops) {
    co_await PbFind(run, "measure");
    co_await run.Require(OpponentLoaded, 20, "an opponent");
    co_await Deploy(run, troops);
}

Steps GoHome(Autopilot& run) {
    Raid().Surrender();
    co_await run.Require([] { return Raid()._endPanel->ActiveInHierarchy(); }, 20, "the result");
    run.Click(Raid()._okButton, "home");
    co_await run.Require(Autopilot::Home, 20, "home");
    co_await RealSeconds(kSettleSeconds);
    // On a busy machine that wait can end in the very frame that rebuilds the town, when the
    // raid's objects are still there to be counted.
    co_await NextFrame();
}

}  // namespace

Steps Measure(Autopilot& run) {
    constexpr int kHeroAndOneTroop = 2;
    const int rounds = ToInt(run.NumberOption("-zarnrounds", 20));

    co_await TimeFrames(run, "home");
    // The whole army, but for one troop for each later round.
    co_await StartRaid(run, Count(Player::instanse->data.units) - rounds);
    co_await TimeFrames(run, "raid");
    co_await GoHome(run);
    for (int round = 1; round <= rounds; ++round) {
        co_await StartRaid(run, kHeroAndOneTroop);
        co_await RealSeconds(kSkirmishSeconds);
        co_await GoHome(run);
        LogMemory(run, fmt::format("round {}", round));
    }
    run.L("peak: resident {} MB", PeakResidentBytes() / kMegabyte);
}

}  // namespace Orvessa::Keepwright
