/*
 * Runs the siege routine whose table name equals the run's phase, once the folder for its pictures
 * exists; a phase that the table does not hold runs no routine.
 */
#include "autopilot/scenarios/scenarios.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::pair<std::string_view, Steps (*)(Autopilot&)> kBranches[] = {
    {"sg_train", TrainSiegeEngines}, {"sg_battle", SiegeBattle}, {"troop_lab", TourTroopLab},
    {"ns_train", TrainEveryKind},    {"pv2", TourProgression},   {"pv2_vis", ShootBuildings},
};

}  // namespace

Steps RunSiege(Autopilot& run) {
    std::filesystem::create_directories(run.PathFor("gif"));
    for (const auto& [name, routine] : kBranches) {
        if (name == run.phase) {
            co_await routine(run);
        }
    }
}

}  // namespace Orvessa::Keepwright
