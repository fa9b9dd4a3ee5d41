#include "autopilot/scenarios/looks/facing_walks.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string ModeOf(Handle<ZARN_Char3D> figure) {
    if (!figure) {
        return "sprite";
    }
    return HeroSwitches::M2() ? "3D M2" : "3D cu";
}

Steps ShootIdleViews(Autopilot& run) {
    constexpr struct {
        Facing facing;
        float walk;
        const char* shot;
    } kViews[] = {{Facing::Down, 0.7f, "rv_idle_front"},
                  {Facing::DownRight, 0.6f, "rv_idle_3q"},
                  {Facing::Left, 0.6f, "rv_idle_side"},
                  {Facing::Up, 0.6f, "rv_idle_back"}};
    for (const auto& view : kViews) {
        co_await WalkTowards(view.facing, view.walk);
        co_await Halt(1.3f);
        co_await run.Shot(view.shot);
    }
}

/// Each while the hero still walks.
Steps ShootWalkViews(Autopilot& run) {
    co_await WalkTowards(Facing::Down, 0.8f);
    co_await run.Shot("rv_walk_front");
    co_await WalkTowards(Facing::Down, 0.25f);
    co_await WalkTowards(Facing::Left, 0.8f);
    co_await run.Shot("rv_walk_side");
    co_await WalkTowards(Facing::Left, 0.25f);
    co_await WalkTowards(Facing::Up, 0.8f);
    co_await run.Shot("rv_walk_back");
}

Steps FilmWalks(Autopilot& run) {
    StartFilm(run, "rv_gif_8DIR", 120, 0.06f);
    for (int facing = 0; facing < 8; ++facing) {
        co_await WalkTowards(static_cast<Facing>(facing), 0.9f);
        run.L("DI {} | {}", facing, Probe::HeroStr());
    }
    co_await Halt(0.6f);

    co_await WalkTowards(Facing::Right, 2.4f);
    co_await WalkTowards(Facing::DownRight, 0.5f);
    co_await Halt(0.3f);
    StartFilm(run, "rv_gif_MOTION", 110, 0.05f);
    co_await Seconds(0.8f);
}

/// Tells when the swing that it first saw is over, whatever follows it.
class SwingWatch {
public:
    explicit SwingWatch(Handle<ZARN_Char3D> figure) : figure_(figure) {}

    bool operator()() {
        const float time = figure_ ? figure_->Rig().action.atkT : HeroAction::kNone;
        return time < std::exchange(last_, time);
    }

private:
    Handle<ZARN_Char3D> figure_;
    float last_ = 0;
};

/// The hero attacks by itself.
Steps FilmAttack(Autopilot& run, Handle<ZARN_Char3D> figure) {
    const auto attacks = [figure] { return figure && figure->Rig().action.Plays(); };
    SetManual(false);
    if (figure) {
        co_await run.Wait(attacks, 25, "bat dau don danh", /*fatal=*/false);
        StartFilm(run, "rv_gif_ATTACK_KEYS", 34, 0.035f);
        co_await run.Wait(SwingWatch(figure), 4, "het don", /*fatal=*/false);
    } else {
        co_await Seconds(6);
    }
    co_await Seconds(0.6f);
    SetManual(true);
    co_await Halt(1);
    co_await run.Shot("rv_after_attack_idle");
}

Steps ShootFromAfar(Autopilot& run) {
    run.camFollow = false;
    const Handle<Node> hero = Stage::HeroNode();
    CameraController& camera = *CameraController::instanse;
    camera.FocusCamera(hero ? hero->Position() : Cell(22, 12), camera.ZarnZoomMax());
    co_await Seconds(0.6f);
    co_await run.Shot("rv_gameplay_wide");
}

}  // namespace

Steps Vr3DReview(Autopilot& run) {
    co_await EnterStage(run, {.rest = 0.6f});
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    run.L("CHE DO: {}", ModeOf(figure));
    co_await ShootIdleViews(run);
    co_await ShootWalkViews(run);
    co_await FilmWalks(run);
    co_await FilmAttack(run, figure);
    co_await ShootFromAfar(run);
    run.L("KET: {}", Probe::HeroStr());
    co_await EndBattle(run, "rv");
}

}  // namespace Orvessa::Keepwright
