/*
 * Shows two panels of the home screen, the town hall's upgrade and the opponent search, and takes
 * a picture of each. Both phases start in the town and close their panel again before they end.
 */
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "battle/search/ui_search.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

Steps ShowHallUpgrade(Autopilot& run) {
    co_await BeginAtHome(run, 2.5f);
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::townhall);
    // The run must end here, since the camera and the panel need the hall.
    if (!hall) {
        run.Abort("KHONG CO NHA CHINH");
    }
    co_await Cam(run, hall->GetNode()->Position() + kUp * 1.2f, /*zoom=*/4.6f, /*settle=*/0.8f);
    co_await OpenUpgradePanel(hall);
    co_await Seconds(1.5f);
    // Read while the panel is open, so the logged stores belong to the picture.
    const Player& player = *Player::instanse;
    run.L("KHUNG NANG CAP Nha Chinh mo: {} | vang {}/{} luong {}/{}",
          Format::Bool(UI_BuildingUpgrade::instanse->isActive()), player.gold, player.maxGold,
          player.elixir, player.maxElixir);
    co_await run.Shot(LoopTag());
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(1);
}

Steps ShowSearch(Autopilot& run) {
    co_await BeginAtHome(run, 2.5f);
    UI_Main::instanse->SetStatus(false);
    UI_Search::instanse->SetStatus(true);
    co_await Seconds(1.2f);
    co_await run.Shot(LoopTag());
    DumpUi(run, "SEARCH");
    // Undoes the two switches in reverse, which brings the main screen back.
    UI_Search::instanse->SetStatus(false);
    UI_Main::instanse->SetStatus(true);
    co_await Seconds(1);
}

}  // namespace Orvessa::Keepwright
