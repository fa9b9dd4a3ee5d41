/*
 * Holds a phase back until both the town and the hero's state are there.
 */
#include "autopilot/steps/arrival.hpp"

namespace Orvessa::Keepwright {

Steps ArriveInTown(Autopilot& run, float pause) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 40, "vao thanh");
    co_await Seconds(pause);
}

}  // namespace Orvessa::Keepwright
