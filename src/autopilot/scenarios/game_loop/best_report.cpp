/*
 * Replays the best battle report from the player's town and comes back. It opens the report list,
 * picks an entry by stars and then by id, waits until the viewer holds a report, and presses play
 * and later back by raising the buttons' own events. Log lines before, during and after the replay
 * tell which 3D world is shown.
 */
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "battle/reports/ui_battle_reports.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string ShownWorld() {
    return fmt::format("3D hien {} | nha {}", Format::Bool(ZARN_World3D::Shown()),
                       Format::Bool(ZARN_World3D::InHome()));
}

/// With the most stars, and of those the newest; empty without a report that can be replayed.
Handle<UI_BattleReportsItem> BestReport() {
    Handle<UI_BattleReportsItem> best;
    // Pairs compare stars first, then id: (3, 12) beats (3, 9), and both beat (2, 40).
    const auto rank = [](const UI_BattleReportsItem& item) {
        return std::pair(item._data.stars, item._data.id);
    };
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        if (item->_data.hasReply && (!best || rank(*item) > rank(*best))) {
            best = item;
        }
    }
    return best;
}

Steps OpenBestReport(Autopilot& run) {
    UI_BattleReports::instanse->Open();
    co_await Seconds(3);
    const Handle<UI_BattleReportsItem> best = BestReport();
    // Abort has to end the run here, because the lines below read the report without a further
    // check.
    if (!best) {
        run.Abort("KHONG CO BAO CAO TRAN CO PHAT LAI");
    }
    run.L("xem lai bao cao #{} nguoi danh {} sao {}", best->_data.id, best->_data.attacker,
          best->_data.stars);
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        run.L("  bao cao #{} sao {} phat lai {}", item->_data.id, item->_data.stars,
              Format::Bool(item->_data.hasReply));
    }
    best->Reply();
    // Being active is not enough: the viewer must also hold its report before the caller presses
    // play.
    const auto isOpen = [] {
        const Handle<UI_Scout> viewer = UI_Scout::instanse;
        return viewer && viewer->isActive() && viewer->_report;
    };
    co_await run.Require(isOpen, 15, "mo xem lai");
}

}  // namespace

Steps WatchBestReport(Autopilot& run) {
    const std::string tag = LoopTag();
    co_await BeginAtHome(run, 2.5f);
    co_await OpenBestReport(run);
    // Taken after OpenBestReport, whose last wait has made sure that the viewer exists.
    const Handle<UI_Scout> viewer = UI_Scout::instanse;
    co_await Seconds(2);
    run.L("TRUOC KHI PHAT: {}", ShownWorld());
    co_await run.Shot(tag + "_READY");
    viewer->_playButton->clicked.Raise();
    co_await Seconds(7);
    run.L("DANG PHAT: {} | linh tren san {}", ShownWorld(), viewer->field.unitsOnGrid.size());
    co_await run.Shot(tag + "_PLAY");
    co_await Seconds(6);
    co_await run.Shot(tag + "_PLAY_2");

    viewer->_backButton->clicked.Raise();
    // Both must hold: the home state and the 3D world showing the home town.
    const auto isBack = [] { return Autopilot::Home() && ZARN_World3D::InHome(); };
    co_await run.Wait(isBack, 20, "ve nha 3D sau xem lai", /*fatal=*/true);
    co_await Seconds(1.5f);
    run.L("SAU XEM LAI: 3D nha {}", Format::Bool(ZARN_World3D::InHome()));
    co_await run.Shot(tag + "_BACK");
    co_await Seconds(1);
}

}  // namespace Orvessa::Keepwright
