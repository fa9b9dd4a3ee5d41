/*
 * Drives the autopilot through a raid: it searches until a town shows, starts and ends the battle
 * through the battle screen's buttons, goes home, and replays the newest report. The steps act on
 * the screens' single instances and then poll the game's state for the outcome. OpponentLoaded is
 * the common sign that a search has brought a town, for FindDefender, SearchOpponent and PbFind
 * alike. OpenSearch belongs before SearchOpponent, and OpenNewestReplay before PlayReplay and
 * LeaveReplay.
 */
#include "autopilot/steps/raid.hpp"

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "battle/ui_search.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives the account whose town is then on show, or 0.
StepsOf<std::int64_t> SearchOnce() {
    constexpr float kSearchLimit = 8;
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    // This also clears the last result, since the same field is read below as the account that was
    // found.
    screen->session.target = 0;  // so that nobody is left out
    // With a town already on show the battle screen searches on by itself; otherwise the search
    // screen has to begin.
    if (screen->isActive()) {
        screen->Find();
    } else {
        UI_Search::instanse->Find();
    }
    const bool found = co_await AwaitAnswer(OpponentLoaded, kSearchLimit);
    co_return found ? screen->session.target : 0;
}

// Reads what the last search left in static fields, so it has to be called before another search
// starts.
std::string PriceText() {
    return fmt::format(" | phi tim tran: trang thai {}, tru {} Vang", UI_Search::lastFindStatus,
                       UI_Search::lastFindCharged);
}

/// Empty when the list shows none.
Handle<UI_BattleReportsItem> NewestReport() {
    Handle<UI_BattleReportsItem> newest;
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        // The highest id wins, whatever the order of the list: ids 12, 15, 9 give 15. Of two equal
        // ids the first stays.
        if (!newest || item->_data.id > newest->_data.id) {
            newest = item;
        }
    }
    return newest;
}

}  // namespace

// Tries one search after another and compares the account it brought with the wanted one.
// `notFound` is only a view, so its text must outlive the whole search, as a literal does.
Steps FindDefender(Autopilot& run, DefenderSearch search) {
    const std::int64_t wanted = Probe::DefenderAccount();
    UI_Main::instanse->SetStatus(false);
    // A wanted account of 0 skips the loop, because SearchOnce also gives 0 for a failed search
    // and the two would match.
    for (int attempt = 1; wanted != 0 && attempt <= search.tries; ++attempt) {
        const std::int64_t found = co_await SearchOnce();
        // Logging every try takes precedence: the price is added only in the other branch, on the
        // line for the town that matched.
        if (search.logsEveryTry) {
            run.L("do thanh lan {}: muc tieu {}", attempt, found);
        } else if (found == wanted) {
            run.L("do thanh lan {}: dung nguoi thu test {}{}", attempt, wanted,
                  search.logsPrice ? PriceText() : "");
        }
        if (found == wanted) {
            co_return;
        }
        // The search screen's memory of its last target is cleared before the next try. The pause
        // follows the last failed try too.
        UI_Search::instanse->lastTarget = 0;
        co_await Seconds(search.pause);
    }
    run.Abort("{}", search.notFound);
}

bool OpponentLoaded() {
    // InBattle is asked first, so the battle screen's session is read only during a battle.
    return InBattle() && UI_Battle::instanse->ZarnPreBattle() &&
           UI_Battle::instanse->session.HasOpponentBytes();
}

Steps OpenSearch() {
    UI_Main::instanse->SetStatus(false);
    UI_Search::instanse->SetStatus(true);
    co_await Seconds(1.5f);
}

Steps SearchOpponent(Autopilot& run) {
    UI_Search::instanse->Find();
    co_await run.Wait(OpponentLoaded, 30, "doi thu tai xong", /*fatal=*/false);
}

// Gives true when the button was on offer, or when the battle began without a press because the
// countdown ran out. The wait for the start runs in both cases, and a timeout there does not turn
// an offered start into false.
StepsOf<bool> PbStart(Autopilot& run) {
    const Handle<Button> start = Shown("start", UI_Battle::instanse->ZarnStartButton());
    const bool isOffered = InBattle() && IsOnOffer(start);
    if (isOffered) {
        co_await PbClick(run, start, "xuat_chien");
    }
    // InBattle is tested again, because the click above suspends and the battle may be gone by
    // now.
    const bool hasStarted =
        InBattle() && co_await run.Wait(BattleStarted, 8, "tran bat dau", /*fatal=*/false);
    co_return isOffered || hasStarted;
}

// `why` is taken by value, so that the coroutine owns its text while it is suspended.
Steps PbFind(Autopilot& run, std::string why) {
    // In a battle no new search is started; the step then only waits for the opponent that is
    // already on its way.
    if (!InBattle()) {
        UI_Main::instanse->SetStatus(false);
        UI_Search::instanse->SetStatus(true);
        co_await Seconds(0.6f);
        UI_Search::instanse->Find();
    }
    co_await run.Wait(OpponentLoaded, 25, fmt::format("doi thu tai xong ({})", why),
                      /*fatal=*/false);
    co_await Seconds(0.8f);
}

Steps EndUnlessJudged(Autopilot& run, float pause) {
    // Both tests matter: a battle with a result needs no end button, and one still in preparation
    // has nothing to end. In either case the pause is skipped as well.
    if (!HasResult() && BattleStarted()) {
        co_await PbClick(run, UI_Battle::instanse->ZarnEndButton(), "ket_thuc_tran");
        // Sim can be null, so it is tested on each poll before its end flag is read.
        co_await run.Wait([] { return Probe::Sim() && Probe::Sim()->end; }, 10, "tran ket thuc",
                          /*fatal=*/false);
        co_await Seconds(pause);
    }
}

Steps PbEndAndClose(Autopilot& run, std::string why) {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    if (screen->ZarnStarted()) {
        const Handle<Button> end = screen->ZarnEndButton();
        // The button's state and label are logged before the press, while they still show what the
        // player would see.
        run.L("  {}: nut KET THUC TRAN hien={} chu='{}'", why, Format::Bool(IsOnOffer(end)),
              LblOf(end));
        co_await PbClick(run, end, "ket_thuc_tran");
        co_await run.Wait([] { return Probe::Sim() && Probe::Sim()->end; }, 10,
                          why + ": tran ket thuc sau KET THUC TRAN", /*fatal=*/false);
        co_await Seconds(3);
    }
    // Ending the battle may already have left it, so the screen is closed only while a battle is
    // still on. This also covers a raid that never started.
    if (InBattle()) {
        screen->ZarnCloseBattle();
    }
    co_await run.Wait(Autopilot::Home, 10, "ve nha", /*fatal=*/false);
    co_await Seconds(2);
}

std::string PbState(std::string_view tag) {
    // Needs an existing battle screen, as the instance is used without a test; PbRemaining below
    // does test it.
    const UI_Battle& screen = *UI_Battle::instanse;
    const auto shown = [](Handle<Button> button) { return Format::Bool(IsOnOffer(button)); };
    return fmt::format(
        "{}: XUAT CHIEN={} | KE TIEP={} | ROI TRAN={}('{}') | KET THUC TRAN={}('{}') | "
        "dong ho '{} {}' | truoc tran={} | da bat dau={}",
        tag, shown(screen.ZarnStartButton()), shown(screen.ZarnNextButton()),
        shown(screen.ZarnLeaveButton()), LblOf(screen.ZarnLeaveButton()),
        shown(screen.ZarnEndButton()), LblOf(screen.ZarnEndButton()),
        screen._timerDescription->Text(), screen._timerText->Text(),
        Format::Bool(screen.ZarnPreBattle()), Format::Bool(screen.ZarnStarted()));
}

double PbRemaining() {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    // With a preparation of 30 and 12 elapsed this gives 18. It falls below 0 once more time has
    // elapsed than the preparation lasts.
    return screen ? Data::battlePrepDuration - screen->session.Elapsed() : -1;
}

StepsOf<Data::BattleReport> OpenNewestReplay(Autopilot& run, std::string none, std::string who) {
    UI_BattleReports::instanse->Open();
    // The list fills some time after Open. Running out of time is not an error here: the list is
    // then empty and NewestReport gives an empty handle.
    co_await AwaitAnswer([] { return !UI_BattleReports::instanse->items.empty(); }, 10);
    const Handle<UI_BattleReportsItem> newest = NewestReport();
    if (!newest) {
        run.Abort("{}", none);
    }
    run.L("{} bao cao #{} nguoi danh {} sao {}", who, newest->_data.id, newest->_data.attacker,
          newest->_data.stars);
    newest->Reply();
    const auto isOpen = [] {
        return UI_Scout::instanse && UI_Scout::instanse->_report &&
               ZARN_SliceBattle::totals.replays > 0;
    };
    const bool opened = co_await run.Wait(isOpen, 15, "mo replay", /*fatal=*/true);
    co_await Seconds(1.5f);
    // After a timeout the report may be null, so it is read only when the wait succeeded.
    co_return opened ? *UI_Scout::instanse->_report : Data::BattleReport();
}

void PlayReplay() {
    // The button's event is raised directly, without a pointer, so whether it is on offer has to
    // be tested here.
    if (IsOnOffer(UI_Scout::instanse->_playButton)) {
        UI_Scout::instanse->_playButton->clicked.Raise();
    }
}

Steps LeaveReplay() {
    if (IsOnOffer(UI_Scout::instanse->_backButton)) {
        UI_Scout::instanse->_backButton->clicked.Raise();
    }
    co_await Seconds(1.5f);
}

// The result holds copies, so it stays valid after the report is gone. Without guards it is empty.
std::vector<Data::Building> DefendersIn(const std::vector<Data::Building>& buildings) {
    std::vector<Data::Building> defenders;
    std::ranges::copy_if(
        buildings, std::back_inserter(defenders),
        [](const Data::Building& record) { return record.id == Data::BuildingID::guard; });
    return defenders;
}

}  // namespace Orvessa::Keepwright
