// Nothing burns in a town that nobody attacks.
#include "autopilot/driver/slowed_clock.hpp"
#include "autopilot/scenarios/audits/fire_census.hpp"
#include "autopilot/scenarios/audits/fire_steps.hpp"
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Leaves a burning town for the next one, which must not have caught its fire.
Steps CheckNextTown(Autopilot& run, Tally& checks) {
    const Handle<UI_Battle> battle = UI_Battle::instanse;
    const Handle<Button> next = Shown("next", battle->ZarnNextButton());
    if (!OpponentLoaded() || !IsOnOffer(next)) {
        run.L("FIRE_IDLE_F: khong co nut KE TIEP (bo qua)");
        co_return;
    }
    if (const auto burnables = ZARN_W3DCity::TestBurnables(); !burnables.empty()) {
        ZARN_BuildingBurn::Of(burnables.front()).lit = true;
    }
    const std::int64_t left = battle->session.target;
    co_await PbClick(run, next, "ke_tiep");
    co_await run.Wait(
        [=] {
            return OpponentLoaded() && battle->session.target != left &&
                   !ZARN_W3DCity::TestBurnables().empty();
        },
        Driver::Patience(20), "can cu moi", /*fatal=*/false);
    co_await Seconds(4);
    checks.FaRes("FIRE_IDLE_F", ZARN_BuildingBurn::LitCount() == 0,
                 "sang can cu khac -> " + FiCount().Text());
    co_await run.Shot("FIRE_IDLE_F");
}

/// A minute in which nothing may burn.
struct QuietMinute {
    std::string_view id;
    std::string_view during;   ///< in the line of each sample
    std::string_view what;     ///< in the line of the verdict
    std::string_view samples;  ///< after the number of bad ones
};
constexpr QuietMinute kScouting{"A", "", "khong danh 60 s", " lan co lua that"};
constexpr QuietMinute kIdleBattle{"A2", " (tran, khong tha quan)", "tran khong tha quan 60 s", ""};

Steps WatchMinute(Autopilot& run, Tally& checks, QuietMinute minute) {
    constexpr int kFirst = 5;
    constexpr int kPause = 15;
    int bad = 0;
    for (int sample = 0; sample < 4; ++sample) {
        co_await Seconds(sample == 0 ? kFirst : kPause);
        const FireCensus census = FiCount();
        run.L("FIRE_IDLE {} t={}s{}: {}", minute.id, kFirst + sample * kPause, minute.during,
              census.Text());
        bad += census.IsQuiet() ? 0 : 1;
        co_await run.Shot(fmt::format("FIRE_IDLE_{}_{}", minute.id, sample));
    }
    run.L("FIRE_IDLE_{}: {} -> {}{}", minute.id, minute.what, checks.Count(bad == 0),
          bad == 0 ? "" : fmt::format(" ({}{})", bad, minute.samples));
}

}  // namespace

Steps RunFireIdle(Autopilot& run) {
    Tally checks(run);
    {
        const SlowedClock slowed(1);  // or a stall could use up the countdown, and the next button
        co_await ScoutTown(run);
        co_await Seconds(3);
        co_await CheckNextTown(run, checks);
    }
    co_await WatchMinute(run, checks, kScouting);
    if (co_await PbStart(run)) {
        co_await WatchMinute(run, checks, kIdleBattle);
    }
    co_await PbEndAndClose(run, "fire_idle");
    checks.Score("FIRE_IDLE_RESULT");
}

}  // namespace Orvessa::Keepwright
