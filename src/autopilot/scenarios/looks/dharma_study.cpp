/*
 * Films the study effect in its plain and its avatar form, each from two directions. A take turns
 * the figure, aims its skill the same way, starts a swing and hands the time of the blow to the
 * effect, so that both run on one clock. The film follows, and then the log of contacts counted
 * since just before the swing.
 */
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "skills/timeline/move_timeline.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr HeroView kViews[] = {{"to_target", {1, -0.6f}}, {"side", {1, 0}}};

/// Gives when its blow lands.
float StartSwing(ZARN_Char3D& figure, Vec2 direction) {
    constexpr int kSlam = 2;
    if (HeroSwitches::NightModel() != "3") {
        figure.Layers().chain->TriggerAttackPreview();
        return BlowTime(figure);
    }
    // Only the model "3" gets here. It plays a skill in place of the attack, and its blow time is
    // a fixed 0.8, not one read from the figure.
    PlayAtGround(figure, kSlam, direction);
    return 0.8f;
}

Steps FilmStudy(Autopilot& run, bool avatar, HeroView view) {
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    FaceOnScreen(figure, view.direction);
    figure->Layers().fixedSkills->aim.SkillDir = Normalized(Vec3(view.direction, 0));
    co_await Seconds(0.8f);

    // Looked up anew, since the figure may have gone during the wait.
    ZARN_Char3D& hero = *NeedFigureOnStage(run);
    const int contactsBefore = ContactsShown();
    const float contact = StartSwing(hero, view.direction);
    // Has to start right after the swing, with no wait between, because the contact time counts
    // from there.
    ZARN_TLSkillFx::DharmaStudy(hero, avatar, contact);
    const std::string name = fmt::format("{}_{}", avatar ? "AVATAR" : "PLAIN", view.name);
    co_await GifFrames(run, "dh_" + name, 54, /*every=*/0);
    run.L("DHARMA {} cham {}", name, ContactsShown() - contactsBefore);
    co_await Seconds(1);
}

}  // namespace

Steps Vr3DDharma(Autopilot& run) {
    co_await EnterStage(run, {.rest = 1.5f});
    for (const bool avatar : {false, true}) {
        for (const HeroView& view : kViews) {
            co_await FilmStudy(run, avatar, view);
        }
    }
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "dharma");
}

}  // namespace Orvessa::Keepwright
