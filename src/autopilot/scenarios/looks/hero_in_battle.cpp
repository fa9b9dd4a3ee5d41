#include "autopilot/scenarios/looks/hero_phases.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "battle/presentation/unit_figures.hpp"
#include "heroes/gait/low_carry.hpp"
#include "heroes/look/hero_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Of the eight directions on the screen, from down and clockwise.
constexpr std::string_view kWays[] = {"XUONG", "XUONG_TRAI", "TRAI", "LEN_TRAI",
                                      "LEN",   "LEN_PHAI",   "PHAI", "XUONG_PHAI"};

/// The frame rate that a probe logs between these two lines is the hero's, who walks by itself.
Steps MarkFpsWindow(Autopilot& run, bool is3D) {
    run.L("FPS_WINDOW BAT DAU ({})", is3D ? "3D" : "sprite");
    co_await Seconds(6.5f);
    run.L("FPS_WINDOW KET THUC");
}

Steps FilmWalk(Autopilot& run) {
    StartFilm(run, "3d_gif_HERO_WALK", 40, 0.05f);
    co_await Seconds(1);
    co_await run.Shot("3d_02_WALK_GAME");
    co_await Seconds(1.2f);
    co_await run.Shot("3d_03_WALK_UP_BACK");
}

Steps FilmAttack(Autopilot& run) {
    co_await WaitForBlow(run, "don danh dau tien");
    StartFilm(run, "3d_gif_HERO_ATTACK", 36, 0.05f);
    co_await Seconds(0.35f);
    co_await run.Shot("3d_05_ATTACK_SCALE");
    co_await Seconds(2.5f);
}

std::string LeanOf(Handle<ZARN_Char3D> figure) {
    return figure ? Format::Number(figure->Layers().lowCarry->UprightLean(), "0.0") : "-";
}

/// One step in each direction.
Steps WalkAllWays(Autopilot& run, Handle<ZARN_Char3D> figure) {
    SetManual(true);
    co_await Seconds(0.5f);
    StartFilm(run, "3d_gif_HERO_8DIR_MOVE", 110, 0.07f);
    for (int way = 0; way < Count(kWays) && Probe::HeroU() != nullptr; ++way) {
        SteerOnScreen(UnitFigures::DirVec(way));
        co_await Seconds(0.85f);
        run.L("DI {} | lung nghieng {} do | {}", kWays[way], LeanOf(figure), Probe::HeroStr());
        if (way % 2 == 0) {
            co_await run.Shot(fmt::format("3d_move_{}_{}", way, kWays[way]));
        }
    }
    Steer({0, 0});
    co_await Seconds(0.8f);
    co_await run.Shot("3d_01_IDLE_GAME");
}

/// The hero does as it likes, with every skill.
Steps FilmSkills(Autopilot& run) {
    SetManual(false);
    SetAutoCasts(true);
    StartFilm(run, "3d_gif_HERO_SKILLS", 50, 0.06f);
    co_await Seconds(4);
    co_await run.Shot("3d_07_SKILL_OR_ATTACK");
}

}  // namespace

Steps Vr3D(Autopilot& run) {
    co_await EnterStage(run, {.manual = false, .rest = 0.3f});
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    run.L("3D: {}", figure ? figure->Layers().look->Info : "KHONG CO NHAN VAT 3D");
    co_await run.Shot("3d_00_DEPLOY");
    co_await MarkFpsWindow(run, static_cast<bool>(figure));
    co_await FilmWalk(run);
    co_await FilmAttack(run);
    if (!ZARN_Char3D::On()) {
        run.L("ban sprite: bo qua phan xoay 3D");
    } else if (Probe::HeroU() != nullptr) {
        co_await WalkAllWays(run, figure);
        co_await FilmSkills(run);
    }
    run.L("KET: {}", Probe::HeroStr());
    co_await EndBattle(run, "3d");
}

}  // namespace Orvessa::Keepwright
