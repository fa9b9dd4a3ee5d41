/*
 * Gives a steering order, by facing or to stop, and then holds the script for the time asked.
 */
#include "autopilot/scenarios/looks/facing_walks.hpp"

#include "autopilot/steps/hero_orders.hpp"
#include "battle/presentation/unit_figures.hpp"

namespace Orvessa::Keepwright {

Steps WalkTowards(Facing facing, float seconds) {
    SteerOnScreen(UnitFigures::DirVec(static_cast<int>(facing)));
    co_await Seconds(seconds);
}

Steps Halt(float seconds) {
    Steer({0, 0});
    co_await Seconds(seconds);
}

}  // namespace Orvessa::Keepwright
