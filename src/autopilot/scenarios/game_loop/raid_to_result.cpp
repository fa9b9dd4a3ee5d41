// The hall and its upgrade, the search, a raid up to its result, and the replay.
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "battle/ui_search.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Used when the option is absent; ParseArmy reads it as kind and count.
constexpr TextOption ArmyToSend{"-zarnarmy", "barbarian:10"};

/// Gives up after so many seconds, unless that is 0.
Steps AwaitResult(Autopilot& run, float surrender) {
    constexpr float kLongest = 150;
    const float began = Time::Now();
    // Zero or less counts as having given up already, so the surrender below never happens.
    bool gaveUp = surrender <= 0;
    while (!EndShown() && Time::Now() - began < kLongest) {
        // With 20, the first frame at or after second 20 surrenders once, and the loop goes on
        // waiting for the end screen. A value of 150 or more never takes effect, as the loop is
        // over by then.
        if (!gaveUp && Time::Now() - began >= surrender) {
            gaveUp = true;
            UI_Battle::instanse->Surrender();
        }
        // Lets the game go on between two checks; the end screen could not appear otherwise.
        co_await NextFrame();
    }
    run.L("cho ket qua {} s", Format::Number(Time::Now() - began, "0"));
}

Steps LeaveResult(Autopilot& run) {
    if (LootVisible()) {
        run.Click(LootScreen::instance->btnLootOk, "NHAN");
    }
    // Asked after the click on the loot button, so the battle is closed here just when it is still
    // open.
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    co_await Seconds(1);
}

std::string ShownWorld() {
    return fmt::format("3D hien {} | nha {}", Format::Bool(ZARN_World3D::Shown()),
                       Format::Bool(ZARN_World3D::InHome()));
}

/// With the most stars, and of those the newest; empty without a report that can be replayed.
Handle<UI_BattleReportsItem> BestReport() {
    Handle<UI_BattleReportsItem> best;
    // Stars weigh more than the id: two stars with id 5 win over one star with id 90, and equal
    // stars go to the higher id.
    const auto rank = [](const UI_BattleReportsItem& item) {
        return std::pair(item._data.stars, item._data.id);
    };
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        // Reports without a replay never become the best; the first one that has a replay is taken
        // without a comparison.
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
    // Nothing below checks `best` again, so the run has to stop here.
    if (!best) {
        run.Abort("KHONG CO BAO CAO TRAN CO PHAT LAI");
    }
    run.L("xem lai bao cao #{} nguoi danh {} sao {}", best->_data.id, best->_data.attacker,
          best->_data.stars);
    // Lists the other candidates too, so the log shows what the choice was made from.
    for (const Handle<UI_BattleReportsItem>& item : UI_BattleReports::instanse->items) {
        run.L("  bao cao #{} sao {} phat lai {}", item->_data.id, item->_data.stars,
              Format::Bool(item->_data.hasReply));
    }
    best->Reply();
    // The instance is fetched anew at each check, because the viewer may not exist yet when the
    // wait begins.
    const auto isOpen = [] {
        const Handle<UI_Scout> viewer = UI_Scout::instanse;
        return viewer && viewer->isActive() && viewer->_report;
    };
    co_await run.Require(isOpen, 15, "mo xem lai");
}

}  // namespace

Steps RunLoopResult(Autopilot& run) {
    const float surrender = run.NumberOption("-zarnsurrender", 0);
    // Parsed before anything else, so a count that is no number ends the run before a town is
    // searched for.
    const std::vector<TroopOrder> army = ParseArmy(run, ArmyToSend());
    co_await BeginAtHome(run, 2.5f);
    co_await FindDefender(run, {.tries = 400, .pause = 0.3f, .logsPrice = true});
    co_await Seconds(2);

    // Needs the opponent's buildings on the grid, hence after FindDefender and the pause.
    const TownBox town = TownBox::OnShow();
    // The hero is placed in fights to the end; with a surrender planned, just the troops go down.
    if (surrender <= 0) {
        PlaceHero({town.Middle(), town.Line()});
    }
    // One line for the whole army: the total sets the spacing, and each order goes on where the
    // last one stopped.
    ArmyLine line(town, Total(army));
    for (const TroopOrder& order : army) {
        co_await line.Deploy(order);
    }
    run.L("THA quan ({}){}", ArmyToSend(),
          surrender > 0 ? fmt::format(" — dau hang sau {} s", Format::Number(surrender))
                        : " — danh toi het");
    co_await AwaitResult(run, surrender);
    run.L("man ket qua hien: {}", Format::Bool(EndShown()));
    // Has to come before LeaveResult, which closes the battle that this number is read from.
    run.L("da pha {}%", Format::Number(Probe::NeedSim(run).percentage * 100, "0"));
    co_await Seconds(2.5f);
    co_await run.Shot(LoopTag());
    co_await LeaveResult(run);
}

Steps ShowHallUpgrade(Autopilot& run) {
    co_await BeginAtHome(run, 2.5f);
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::townhall);
    // The steps below use the hall's node, so the run cannot go on without one.
    if (!hall) {
        run.Abort("KHONG CO NHA CHINH");
    }
    co_await Cam(run, hall->GetNode()->Position() + kUp * 1.2f, /*zoom=*/4.6f, /*settle=*/0.8f);
    co_await OpenUpgradePanel(hall);
    co_await Seconds(1.5f);
    const Player& player = *Player::instanse;
    run.L("KHUNG NANG CAP Nha Chinh mo: {} | vang {}/{} luong {}/{}",
          Format::Bool(UI_BuildingUpgrade::instanse->isActive()), player.gold, player.maxGold,
          player.elixir, player.maxElixir);
    co_await run.Shot(LoopTag());
    // Closes the panel so that the run ends with the town in view.
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(1);
}

Steps ShowSearch(Autopilot& run) {
    co_await BeginAtHome(run, 2.5f);
    // The main screen is hidden while the search panel shows, and is brought back after the dump.
    UI_Main::instanse->SetStatus(false);
    UI_Search::instanse->SetStatus(true);
    co_await Seconds(1.2f);
    co_await run.Shot(LoopTag());
    DumpUi(run, "SEARCH");
    UI_Search::instanse->SetStatus(false);
    UI_Main::instanse->SetStatus(true);
    co_await Seconds(1);
}

Steps WatchBestReport(Autopilot& run) {
    const std::string tag = LoopTag();
    co_await BeginAtHome(run, 2.5f);
    co_await OpenBestReport(run);
    // Exists by now, because OpenBestReport has waited for it.
    const Handle<UI_Scout> viewer = UI_Scout::instanse;
    co_await Seconds(2);
    run.L("TRUOC KHI PHAT: {}", ShownWorld());
    co_await run.Shot(tag + "_READY");
    // Raises the button's own event, so the replay starts by the same handler as a tap. The two
    // pictures follow about 7 and 13 seconds later.
    viewer->_playButton->clicked.Raise();
    co_await Seconds(7);
    run.L("DANG PHAT: {} | linh tren san {}", ShownWorld(), viewer->field.unitsOnGrid.size());
    co_await run.Shot(tag + "_PLAY");
    co_await Seconds(6);
    co_await run.Shot(tag + "_PLAY_2");

    viewer->_backButton->clicked.Raise();
    // Waits for the home state and the 3D town together, as the log and the picture after it are
    // about that town.
    const auto isBack = [] { return Autopilot::Home() && ZARN_World3D::InHome(); };
    co_await run.Wait(isBack, 20, "ve nha 3D sau xem lai", /*fatal=*/true);
    co_await Seconds(1.5f);
    run.L("SAU XEM LAI: 3D nha {}", Format::Bool(ZARN_World3D::InHome()));
    co_await run.Shot(tag + "_BACK");
    co_await Seconds(1);
}

}  // namespace Orvessa::Keepwright
