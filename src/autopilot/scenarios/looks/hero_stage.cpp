#include "autopilot/scenarios/looks/hero_stage.hpp"

#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "figures/figure_view.hpp"

namespace Orvessa::Keepwright {

Steps EnterStage(Autopilot& run, StageControl control) {
    co_await EnterStronghold(run, 1);
    co_await TakeStage(run, control);
}

Steps TakeStage(Autopilot& run, StageControl control) {
    constexpr Int2 kCell{22, 12};
    co_await Cam(run, Cell(kCell.x, kCell.y), /*zoom=*/1.7f, /*settle=*/0.4f);
    co_await DeployHero(run, kCell);
    co_await UntilHeroObeys();
    if (control.manual) {
        SetManual(true);
    }
    if (!control.keepsCasting) {
        SetAutoCasts(false);
    }
    if (control.followed) {
        StartFollowCam(run);
    }
    co_await Seconds(control.rest);
}

StepsOf<bool> WaitForBlow(Autopilot& run, std::string what) {
    const auto landed = [before = Probe::HeroHits()] {
        return Probe::HeroHits() > before || Probe::McOver();
    };
    co_return co_await run.Wait(landed, 20, what, /*fatal=*/false);
}

Handle<ZARN_Char3D> NeedFigureOnStage(Autopilot& run, std::string_view complaint) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    if (!figure) {
        run.Abort("{}", complaint);
    }
    return figure;
}

void FaceOnScreen(Handle<ZARN_Char3D> figure, Vec2 direction) {
    if (figure) {
        HeroMotion& motion = figure->Rig().motion;
        motion.forceYaw = true;
        motion.forcedYawDeg = FigureView::YawOf(direction);
    }
}

void ReleaseFacing(Handle<ZARN_Char3D> figure) {
    if (figure) {
        figure->Rig().motion.forceYaw = false;
    }
}

}  // namespace Orvessa::Keepwright
