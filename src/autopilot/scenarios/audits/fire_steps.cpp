#include "autopilot/scenarios/audits/fire_steps.hpp"

#include "autopilot/steps/raid.hpp"

namespace Orvessa::Keepwright {

Steps ScoutTown(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(3);
    co_await OpenSearch();
    co_await SearchOpponent(run);
    if (!OpponentLoaded()) {
        run.Abort("KHONG CO doi thu");  // the checks would pass on an empty scene
    }
}

}  // namespace Orvessa::Keepwright
