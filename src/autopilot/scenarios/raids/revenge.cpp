/*
 * Takes revenge from two places, the report of a raid suffered while away and the list of battle
 * reports. Both runs wait for home, find the button, note the raider's name and hand these to
 * TakeRevenge, which presses and writes the result line. A missing button ends the run before
 * anything is pressed.
 */
#include "autopilot/scenarios/raids/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/reports/ui_battle_reports.hpp"
#include "battle/screen/ui_battle.hpp"
#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "screens/hero/notices/away_report.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Presses the button, and logs whether a battle came of it, and with whom.
Steps TakeRevenge(Autopilot& run, Handle<Button> button, std::string raider, std::string shot,
                  std::string what) {
    PointerClick(button);
    co_await run.Wait(InBattle, Driver::Patience(20), "vao man tran phuc thu", /*fatal=*/false);
    co_await Seconds(2);
    co_await run.Shot(shot);
    run.L("ke cuop '{}', doi thu '{}'", raider, UI_Battle::instanse->_playerNameText->Text());
    // The verdict comes from this later look and not from the wait, so the battle must still be
    // there after the two seconds.
    if (InBattle()) {
        run.L("RESULT: DONE | {} True", what);
    } else {
        run.Fail("RESULT: FAIL | {} False", what);
    }
}

}  // namespace

Steps RunAway(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await run.Wait(ZARN_AwayReport::Showing, 15, "bang vang mat", /*fatal=*/false);
    co_await Seconds(1);
    co_await run.Shot("AWAY_0_PANEL");

    const Handle<Node> report = Node::FindActive("~ZARN_AwayReportUI");
    // The panel is tested first, since it may not have come up within the 15 s and that wait is
    // not fatal.
    const Handle<Node> revenge = report ? report->FindDeep("Rev") : Handle<Node>();
    run.L("bang {} | nut PHUC THU {}", Format::Bool(ZARN_AwayReport::Showing()),
          Format::Bool(bool(revenge)));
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
    // Goes on as soon as the first report is in; the button can only be found once its item
    // exists.
    co_await AwaitAnswer([] { return !UI_BattleReports::instanse->items.empty(); }, 4);
    co_await Seconds(4);
    co_await run.Shot("REV_0_REPORTS");

    const Handle<Button> revenge = FindButton("ZarnRevenge");
    if (!revenge) {
        run.Abort("RESULT: FAIL | khong thay nut PHUC THU");
    }
    run.L("thay nut PHUC THU -> bam");
    const auto& reports = UI_BattleReports::instanse->items;
    // Compares each item's _revengeBtn with the button found, so the name passed on is that of the
    // same report.
    const auto report = std::ranges::find(reports, revenge, &UI_BattleReportsItem::_revengeBtn);
    co_await TakeRevenge(run, revenge, (*report)->_nameText->Text(), "REV_1_BATTLE", "vao tran");
}

}  // namespace Orvessa::Keepwright
