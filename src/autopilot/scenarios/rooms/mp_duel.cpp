/*
 * Plays a timed duel in a real-time room, or hands over to one of three other phases when an
 * option asks for it. Each way starts from the home screen. The duel is over when the trial
 * reports itself done or patience runs out; the audit then logs and pictures home after the room.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "realtime/log/trials.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/party.hpp"
#include "world3d/city/planar_shadow.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne WatchesIcon{"-zarnbfhome"};
constexpr OnWhenOne RegistersForBattle{"-zarnbfqueue"};

}  // namespace

Steps RunMpDuel(Autopilot& run) {
    constexpr float kPatience = 180.0f;  // seconds beyond the length of the trial
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Autopilot::Settle(2);
    // The options are asked in this order and each branch returns, so the first one set wins.
    if (ZARN_MpParty::TestsQueue()) {
        co_await PlayFromQueue(run);
        co_return;
    }
    if (WatchesIcon()) {
        co_await WatchBattlefieldIcon(run);
        co_return;
    }
    if (RegistersForBattle()) {
        co_await PlayRegisteredBattle(run);
        co_return;
    }

    const bool bot = ZARN_MpLab::PlaysBot.Or(true);
    ZARN_MpLab::Enter(bot, /*world=*/false);
    run.L("MP: vao phong thu dau (bot {:d}, {} s, drop '{}')", bot,
          Format::Number(MpTrials::Length()), MpTrials::CutsAt());
    const float trial = ExpectedLength();
    const float start = Time::Real();
    // With the default length of 120 seconds the loop gives up after 300, so a trial that never
    // reports cannot hang the phase.
    while (!MpTrials::TestDone && Time::Real() - start < trial + kPatience) {
        co_await Autopilot::Settle(1);
    }
    run.L("MP: {} {}", MpTrials::TestDone ? "XONG" : "HET GIO", MpTrials::Summary);
    co_await Autopilot::Settle(2);
    ZARN_MpLab::Exit();
    co_await AfterExitAudit(run);
}

Steps AfterExitAudit(Autopilot& run) {
    int look = 0;
    // The pauses add up: the looks come after 1, 3 and 6 seconds of settling, plus the time the
    // pictures take.
    for (const float pause : {1.0f, 2.0f, 3.0f}) {
        co_await Autopilot::Settle(pause);
        ++look;
        run.L("EXIT2D {}: {}", look, ZARN_W3DShadow::Census2D());
        co_await run.Shot(fmt::format("EXIT_HOME_{}", look));
    }
}

}  // namespace Orvessa::Keepwright
