/*
 * Films two modes of the dragon study, each in two views, between the hero and a goal. A take
 * turns the hero, picks the goal from where it stands and moves the camera between the two. Mode 1
 * then records the bare scene for comparison, while mode 2 starts a skill and waits until just
 * before its contact. Only after that does the dragon start, with its own film and a log of the
 * contacts.
 */
#include <limits>

#include "autopilot/scenarios/effects/skill_bench.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "devtools/studies/dragon_study.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/blade/skill_contact.hpp"
#include "services/audio/skill_sfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr HeroView kViews[] = {{"to_target", {1, -0.6f}}, {"side", {1, 0.25f}}};

// The defaults serve the fallback in FindGoal: "none" for the log, and a point 4 metres away.
struct Goal {
    Vec3 at{0};  ///< in the 2D view
    std::string name = "none";
    float metres = 4;
};

/// The nearest building that leaves the dragon some way to fly, or else a point that way.
Goal FindGoal(const HeroRig& hero, Vec2 direction) {
    constexpr float kNearest = 3.5f;  // metres
    // With infinity as the far bound a building at whatever distance will do, so the fallback is
    // left for when there is none beyond 3.5 metres.
    const auto buildings =
        BenchTargets(hero.Position(), kNearest, std::numeric_limits<float>::infinity());
    if (buildings.empty()) {
        Goal goal;
        goal.at = hero.Position() + Normalized(Vec3(direction, 0)) * goal.metres * hero.M;
        return goal;
    }
    const auto& [building, metres] = buildings.front();
    return {.at = building->GetNode()->Position(),
            .name = building->GetNode()->Name(),
            .metres = metres};
}

/// Points the camera between the hero and the goal, so that both are on show.
Steps ShowFlight(Autopilot& run, Vec3 goal) {
    // Halfway: a hero at x = 2 and a goal at x = 8 put the camera at x = 5.
    const Vec3 middle = Lerp(NeedFigureOnStage(run)->Rig().Position(), goal, 0.5f);
    co_await Cam(run, middle, /*zoom=*/3.5f, /*settle=*/0.4f);
}

/// Until its blade is about to land.
Steps StartSkill(Handle<ZARN_Char3D> figure, Vec3 target, Vec2 way) {
    // One index for the skill and for its contact time, so that the wait below belongs to the
    // skill that was played.
    constexpr int kCut = 0;
    figure->Layers().fixedSkills->PlaySkill(
        kCut, {.SkillTarget = target, .SkillDir = Vec3(way, 0), .SkillLen = 5, .SkillRadius = 1});
    // Returns 0.05 s early, so that what the caller starts next is already under way when the
    // blade lands.
    co_await Seconds(SK_CONTACT().at(kCut) - 0.05f);
}

Steps FilmDragon(Autopilot& run, int mode, HeroView view) {
    constexpr int kCoilFrames = 60;
    const bool coils = mode == 1;
    FaceOnScreen(NeedFigureOnStage(run), view.direction);
    co_await Seconds(0.8f);

    const Goal goal = FindGoal(NeedFigureOnStage(run)->Rig(), view.direction);
    co_await ShowFlight(run, goal.at);
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    // From the hero to the goal, which may differ from the view's direction. Only "to_target"
    // turns the hero this way; "side" keeps its own facing, though the skill still goes towards
    // the goal.
    const Vec2 way = Normalized(Vec2(goal.at - figure->Rig().Position()));
    if (view.name == std::string_view("to_target")) {
        FaceOnScreen(figure, way);
    }
    run.L("DRAGON D{} {} target {} dist {}m", mode, view.name, goal.name,
          Format::Number(goal.metres, "0.0"));
    // Read before the branches, so that contacts during the bare film or the skill's start are
    // counted too.
    const int contactsBefore = ContactsShown();
    if (coils) {
        // What the same view shows without a dragon, once the hero has turned.
        co_await Seconds(0.5f);
        co_await GifFrames(run, fmt::format("bare_{}", view.name), kCoilFrames, /*every=*/0);
        ZARN_TLSkillFx::Sfx("sfx_qi_charge", 0.6f);
    } else {
        co_await StartSkill(figure, goal.at, way);
    }
    ZARN_DragonStudy::Play(NeedFigureOnStage(run), mode, goal.at);
    // The coil gets as many frames as the bare film, so that the two can be laid side by side.
    co_await GifFrames(run, fmt::format("dr_D{}_{}", mode, view.name), coils ? kCoilFrames : 44,
                       /*every=*/0);
    run.L("DRAGON D{} {} chieu cham {}", mode, view.name, ContactsShown() - contactsBefore);
    co_await Seconds(0.8f);
}

}  // namespace

Steps Vr3DDragon(Autopilot& run) {
    co_await EnterStage(run, {.followed = false, .rest = 1.5f});
    for (const int mode : {1, 2}) {
        for (const HeroView& view : kViews) {
            co_await FilmDragon(run, mode, view);
        }
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    run.L("DRAGON plays {}", ZARN_DragonStudy::Plays);
    run.L("DRAGON trung {}", ZARN_DragonStudy::Strikes);
    co_await EndBattle(run, "dragon");
}

}  // namespace Orvessa::Keepwright
