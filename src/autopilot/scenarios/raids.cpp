/*
 * Plays through the screen before a raid and two ways to revenge, and logs what came of each.
 * RunPreBattle takes cases A to E in order; each finds its own opponent except D, which leaves the
 * one that C has asked for. A Since object, made at the start of a stretch, turns the running
 * count of battle starts into the number begun in that stretch. Both revenge runs end in
 * TakeRevenge, which writes their result line, while the five cases write only measurements and
 * pictures.
 */
#include "autopilot/scenarios/raids.hpp"

#include "autopilot/driver/driver.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_battle_reports.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "screens/hero/home/away_report.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The time and the battles begun, from its making on.
class Since {
public:
    std::string Elapsed() const { return Format::Number(Time::Real() - time_, "0.0"); }
    int Starts() const { return UI_Battle::zarnStartCalls - starts_; }

private:
    // Both readings are taken when the object is made, so it has to be made before the press whose
    // effect it measures.
    float time_ = Time::Real();
    int starts_ = UI_Battle::zarnStartCalls;
};

/// No wait of this phase is fatal: its lines are what is judged.
Steps Expect(Autopilot& run, Autopilot::Condition condition, float timeout, std::string what) {
    co_await run.Wait(condition, timeout, what, /*fatal=*/false);
}

// Written before case A and after case E, so the two lines give the change in gold and trophies
// over all five.
void LogPurse(Autopilot& run, std::string_view when) {
    run.L("VANG {} phien (client) {} | cup {}", when, Player::instanse->gold,
          Player::instanse->data.trophies);
}

// In case A a stall of a busy machine must not use up the countdown, which starts the battle too.

Steps AwaitMiddleOfCountdown(Autopilot& run) {
    // Lasts only until this function ends; PressStart makes its own, so the picture between the
    // two is taken without it.
    const SlowedClock slowed(1);
    co_await PbFind(run, "A");
    co_await Expect(run, [] { return PbRemaining() <= 16.5; }, 20, "A: con 16 s");
}

Steps PressStart(Autopilot& run) {
    const SlowedClock slowed(1);
    // Read before the press, for once the battle has begun the countdown no longer tells how early
    // that was.
    const double remaining = PbRemaining();
    const Since press;
    co_await PbClick(run, UI_Battle::instanse->ZarnStartButton(), "xuat_chien");
    co_await Expect(run, BattleStarted, 6, "A: server xac nhan bat dau");
    run.L("A XUAT CHIEN: bam khi con {} s | bat dau sau {} s | so lan bat dau +{}",
          Format::Number(remaining, "0.0"), press.Elapsed(), press.Starts());
}

// Case A: the button starts the battle with about 16 s left. The state is logged on both sides of
// the press, and the battle is closed so that case B can search anew.
Steps StartEarly(Autopilot& run) {
    co_await AwaitMiddleOfCountdown(run);
    run.L("{}", PbState("A truoc"));
    co_await run.Shot("PRE_BATTLE");
    co_await PressStart(run);
    co_await Seconds(1);
    run.L("{}", PbState("A sau"));
    co_await run.Shot("BATTLE_STARTED");
    co_await PbEndAndClose(run, "A");
}

// Case B: nothing is pressed, and the countdown itself has to start the battle. The 40 s must
// outlast Data::battlePrepDuration, or the line is logged before the start.
Steps LetCountdownEnd(Autopilot& run) {
    co_await PbFind(run, "B");
    const Since loaded;
    co_await Expect(run, BattleStarted, 40, "B: tu bat dau khi het dem nguoc");
    run.L("B TU BAT DAU: sau {} s tu luc tai xong (dem nguoc {} s) | so lan bat dau +{}",
          loaded.Elapsed(), Data::battlePrepDuration, loaded.Starts());
    run.L("{}", PbState("B sau"));
    co_await PbEndAndClose(run, "B");
}

// Case C: asks for another opponent and leaves that one on the screen, where case D takes over.
Steps AskForNext(Autopilot& run) {
    co_await PbFind(run, "C");
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    // Target and gold are copied before the press, since the same fields are read again
    // afterwards.
    const std::int64_t first = screen->session.target;
    const int gold = Player::instanse->gold;
    co_await PbClick(run, screen->ZarnNextButton(), "ke_tiep");
    // Being loaded does not tell the new opponent from the old, so the target must differ too.
    // Meeting the same one again would use up the 25 s, and the case would still go on.
    co_await Expect(
        run, [=] { return OpponentLoaded() && screen->session.target != first; }, 25,
        "C: doi thu moi tai xong");
    co_await SyncAndPause(2);
    // The difference is gold before less gold after: 1000 falling to 900 is logged as 100.
    run.L("C KE TIEP: doi thu {} -> {} | Vang client {} -> {} (chenh {}) | xem log server TIM TRAN",
          first, screen->session.target, gold, Player::instanse->gold,
          gold - Player::instanse->gold);
}

// Case D: needs the screen that case C left open, since it does no search of its own. The wait
// asks for home and for the battle to be gone, and the start count shows whether leaving set one
// off.
Steps Leave(Autopilot& run) {
    const int trophies = Player::instanse->data.trophies;
    const Since press;
    co_await PbClick(run, UI_Battle::instanse->ZarnLeaveButton(), "roi_tran");
    co_await Expect(run, [] { return Autopilot::Home() && !InBattle(); }, 8, "D: ve nha");
    co_await SyncAndPause(2.5f);
    run.L("D ROI TRAN: ve nha={} | man tran con mo={} | tran bat dau +{} | cup {} -> {}",
          Format::Bool(Autopilot::Home()), Format::Bool(InBattle()), press.Starts(), trophies,
          Player::instanse->data.trophies);
}

Steps AwaitLastSecond(Autopilot& run) {
    constexpr double kHomeStretch = 8;
    // The clock is left alone down to 8 s and slowed only from there to 0.9 s, so that just the
    // end of the countdown takes longer.
    co_await Until([] { return PbRemaining() <= kHomeStretch; });
    const SlowedClock slowed(1);  // or one slow frame could leap over that second
    co_await Expect(run, [] { return PbRemaining() <= 0.9; }, 40, "E: sat 0 s");
}

// Case E: four presses fall together with the end of the countdown, and exactly one start must
// come of them all.
Steps PressFourTimes(Autopilot& run) {
    co_await PbFind(run, "E");
    co_await AwaitLastSecond(run);
    const Since presses;
    const int ignored = UI_Battle::zarnEarlyIgnored;
    const Handle<Button> start = UI_Battle::instanse->ZarnStartButton();
    // Run starts the clicks without waiting for them, as co_await would, so the count can be
    // logged while they are still going on.
    const RunningSteps clicks = run.Run(PbClick(run, start, "xuat_chien_x4", /*four=*/true));
    // Asked in the same frame, since the countdown is about to start the battle too.
    run.L("E XUAT CHIEN: so lan bat dau trong khung bam +{}", presses.Starts());
    // The lambda may refer to clicks, since this coroutine's frame keeps it alive across the
    // waits.
    co_await Until([&] { return !clicks.IsRunning(); });
    co_await Expect(run, BattleStarted, 6, "E: da bat dau");
    co_await Seconds(1.5f);
    // Unlike the first count, this one also takes in a start made by the countdown after the
    // presses.
    run.L("E LIEN TUC: so lan bat dau +{} (phai = 1) | lan bam bi bo qua +{}", presses.Starts(),
          UI_Battle::zarnEarlyIgnored - ignored);
    run.L("{}", PbState("E sau"));
    co_await PbEndAndClose(run, "E");
}

/// Presses the button, and logs whether a battle came of it, and with whom.
Steps TakeRevenge(Autopilot& run, Handle<Button> button, std::string raider, std::string shot,
                  std::string what) {
    // The strings came by value, so the raider's name does not depend on the panel or list it was
    // read from.
    PointerClick(button);
    co_await run.Wait(InBattle, 20, "vao man tran phuc thu", /*fatal=*/false);
    co_await Seconds(2);
    co_await run.Shot(shot);
    run.L("ke cuop '{}', doi thu '{}'", raider, UI_Battle::instanse->_playerNameText->Text());
    // Asked anew after the pause, so a battle that opened and closed again counts as a failure.
    if (InBattle()) {
        run.L("RESULT: DONE | {} True", what);
    } else {
        run.Fail("RESULT: FAIL | {} False", what);
    }
}

}  // namespace

Steps RunPreBattle(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(3);
    LogPurse(run, "dau");
    co_await StartEarly(run);
    co_await LetCountdownEnd(run);
    co_await AskForNext(run);
    co_await Leave(run);
    co_await PressFourTimes(run);
    LogPurse(run, "cuoi");
}

Steps RunAway(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await run.Wait(ZARN_AwayReport::Showing, 15, "bang vang mat", /*fatal=*/false);
    co_await Seconds(1);
    co_await run.Shot("AWAY_0_PANEL");

    const Handle<Node> report = Node::FindActive("~ZARN_AwayReportUI");
    // Empty both when the panel is missing and when it has no Rev node; the next log line tells
    // the two apart.
    const Handle<Node> revenge = report ? report->FindDeep("Rev") : Handle<Node>();
    run.L("bang {} | nut PHUC THU {}", Format::Bool(ZARN_AwayReport::Showing()),
          Format::Bool(bool(revenge)));
    // The button is taken from revenge below, so Abort has to end the run here.
    if (!revenge) {
        run.Abort("RESULT: FAIL | khong co bang / nut PHUC THU");
    }
    const std::string raider = Literal(Data::DecodeString(Autopilot::S()->awayFoe));
    co_await TakeRevenge(run, revenge->Get<Button>(), raider, "AWAY_1_BATTLE", "vao tran phuc thu");
}

Steps RunRevenge(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(3);
    UI_BattleReports::instanse->Open();
    co_await AwaitAnswer([] { return !UI_BattleReports::instanse->items.empty(); }, 4);
    co_await Seconds(4);
    co_await run.Shot("REV_0_REPORTS");

    const Handle<Button> revenge = FindButton("ZarnRevenge");
    if (!revenge) {
        run.Abort("RESULT: FAIL | khong thay nut PHUC THU");
    }
    run.L("thay nut PHUC THU -> bam");
    const auto& reports = UI_BattleReports::instanse->items;
    // Matches the button back to its report, so that the name logged belongs to the raider whose
    // button is pressed. This relies on the button being one of those in the list.
    const auto report = std::ranges::find(reports, revenge, &UI_BattleReportsItem::_revengeBtn);
    co_await TakeRevenge(run, revenge, (*report)->_nameText->Text(), "REV_1_BATTLE", "vao tran");
}

}  // namespace Orvessa::Keepwright
