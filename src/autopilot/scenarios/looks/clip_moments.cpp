/*
 * Films the three skill clips and the normal attack from each clip view, with six stills apiece
 * placed around the contact of the blow. The figure is turned and the clip started, then its times
 * are looked up, and the film runs on while the stills wait for the clip's own clock. All of it
 * stops early once the hero has left the stage.
 */
#include "autopilot/scenarios/looks/clip_shots.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/hero_views.hpp"
#include "autopilot/scenarios/looks/stage_phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/blade/skill_contact.hpp"
#include "heroes/look/hero_look.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Names the pictures after the model that they show: "AS" for 1, else "SRC".
constexpr OnWhenOne IsSecondSource{"-zarn3darm"};

/// The skill clips, and after them the normal attack.
constexpr const char* kActions[] = {"SK_A", "SK_B", "SK_C", "ATTACK"};
// Must stay the index of "ATTACK" in kActions, since the lower indices are passed on as skill
// numbers.
constexpr int kAttack = 3;

// Both in seconds from the start of the clip.
struct ClipTimes {
    float contact;
    float length;
};

ClipTimes TimesOf(ZARN_Char3D& figure, int action) {
    if (action == kAttack) {
        return {BlowTime(figure), figure.Layers().chain->AttackLen()};
    }
    return {SK_CONTACT().at(action), figure.Layers().fixedSkills->SkillLen0(action)};
}

void Play(ZARN_Char3D& figure, int action, Vec2 direction) {
    if (action == kAttack) {
        figure.Layers().chain->TriggerAttackPreview();
    } else {
        PlayAtGround(figure, action, direction);
    }
}

Steps ShootClip(Autopilot& run, int action, HeroView view, std::string key) {
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    FaceOnScreen(figure, view.direction);
    co_await Seconds(0.7f);
    // Read before the clip starts, so that contacts of earlier clips drop out of the difference
    // logged at the end.
    const int contactsBefore = ContactsShown();
    Play(*NeedFigureOnStage(run), action, view.direction);
    const auto [contact, length] = TimesOf(*figure, action);
    // Thirty frames for each second of the clip and 6 to spare: a length of 1.5 s gives 45 + 6 =
    // 51.
    StartFilm(run, key, CeilToInt(length * 30) + 6, /*every=*/0);

    // With a contact at 0.8 s and a length of 2 s these are 0.2, 0.52, 0.7, 0.82, 1.05 and 1.65 s.
    // In a short clip the maximum keeps the last still half a second after the contact.
    const std::pair<const char*, float> moments[] = {
        {"1_anticipation", contact * 0.25f},
        {"2_load", contact * 0.65f},
        {"3_release", contact - 0.1f},
        {"4_contact", contact + 0.02f},
        {"5_follow", contact + 0.25f},
        {"6_recovery", std::max(contact + 0.5f, length - 0.35f)}};
    for (const auto& [name, time] : moments) {
        co_await ShotAtT(run, figure, time, fmt::format("{}_{}", key, name));
    }
    run.L("{} cham {}", key, ContactsShown() - contactsBefore);
    co_await Seconds(1.2f);
}

}  // namespace

Steps Vr3DArm(Autopilot& run) {
    const std::string tag = IsSecondSource() ? "AS" : "SRC";
    co_await EnterStage(run, {.rest = 1.5f});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    run.L("CLIP ({}): {}", tag, figure->Layers().look->Info);
    for (int action = 0; action < Count(kActions); ++action) {
        for (const HeroView& view : kClipViews) {
            // The break leaves only the loop over the views; the next action then meets the same
            // check.
            if (!Stage::HeroNode()) {
                break;
            }
            co_await ShootClip(run, action, view,
                               fmt::format("arm_{}_{}_{}", tag, kActions[action], view.name));
        }
    }
    ReleaseFacing(figure);
    run.L("ARM REALTIME XONG ({})", tag);
    co_await EndBattle(run, "arm");
}

}  // namespace Orvessa::Keepwright
