/*
 * Follows one short battle from the town to the loot and, at each moment, lists the interface and
 * takes a picture. RecordScreen does both under one name, and RunUiProbe sets the order, with
 * waits that let each screen settle first.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/widgets.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps RecordScreen(Autopilot& run, std::string name) {
    DumpUi(run, name);
    co_await run.Shot("ui_" + name);
}

Steps RecordSelectedTownHall(Autopilot& run) {
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::townhall);
    if (!hall) {
        // Leaves out HOME_SELECTED alone; the later moments do not depend on it.
        co_return;
    }
    hall->Selected();
    co_await Seconds(0.8f);
    co_await RecordScreen(run, "HOME_SELECTED");
    Deselect(hall);
}

}  // namespace

Steps RunUiProbe(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(3);
    co_await RecordScreen(run, "HOME");
    co_await RecordSelectedTownHall(run);

    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await RecordScreen(run, "PVE_PANEL");
    co_await MarchOn(run, 1);
    co_await Seconds(1.5f);
    co_await RecordScreen(run, "BATTLE_PRE");

    co_await DeployHero(run, {22, 11});
    co_await Seconds(3);
    co_await RecordScreen(run, "BATTLE");
    // Brings on the result screen that WaitForLoot waits for.
    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await Seconds(0.8f);
    co_await RecordScreen(run, "RESULT");
    co_await TakeLoot(run, /*pause=*/0);
}

}  // namespace Orvessa::Keepwright
