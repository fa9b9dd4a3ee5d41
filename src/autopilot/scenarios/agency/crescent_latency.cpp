/*
 * Measures the crescent over a series of casts in one battle. One trial is shared by the whole
 * series: a cast is prepared, pressed and left to play out, the third is followed by a cast forced
 * during the cooldown, and the fifth by six presses in six frames. Both extra tests compare counts
 * from before and after, so that earlier casts do not enter their figures.
 */
#include "autopilot/scenarios/agency/crescent_trial.hpp"
#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"

namespace Orvessa::Keepwright {
namespace {

/// During the cooldown the server refuses the cast, and the figure gives up the swing that it has
/// begun for it.
Steps RefusedCast(Autopilot& run, CrescentTrial& trial) {
    // With the 0.35 s already waited in Cast, the forced cast leaves about 3 s after the press, so
    // the cooldown has to be longer than that for a refusal to be seen.
    co_await Seconds(2.6f);
    trial.film.Mark("SK24_REJECT_TEST");
    const CrescentCounts before = trial.Counts();
    trial.Force();
    run.L("SK24LAT reject-test: gui thang khi dang hoi chieu");
    co_await Seconds(3);
    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SK24LAT reject-test: server tu choi +{} | release them {} (phai 0) | huy du doan {} (phai "
        "1)",
        since.refused, since.released, since.cancelled);
}

Steps SixPresses(Autopilot& run, CrescentTrial& trial) {
    // The fifth cast has just spent the skill, so the burst has to wait until it is ready again.
    co_await McWaitReady(trial.slot, 15);
    trial.film.Mark("SK24_SPAM_TEST");
    const CrescentCounts before = trial.Counts();
    co_await trial.PressEachFrame(6);
    co_await Seconds(3.5f);
    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SK24LAT spam: 6 lan bam -> gui {} | server nhan {} | release {} | lan trung chieu (sim) "
        "{}",
        since.sent, since.accepted, since.released, since.hits);
}

Steps Cast(Autopilot& run, CrescentTrial& trial, int number) {
    co_await trial.Prepare();
    trial.film.Mark(fmt::format("SK24_CAST_{}", number));
    run.L("SK24LAT cast {}: {}", number, trial.Press() ? "GUI" : "BI CHAN TAI CLIENT");
    co_await Seconds(0.35f);
    if (number == 3) {
        co_await RefusedCast(run, trial);
    } else if (number == 5) {
        co_await SixPresses(run, trial);
    }
    co_await Seconds(2);
}

}  // namespace

Steps Sk24LatBattle(Autopilot& run, Data::Unit hero) {
    // A value of 4 plays the refused cast but not the six presses, which need at least five casts.
    const int casts = ToInt(run.NumberOption("-zarnsk24latn", 8));
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    CrescentTrial trial(run, hero, "SK24LAT");
    co_await Seconds(2);

    const int sentBefore = trial.Counts().sent;
    for (int number = 1; number <= casts && !Probe::McOver(); ++number) {
        co_await Cast(run, trial, number);
    }
    co_await trial.End();
    const CrescentCounts all = trial.Counts();
    run.L(
        "SK24LAT xong: gui {} | server nhan {} tu choi {} | release {} huy {} cham {} | Pha Gioi "
        "tu dung {} (phai 0)",
        all.sent - sentBefore, all.accepted, all.refused, all.released, all.cancelled, all.impacts,
        trial.AutoCasts());
}

}  // namespace Orvessa::Keepwright
