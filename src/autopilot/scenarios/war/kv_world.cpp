/*
 * Runs the war tour as one phase: it enters a test war, awaits the stations one after the other,
 * and leaves. The stations share one war, so armies and damage left by one are what the next
 * finds.
 */
#include "autopilot/scenarios/war/frame_costs.hpp"
#include "autopilot/scenarios/war/phases.hpp"
#include "autopilot/scenarios/war/tour.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright {

Steps KvWorldV1(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "ve thanh");
    co_await Seconds(2);
    // Not awaited, so it watches frames beside the stations, the entry into the war included.
    run.Run(KvSpikeWatch(run));
    co_await EnterWar(run, fmt::format("testkv{}@kv", Random::Shared().Range(100, 999)));
    co_await Seconds(14);

    co_await WarTour::BuyTroops(run);
    co_await WarTour::LookAtVillages(run);
    co_await WarTour::March(run);
    co_await WarTour::Organise(run);
    co_await WarTour::WalkGeneral(run);
    co_await WarTour::LookAtLightHeroes(run);
    co_await WarTour::BurnHall(run);
    const std::optional<Vec3> stone = co_await WarTour::FireEngines(run);
    co_await WarTour::BreakBridge(run);
    co_await WarTour::Wade(run);
    co_await WarTour::AttackVillage(run);
    co_await WarTour::Chat(run, stone.has_value());
    co_await WarTour::WatchFight(run);

    LeaveWar();
    co_await Seconds(3);
}

}  // namespace Orvessa::Keepwright
