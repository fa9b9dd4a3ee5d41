/*
 * Opens the newest battle report as a replay, starts and leaves it, and picks the guards out of a
 * report's buildings. OpenNewestReplay comes first: it waits for the list, chooses the report and
 * waits until the viewer holds it, and the other two steps then press that viewer's buttons
 * without testing whether they are on offer.
 */
#include "autopilot/steps/replay.hpp"

#include "autopilot/steps/answers.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/reports/ui_battle_reports.hpp"
#include "battle/viewer/ui_scout.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Empty when the list shows none.
Handle<UI_BattleReportsItem> NewestReport() {
    Handle<UI_BattleReportsItem> newest;
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        // Compares ids and does not rely on the list's order: 12, 15, 9 give 15.
        if (!newest || item->_data.id > newest->_data.id) {
            newest = item;
        }
    }
    return newest;
}

}  // namespace

StepsOf<Data::BattleReport> OpenNewestReplay(Autopilot& run, std::string none, std::string who) {
    UI_BattleReports::instanse->Open();
    co_await AwaitAnswer([] { return !UI_BattleReports::instanse->items.empty(); }, 10);
    const Handle<UI_BattleReportsItem> newest = NewestReport();
    if (!newest) {
        run.Abort("{}", none);
    }
    run.L("{} bao cao #{} nguoi danh {} sao {}", who, newest->_data.id, newest->_data.attacker,
          newest->_data.stars);
    newest->Reply();
    // The viewer must exist and hold a report, and a replay must have been counted. The return
    // below relies on this, as it reads the report without another test.
    const auto isOpen = [] {
        return UI_Scout::instanse && UI_Scout::instanse->_report &&
               ZARN_SliceBattle::totals.replays > 0;
    };
    co_await run.Require(isOpen, 15, "mo replay");
    co_await Seconds(1.5f);
    co_return *UI_Scout::instanse->_report;
}

void PlayReplay() {
    UI_Scout::instanse->_playButton->clicked.Raise();
}

Steps LeaveReplay() {
    UI_Scout::instanse->_backButton->clicked.Raise();
    co_await Seconds(1.5f);
}

std::vector<Data::Building> DefendersIn(const std::vector<Data::Building>& buildings) {
    std::vector<Data::Building> defenders;
    std::ranges::copy_if(
        buildings, std::back_inserter(defenders),
        [](const Data::Building& record) { return record.id == Data::BuildingID::guard; });
    return defenders;
}

}  // namespace Orvessa::Keepwright
