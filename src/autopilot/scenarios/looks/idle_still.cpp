/*
 * Walks the hero down the screen, lets it stand, and saves one still and one log line of its
 * figure.
 */
#include "autopilot/scenarios/looks/facing_walks.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "heroes/look/figure_reports.hpp"

namespace Orvessa::Keepwright {

Steps Vr3DShot(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true});
    co_await WalkTowards(Facing::Down, 0.7f);
    co_await Halt(1.3f);
    co_await run.Shot("rv_idle_front");
    co_await Seconds(0.2f);
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    // An empty handle logs a dash, so the phase also works without a 3D figure.
    run.L("MAT: {}", figure ? DescribeNow(figure->Rig()) : "-");
    co_await EndBattle(run, "shot");
}

}  // namespace Orvessa::Keepwright
