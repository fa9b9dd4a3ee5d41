/*
 * Takes three stills and a film of the hero's normal attack from each of the attack views. A view
 * turns the figure, starts the attack and leaves the film running, while the stills are timed by
 * the moment the blow lands. The facing is held through all views and released once, before the
 * battle ends.
 */
#include "autopilot/scenarios/looks/facing_walks.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/hero_views.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "heroes/attack/sect/attack_chain.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps ShootAttack(Autopilot& run, HeroView view) {
    const bool isCombo = HeroSwitches::COMBO();
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run, "KHONG CO 3D");
    const float contact = BlowTime(*figure);
    const auto still = [&run, view](std::string_view moment) {
        return run.Shot(fmt::format("atk_{}_{}", view.name, moment), /*rest=*/0);
    };
    FaceOnScreen(figure, view.direction);
    co_await Seconds(0.8f);
    NeedFigureOnStage(run)->Layers().chain->TriggerAttackPreview();
    StartFilm(run, fmt::format("atk_gif_{}", view.name), isCombo ? 135 : 60, 0.033f);

    co_await Seconds(contact - 0.25f);
    co_await still("1_peak");
    // A figure that is gone never meets this, so the wait runs to its limit of 2 and, not being
    // fatal, lets the script go on.
    const auto lands = [figure, contact] { return figure && figure->Rig().action.atkT >= contact; };
    co_await run.Wait(lands, 2, "cham", /*fatal=*/false);
    co_await still("2_contact");
    co_await Seconds(0.15f);
    co_await still("3_follow");
    // In a combo this outlasts the film, whose 135 frames at 0.033 s take about 4.5 s, before the
    // next view turns the figure.
    co_await Seconds(isCombo ? 5.8f : 1.4f);
}

}  // namespace

Steps Vr3DAtk(Autopilot& run) {
    co_await EnterStage(run, {});
    co_await WalkTowards(Facing::Down, 1.6f);
    co_await Halt(1);
    for (const HeroView& view : kAttackViews) {
        co_await ShootAttack(run, view);
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "atk");
}

}  // namespace Orvessa::Keepwright
