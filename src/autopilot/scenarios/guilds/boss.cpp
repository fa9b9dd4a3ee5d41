/*
 * Plays one battle against the clan's boss and checks the clan war state before and after it.
 * GbossV1 first reads the participation milestone on the war page, then switches to the boss page,
 * notes health and tries, fights, and compares those figures with a fresh state. GwarPanel must
 * run before each check, since the checks read only the last state received.
 */
#include <fmt/ranges.h>

#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "session/slice_client.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;

constexpr Int2 kFreeCell{3, 1};
constexpr int kMilestone = 10;

void CheckMilestone(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    const bool rewarded = Includes(state.milestonesDone, kMilestone);
    // The count alone is not enough: 12 participants without an entry for 10 in milestonesDone
    // still fail.
    LogCheck(run, state.participation >= kMilestone && rewarded,
             "moc tham chien: {} nguoi | da thuong [{}] | Bac moc {}", state.participation,
             fmt::format("{}", fmt::join(state.milestonesDone, ",")),
             fmt::format("{}", fmt::join(state.milestoneSilver, ",")));
}

void CheckFreshBoss(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    // No try may have been spent, but the health need not be full: 300 of 1000 passes as long as
    // the boss is not defeated.
    LogCheck(run,
             state.bossHpMax > 0 && state.bossHp > 0 && state.bossTries == state.bossDaily &&
                 !state.bossDefeated,
             "Boss Bang: cap {} | mau {}/{} | luot {}/{}", state.bossLevel, state.bossHp,
             state.bossHpMax, state.bossTries, state.bossDaily);
}

Steps GoToBoss(Autopilot& run) {
    const Handle<Button> go = FindButton("BGo");
    if (!go) {
        run.Abort("FAIL khong co nut DANH BOSS");
    }
    co_await PbClick(run, go, "danh_boss");
    // A timeout here does not end the run; the check of battleStage below decides whether the
    // right base was opened.
    co_await run.Wait(OpponentLoaded, 20, "mo cu diem Boss Bang", /*fatal=*/false);
    LogCheck(run, ZARN_SliceClient::battleStage == GBOSS_STAGE, "cu diem dang mo = {}",
             ZARN_SliceClient::battleStage);
    co_await Seconds(1);
    co_await run.Shot("gboss_PRE");
}

/// Until the battle is over, or for 40 seconds.
Steps FightBoss(Autopilot& run) {
    // An old result has to go first, or the waits below and CheckResult could take an earlier
    // battle's outcome for this one.
    ZARN_SliceClient::lastResult.reset();
    const bool deployed = PlaceHero(kFreeCell);
    co_await run.Wait(BattleStarted, 15, "tran Boss Bang bat dau", /*fatal=*/false);
    run.L("tha Chuong Mon={}, danh toi da 40 s", Bool(deployed));
    const float start = Time::Now();
    // Both limits count from the same start. The first wait ends at 15 s for a picture, the second
    // at 40 s, so it adds 25 s at most. A battle that is over within 15 s gets no picture.
    co_await Until([start] { return HasResult() || Time::Now() > start + 15; });
    if (!HasResult()) {
        co_await run.Shot("gboss_FIGHT");
        co_await Until([start] { return HasResult() || Time::Now() > start + 40; });
    }
    co_await PbEndAndClose(run, "boss");
    // The result may arrive only after the battle has been closed, so it gets another 10 seconds.
    co_await AwaitAnswer(HasResult, 10);
}

void CheckResult(Autopilot& run) {
    // Without a result a default one is judged, so the check can still run and log instead of
    // reading an empty optional.
    const ZarnBattleResult result = ZARN_SliceClient::lastResult.value_or(ZarnBattleResult{});
    LogCheck(
        run,
        Strings::Contains(result.note, "Boss Bang") || Strings::Contains(result.note, "BOSS BANG"),
        "ket qua: {} | do {}", result.note, result.items.size());
}

void CheckWounds(Autopilot& run, int hp0, int tries0) {
    const ZarnGwarState& state = GwarState();
    // Exactly one try must be gone, such as 3 before and 2 after. A defeat is accepted in place of
    // lower health, and the list of contributors must have an entry.
    LogCheck(run,
             state.bossTries == tries0 - 1 && (state.bossHp < hp0 || state.bossDefeated) &&
                 !state.bossTop.empty(),
             "sau tran: mau {}/{}{} | luot {} | gop suc: {}", state.bossHp, state.bossHpMax,
             state.bossDefeated ? " (DA HA)" : "", state.bossTries,
             Strings::Join(state.bossTop, " ; "));
}

/// News of the silver for the milestones would lie over the clan's page until it is read.
Steps CloseNews() {
    co_await AwaitAnswer([] { return bool(Stage::Page::Top()); }, 10);
    // The wait may run out with no page on top, so the page is looked up again before it is
    // closed.
    if (const auto news = Stage::Page::Top()) {
        news->Close();
    }
}

}  // namespace

Steps GbossV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await CloseNews();
    // The milestones are on the war page, so the boss page is switched off first. It is switched
    // on afterwards, and the screen is closed and reopened to ask for a new state.
    ZARN_GuildWarUI::ShowBoss(false);
    co_await GwarPanel(run, "gboss_WAR_MILESTONE");
    CheckMilestone(run);
    ZARN_GuildWarUI::ShowBoss(true);
    ZARN_GuildWarUI::Close();
    co_await GwarPanel(run, "gboss_PANEL");
    CheckFreshBoss(run);
    // These are plain copies, because GwarState will give the figures from after the battle once a
    // new state arrives.
    const int hp0 = GwarState().bossHp;
    const int tries0 = GwarState().bossTries;
    co_await GoToBoss(run);
    co_await FightBoss(run);
    CheckResult(run);
    co_await Seconds(2);
    ZARN_GuildWarUI::ShowBoss(true);
    co_await GwarPanel(run, "gboss_AFTER");
    CheckWounds(run, hp0, tries0);
    ZARN_GuildWarUI::Close();
    // The choice of page is put back to the war, as it was set at the start.
    ZARN_GuildWarUI::ShowBoss(false);
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
