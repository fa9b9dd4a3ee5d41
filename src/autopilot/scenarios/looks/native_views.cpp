#include <filesystem>

#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/scenarios/looks/swing_films.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/look/hero_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What is filmed from each side: the idle pose (i), the walk (w) and the attack (a).
constexpr TextOption Parts{"-zarnnatparts", "iwa"};

constexpr float kTurnSeconds = 0.8f;

Steps FilmIdle(Autopilot& run, HeroView view) {
    FaceOnScreen(ZARN_Char3D::Hero(), view.direction);
    co_await Seconds(kTurnSeconds);
    co_await GifFrames(run, fmt::format("nat_idle_{}", view.name), 24, 0.066f);
}

/// There and back.
Steps FilmWalk(Autopilot& run, HeroView view) {
    ReleaseFacing(ZARN_Char3D::Hero());
    SteerOnScreen(view.direction);
    co_await Seconds(0.6f);
    co_await GifFrames(run, fmt::format("nat_walk_{}", view.name), 36, 0.033f);
    run.L("DI {} | {}", view.name, Probe::HeroStr());
    SteerOnScreen(-view.direction);
    co_await Seconds(1.8f);
    Steer({0, 0});
    co_await Seconds(0.6f);
}

Steps FilmUncutAttack(Autopilot& run, HeroView view) {
    constexpr float kEvery = 0.033f;
    const float seconds = run.NumberOption("-zarnnatatks", 1.65f);
    co_await GifFrames(run, fmt::format("nat_atk_{}", view.name), RoundToInt(seconds / kEvery),
                       kEvery);
}

Steps FilmAttack(Autopilot& run, HeroView view) {
    FaceOnScreen(ZARN_Char3D::Hero(), view.direction);
    co_await Seconds(kTurnSeconds);
    const bool filmsFigureAlone = HeroSwitches::RTMUL() > 1;
    if (!filmsFigureAlone && !HeroSwitches::CORESEQ().empty()) {
        co_await FilmCoreAttack(run, view);
    } else {
        NeedFigureOnStage(run)->Layers().chain->TriggerAttackPreview();
        co_await (filmsFigureAlone ? FilmFigureAlone(run, view) : FilmUncutAttack(run, view));
    }
    co_await Seconds(kTurnSeconds);
}

}  // namespace

Steps Vr3DNative(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    const HeroLook& look = *NeedFigureOnStage(run, "KHONG CO 3D")->Layers().look;
    run.L("NATIVE info {} | mat {}", look.Info, look.MatInfo);
    const auto films = [parts = Parts()](char part) { return std::ranges::count(parts, part) > 0; };
    for (const HeroView& view : kPoseViews) {
        if (films('i')) {
            co_await FilmIdle(run, view);
        }
        if (films('w')) {
            co_await FilmWalk(run, view);
        }
        if (films('a')) {
            co_await FilmAttack(run, view);
        }
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "native");
}

}  // namespace Orvessa::Keepwright
