/*
 * Walks from home through training, army and opponent search to the preparation screen and back,
 * taking numbered pictures and testing on the way whether the top hit at each listed button is the
 * button itself. One CoverCheck is passed by reference through the steps and gathers the blocked
 * count, which End turns into the result of the run. The order matters: CheckSearch leaves the
 * game at an opponent, which CheckPreparation starts from, and End must come last.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/search/ui_search.hpp"
#include "engine/platform/screen.hpp"
#include "launch/option.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands in the names of the pictures.
constexpr TextOption Tag{"-zarnui3tag"};

struct HomeButton {
    std::string_view name;
    Handle<Button> HomeWidgets::* button;
};

// Holds pointers to members instead of handles, so the table can be constant while CheckHome reads
// the buttons from the live UI_Main.
constexpr HomeButton kHomeButtons[] = {
    {"_battleButton", &HomeWidgets::_battleButton},
    {"_shopButton", &HomeWidgets::_shopButton},
    {"_chatButton", &HomeWidgets::_chatButton},
    {"_settingsButton", &HomeWidgets::_settingsButton},
    {"_rankingButton", &HomeWidgets::_rankingButton},
    {"_battleReportsButton", &HomeWidgets::_battleReportsButton},
    {"_buyResourceButton", &HomeWidgets::_buyResourceButton},
    {"_addGemsButton", &HomeWidgets::_addGemsButton},
};

/// Tests whether a finger reaches each button, and counts those that it does not.
class CoverCheck {
public:
    explicit CoverCheck(Autopilot& run) : run_(run) {}

    // A missing or hidden button is logged but not counted. Only a visible one whose hit test
    // fails adds to blocked_; whether it is interactable goes to the log alone.
    void Ui3Check(std::string_view what, Handle<Button> button) {
        if (!button) {
            run_.L("  NUT {}: KHONG CO", what);
        } else if (!button->GetNode()->ActiveInHierarchy()) {
            run_.L("  NUT {}: an", what);
        } else {
            const Hit hit = TopHit(*button->GetRect());
            run_.L("  NUT {}: {} | tuong tac={}", what,
                   hit.ok ? "BAM DUOC" : "BI CHE -> " + hit.text,
                   Format::Bool(button->interactable));
            blocked_ += hit.ok ? 0 : 1;
        }
    }

    void End() const {
        run_.L("UI3 nut bi che: {}", blocked_);
        // Only ever adds a failure: with 2 blocked the run fails, with 0 it keeps the result that
        // it had before.
        run_.failed = run_.failed || blocked_ > 0;
    }

private:
    Autopilot& run_;
    int blocked_ = 0;
};

void CheckHome(CoverCheck& check) {
    for (const HomeButton& each : kHomeButtons) {
        check.Ui3Check(each.name, Shown(each.name, (*UI_Main::instanse).*each.button));
    }
    // These buttons are found by searching the tree, so one that is added to the bar is checked
    // without an entry in a table.
    for (const Handle<Button>& button : NavBar::instance->homeCanvas->GetAllInTree<Button>()) {
        const std::string& name = button->GetNode()->Name();
        check.Ui3Check("nav " + name, Shown(name, button));
    }
}

Steps CheckTraining(Autopilot& run, std::string shots, CoverCheck& check) {
    const Handle<UI_Train> training = UI_Train::instanse;
    training->Open();
    co_await Seconds(2);
    co_await run.Shot(shots + "_2_TRAIN");
    DumpUi(run, "TRAIN");
    check.Ui3Check("train dong", training->_closeButton);
    training->Close();
    co_await Seconds(1);
}

Steps ShowArmy(Autopilot& run, std::string shots) {
    ZARN_SliceUI::I->OpenArmy();
    co_await Seconds(2);
    co_await run.Shot(shots + "_3_ARMY");
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(1);
}

Steps CheckSearch(Autopilot& run, std::string shots, CoverCheck& check) {
    co_await OpenSearch();
    co_await run.Shot(shots + "_4_FIND");
    check.Ui3Check("tim tran", Shown("_findButton", UI_Search::instanse->_findButton));
    co_await SearchOpponent(run);
    co_await Seconds(2.5f);
}

Steps CheckPreparation(Autopilot& run, std::string shots, CoverCheck& check) {
    const UI_Battle& battle = *UI_Battle::instanse;
    co_await run.Shot(shots + "_5_PREBATTLE");
    DumpUi(run, "PREBATTLE");
    // Kept in a variable because it is clicked further down, after the checks have looked at it in
    // place.
    const Handle<Button> leave = Shown("leave", battle.ZarnLeaveButton());
    check.Ui3Check("XUAT CHIEN", Shown("start", battle.ZarnStartButton()));
    check.Ui3Check("KE TIEP", Shown("next", battle.ZarnNextButton()));
    check.Ui3Check("ROI TRAN", leave);
    if (InBattle()) {
        co_await PbClick(run, leave, "roi_tran");
    }
    // Both halves are needed: the home screen must be there and the battle must be over. A timeout
    // is not fatal here, so the last picture is still taken.
    co_await run.Wait([] { return Autopilot::Home() && !InBattle(); }, Driver::Patience(10),
                      "roi tran -> ve nha", /*fatal=*/false);
    co_await Seconds(2);
    co_await run.Shot(shots + "_6_HOME_BACK");
}

}  // namespace

Steps RunUi3Shots(Autopilot& run) {
    // Without a tag the name follows the skin: with it on, the first picture is
    // "UI3_AFTER_1_HOME".
    const std::string shots = "UI3_" + Tag.Or(ZARN_Ui3::On() ? "AFTER" : "BEFORE");
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(4);
    run.L("UI3 prototype bat={} | man hinh {}x{}", Format::Bool(ZARN_Ui3::On()), Screen::Width(),
          Screen::Height());
    co_await run.Shot(shots + "_1_HOME");

    CoverCheck check(run);
    CheckHome(check);
    co_await CheckTraining(run, shots, check);
    co_await ShowArmy(run, shots);
    co_await CheckSearch(run, shots, check);
    co_await CheckPreparation(run, shots, check);
    check.End();
}

}  // namespace Orvessa::Keepwright
