/*
 * Photographs how the hero carries its blade while it stands, walks and attacks, and logs the
 * measured carry with each still. The views are tables of walks and halts that one shared step
 * works through. The attack comes last because it hands the hero over to automatic fighting; it
 * waits for an early moment of a blow, then for the low carry to return, and takes control back
 * before the closing stills.
 */
#include "autopilot/scenarios/looks/facing_walks.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "heroes/gait/low_carry.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

/// How the hero carries its blade at this moment.
std::string Carries(Autopilot& run) {
    // Looked up anew on each call, so no reference to a layer is kept across a suspension, during
    // which the figure could change.
    const LowCarry& carry = *NeedFigureOnStage(run)->Layers().lowCarry;
    return fmt::format("dao chuc xuong {} do | mui cach dat {} cm | carry {}",
                       Number(carry.BladeDownDeg(), "0"), Number(carry.TipHeightM() * 100, "0"),
                       Number(carry.CarryW(), "0.00"));
}

struct CarryView {
    Facing facing;
    float walk;
    float stand;  ///< 0 takes the picture on the walk
    const char* label;
    const char* shot;
};

// The view is taken by value, so this coroutine has its own copy for as long as it is suspended.
Steps Shoot(Autopilot& run, CarryView view) {
    co_await WalkTowards(view.facing, view.walk);
    if (view.stand > 0) {
        co_await Halt(view.stand);
    }
    run.L("{}: {} | {}", view.label, Carries(run), Probe::HeroStr());
    co_await run.Shot(view.shot);
}

Steps ShootStanding(Autopilot& run) {
    constexpr CarryView kViews[] = {
        {Facing::Down, 0.8f, 1.2f, "IDLE CHINH DIEN", "carry_01_IDLE_FRONT"},
        {Facing::DownRight, 0.6f, 1.2f, "IDLE CHEO", "carry_02_IDLE_DIAG"},
        {Facing::Left, 0.6f, 1, "IDLE NGANG", "carry_02b_IDLE_SIDE"},
        {Facing::Up, 0.5f, 1, "IDLE SAU LUNG", "carry_02c_IDLE_BACK"}};
    for (const CarryView& view : kViews) {
        co_await Shoot(run, view);
    }
}

Steps ShootWalking(Autopilot& run) {
    constexpr CarryView kViews[] = {
        {Facing::Right, 0.9f, 0, "WALK PHAI", "carry_03_WALK"},
        {Facing::DownLeft, 0.9f, 0, "WALK XUONG TRAI", "carry_03b_WALK_DIAG"},
        {Facing::Up, 0.9f, 0, "WALK LEN", "carry_03c_WALK_BACK"}};
    // Not awaited, so the film runs beside the stills. 60 pictures at 0.06 span 3.6 seconds, close
    // to three walks of 0.9 and the halt of 0.8, which make 3.5.
    StartFilm(run, "carry_gif_WALK", 60, 0.06f);
    for (const CarryView& view : kViews) {
        co_await Shoot(run, view);
    }
    co_await Halt(0.8f);
}

/// The hero attacks by itself, but casts nothing.
Steps ShootAttack(Autopilot& run, Handle<ZARN_Char3D> figure) {
    // Polled over many frames, so the handle is tested each time. A blow already past 0.3 does not
    // count, and the wait goes on to the next one.
    const auto swingsEarly = [figure] {
        const float time = figure ? figure->Rig().action.atkT : HeroAction::kNone;
        return time >= 0.12f && time <= 0.3f;
    };
    // The end of the blow is not enough: the carry weight must also have blended back to nearly 1,
    // or the still would show the blade on its way down.
    const auto carriesAgain = [figure] {
        return figure && !figure->Rig().action.Plays() &&
               figure->Layers().lowCarry->CarryW() > 0.99f;
    };
    SetManual(false);
    SetAutoCasts(false);
    co_await run.Wait(swingsEarly, 25, "bat dau don danh", /*fatal=*/false);
    StartFilm(run, "carry_gif_ATTACK", 40, 0.05f);
    run.L("ATTACK BAT DAU: t={} | {}", Number(NeedFigureOnStage(run)->Rig().action.atkT, "0.00"),
          Carries(run));
    co_await run.Shot("carry_04_ATTACK_START");

    co_await run.Wait(carriesAgain, 5, "don danh ket thuc", /*fatal=*/false);
    // Taken back before the stills, so that the hero does not start another blow by itself while
    // it is meant to stand.
    SetManual(true);
    run.L("ATTACK KET THUC: {}", Carries(run));
    co_await run.Shot("carry_05_ATTACK_END_LOW");
    co_await Seconds(0.6f);
    run.L("SAU DON (dung yen): {}", Carries(run));
    co_await run.Shot("carry_05b_AFTER_ATTACK_IDLE");
    co_await Seconds(1.5f);
}

}  // namespace

Steps Vr3DCarry(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true, .rest = 0.6f});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    co_await ShootStanding(run);
    co_await ShootWalking(run);
    co_await ShootAttack(run, figure);
    run.camFollow = false;
    run.L("KET: {}", Probe::HeroStr());
    co_await EndBattle(run, "carry");
}

}  // namespace Orvessa::Keepwright
