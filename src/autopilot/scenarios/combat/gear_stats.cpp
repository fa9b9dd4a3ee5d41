/*
 * Fights one stage and reports the hero's critical and dodge chances next to what the client
 * simulation rolled. The chances are logged twice, from the town state and from the hero the
 * battle received, so the two can be compared. Fight places the hero, waits for a result within a
 * time limit and ends the battle if none came; the roll counts are then logged before the screen
 * is closed. The scenario finishes by quitting the application.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/arrival.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/time.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFightSeconds = 45;
constexpr float kShotAt = 12;

std::string StatStr(const std::optional<Data::Unit>& hero) {
    if (!hero) {
        return "-";
    }
    return fmt::format("{}% x{} | ne {}% | nhip danh {}", hero->zarnCritPct,
                       Format::Number(hero->zarnCritMul, "0.00"), hero->zarnDodgePct,
                       Format::Number(hero->attackSpeed, "0.000"));
}

Steps Fight(Autopilot& run) {
    run.L("tha Chuong Mon={}", Format::Bool(PlaceHero({3, 1})));
    co_await run.Wait(BattleStarted, 15, "tran bat dau", /*fatal=*/false);
    ZARN_SliceClient::lastResult.reset();
    // Taken before both waits, so they share one limit of 45 seconds; a result at second 9 ends
    // the first wait and skips the picture.
    const float began = Time::Now();
    co_await UntilOrAfter(kShotAt, HasResult);
    if (!HasResult()) {
        co_await run.Shot("gs_FIGHT");
    }
    co_await UntilOrAfter(began + kFightSeconds - Time::Now(), HasResult);
    co_await EndUnlessJudged(run);
}

void LogRolls(Autopilot& run) {
    const auto battle = Probe::Sim();
    // With no simulation to read, a dash is logged in place of the counts.
    if (!battle) {
        run.L("CLIENT SIM: -");
        return;
    }
    const Sim::Statistics& stats = battle->stats;
    run.L("CLIENT SIM: chi mang {} ne {} ({} st) quay {} khung {}", stats.zarnGearCrits,
          stats.zarnGearDodges, RoundToInt(stats.zarnGearDodged), stats.zarnGearRolls,
          battle->frameCount);
}

}  // namespace

Steps GearStatsV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    run.L("nhan vat (trang thai): chi mang {}", StatStr(Autopilot::S()->hero));

    ZARN_SliceClient::OpenStage(1);
    co_await run.Wait([] { return InBattle() && UI_Battle::instanse->ZarnPreBattle(); }, 20,
                      "mo cu diem 1", /*fatal=*/false);
    // Copied here because the verdict needs it after the battle is closed.
    const std::optional<Data::Unit> hero = ZARN_SliceClient::battleHero;
    run.L("nhan vat (tran): chi mang {}", StatStr(hero));
    co_await Seconds(1.5f);
    co_await Fight(run);
    LogRolls(run);

    co_await Seconds(2);
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    co_await UntilOrAfter(10, HasResult);

    // Requires a hero with a critical or dodge chance above zero; a failure recorded earlier in
    // the run still turns the result into FAIL.
    const bool hasChances = hero && (hero->zarnCritPct > 0 || hero->zarnDodgePct > 0);
    run.L("RESULT: {}", hasChances && !run.failed ? "DONE" : "FAIL");
    co_await Seconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
