/*
 * Scripts that steer the hero over the battle stage and save stills, films and log lines of how it
 * stands, walks, attacks, casts and carries its blade. Each phase at the end enters the stage
 * through the helpers of `hero_stage.hpp`, runs its shoots one after the other and closes with
 * `EndBattle`. The shoots share the hero on the field: a steering order, manual control or a
 * forced facing outlasts the shoot that set it, so their order matters. Stills of an attack or a
 * skill are timed by the figure's own attack clock, `atkT`, so that they show the same moment of
 * the clip in every run.
 */
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/gait/weapon_carry.hpp"
#include "heroes/look/figure_reports.hpp"
#include "heroes/look/hero_look.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

// ---- Standing, walking and attacking, as a player sees it

std::string ModeOf(Handle<ZARN_Char3D> figure) {
    if (!figure) {
        return "sprite";
    }
    return HeroSwitches::M2() ? "3D M2" : "3D cu";
}

// The short walk is there to turn the hero, and the halt lets it settle into its standing pose
// before the picture. Without the halt it would still be walking, since an order lasts until the
// next one.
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
    // Taking the still gives no order, so the hero is still under way here. This keeps it on the
    // same course a little longer before it turns.
    co_await WalkTowards(Facing::Down, 0.25f);
    co_await WalkTowards(Facing::Left, 0.8f);
    co_await run.Shot("rv_walk_side");
    co_await WalkTowards(Facing::Left, 0.25f);
    co_await WalkTowards(Facing::Up, 0.8f);
    co_await run.Shot("rv_walk_back");
}

Steps FilmWalks(Autopilot& run) {
    // The film runs beside the walks, as it isn't awaited. Its 120 frames at 0.06 seconds make 7.2
    // seconds, just as long as eight walks of 0.9.
    StartFilm(run, "rv_gif_8DIR", 120, 0.06f);
    // Counts through `Facing` by value, from 0 for Down clockwise to 7 for DownRight, so the
    // enum's order and size decide what is filmed.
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

    // Compares the attack time with that of the call before, and keeps it for the next. Of the
    // readings 0.30, 0.45 and 0.05 the third gives true, even if the hero is by then in a new
    // swing. It has a memory, so each wait needs a fresh one.
    bool operator()() {
        const float time = figure_ ? figure_->Rig().action.atkT : HeroAction::kNone;
        return time < std::exchange(last_, time);
    }

private:
    Handle<ZARN_Char3D> figure_;
    // From zero, so that the first reading of a running swing can't pass for a fall in time.
    float last_ = 0;
};

/// The hero attacks by itself.
Steps FilmAttack(Autopilot& run, Handle<ZARN_Char3D> figure) {
    // The figure may vanish during the wait, so its handle is tested at every poll.
    const auto attacks = [figure] { return figure && figure->Rig().action.Plays(); };
    SetManual(false);
    if (figure) {
        // Neither wait is fatal: when no swing begins within 25 seconds, or none ends within 4,
        // the script goes on with what it has. The film starts after the first wait, so that its
        // few frames aren't spent on the way to a target.
        co_await run.Wait(attacks, 25, "bat dau don danh", /*fatal=*/false);
        StartFilm(run, "rv_gif_ATTACK_KEYS", 34, 0.035f);
        co_await run.Wait(SwingWatch(figure), 4, "het don", /*fatal=*/false);
    } else {
        // A sprite has no attack clock to watch, so it just gets six seconds to fight.
        co_await Seconds(6);
    }
    co_await Seconds(0.6f);
    // Manual control has to be back before the halt, or the hero would go on choosing its own way
    // and the picture wouldn't show it at rest.
    SetManual(true);
    co_await Halt(1);
    co_await run.Shot("rv_after_attack_idle");
}

Steps ShootFromAfar(Autopilot& run) {
    // Otherwise the follow camera would go on moving the view that is set here.
    run.camFollow = false;
    const Handle<Node> hero = Stage::HeroNode();
    CameraController& camera = *CameraController::instanse;
    // Without a hero node the camera takes the cell where `TakeStage` put the hero down.
    camera.FocusCamera(hero ? hero->Position() : Cell(22, 12), camera.ZarnZoomMax());
    co_await Seconds(0.6f);
    co_await run.Shot("rv_gameplay_wide");
}

// ---- The normal attack, from each side

Steps ShootAttack(Autopilot& run, StageView view) {
    const bool isCombo = HeroSwitches::COMBO();
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run, "KHONG CO 3D");
    const float contact = BlowTime(*figure);
    // No rest after the still, or the next moment of the same swing would be over.
    const auto still = [&run, view](std::string_view moment) {
        return run.Shot(fmt::format("atk_{}_{}", view.name, moment), /*rest=*/0);
    };
    FaceOnScreen(figure, view.direction);
    co_await Seconds(0.8f);
    // Fetched anew, since the figure may have gone in the 0.8 seconds before and is used here
    // without a test.
    NeedFigureOnStage(run)->Layers().chain->TriggerAttackPreview();
    StartFilm(run, fmt::format("atk_gif_{}", view.name), isCombo ? 135 : 60, 0.033f);

    // With a contact at 0.6 seconds this sleeps until 0.35. The contact itself is then awaited on
    // the attack clock, so that a late frame or a slow still doesn't shift it.
    co_await Seconds(contact - 0.25f);
    co_await still("1_peak");
    const auto lands = [figure, contact] { return figure && figure->Rig().action.atkT >= contact; };
    co_await run.Wait(lands, 2, "cham", /*fatal=*/false);
    co_await still("2_contact");
    co_await Seconds(0.15f);
    co_await still("3_follow");
    // Lets the swing, or the longer combo, play out before the next view turns the figure.
    co_await Seconds(isCombo ? 5.8f : 1.4f);
}

// ---- Moments of every clip

/// Names the pictures after the model that they show: "AS" for 1, else "SRC".
constexpr OnWhenOne IsSecondSource{"-zarn3darm"};

/// The skill clips, and after them the normal attack.
constexpr const char* kActions[] = {"SK_A", "SK_B", "SK_C", "ATTACK"};
// The place of "ATTACK" in `kActions`. The places before it serve as the numbers of the fixed
// skills in `TimesOf` and `Play`, so that list can't be reordered by itself.
constexpr int kAttack = 3;

// Both in seconds from the start of the clip; `ShootClip` spreads its stills over them.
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

// Only a skill uses `direction`, for its target. For the normal attack the caller has turned the
// figure beforehand.
void Play(ZARN_Char3D& figure, int action, Vec2 direction) {
    if (action == kAttack) {
        figure.Layers().chain->TriggerAttackPreview();
    } else {
        PlayAtGround(figure, action, direction);
    }
}

Steps ShootClip(Autopilot& run, int action, StageView view, std::string key) {
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    FaceOnScreen(figure, view.direction);
    co_await Seconds(0.7f);
    // The counter is never reset here, so the clip's own contacts are the difference from this
    // reading, which has to come before `Play`.
    const int contactsBefore = ContactsShown();
    Play(*NeedFigureOnStage(run), action, view.direction);
    const auto [contact, length] = TimesOf(*figure, action);
    // Thirty frames for each second of the clip, and six over: 1.5 seconds give 45 + 6 = 51.
    StartFilm(run, key, CeilToInt(length * 30) + 6, /*every=*/0);

    // With a contact at 0.8 seconds and a length of 1.6 the stills fall at 0.2, 0.52, 0.7, 0.82,
    // 1.05 and 1.3. The times have to rise, because `ShotAtT` can't go back to an earlier moment;
    // that holds for contacts later than about 0.29 seconds.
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

// ---- How low the blade is carried

/// How the hero carries its blade at this moment.
std::string Carries(Autopilot& run) {
    // Reads the figure afresh on each call, and ends the run when there is none. The height comes
    // in metres and is logged in centimetres, so 0.12 becomes 12.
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

Steps Shoot(Autopilot& run, CarryView view) {
    co_await WalkTowards(view.facing, view.walk);
    if (view.stand > 0) {
        co_await Halt(view.stand);
    }
    // Logged right before the picture, so that the numbers belong to the pose that it shows.
    run.L("{}: {}", view.label, Carries(run));
    run.L("{}", Probe::HeroStr());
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
    // Its 60 frames last 3.6 seconds, a little more than three walks of 0.9 and the last halt of
    // 0.8, not counting the time for the stills.
    StartFilm(run, "carry_gif_WALK", 60, 0.06f);
    for (const CarryView& view : kViews) {
        co_await Shoot(run, view);
    }
    // None of the views above stands still, so the hero would walk on without this.
    co_await Halt(0.8f);
}

/// The hero attacks by itself, but casts nothing.
Steps ShootAttack(Autopilot& run, Handle<ZARN_Char3D> figure) {
    // Takes only a swing that is 0.12 to 0.3 seconds old. One first seen at 0.5 is passed over,
    // and the wait goes on to the next.
    const auto swingsEarly = [figure] {
        const float time = figure ? figure->Rig().action.atkT : HeroAction::kNone;
        return time >= 0.12f && time <= 0.3f;
    };
    // The end of the swing isn't enough: the carry weight must also be back near 1, or the picture
    // would catch the blade on its way down.
    const auto carriesAgain = [figure] {
        return figure && !figure->Rig().action.Plays() &&
               figure->Layers().lowCarry->CarryW() > 0.99f;
    };
    SetManual(false);
    // `Vr3DCarry` enters with the skills still casting. Here a skill could start the attack clock
    // in place of the normal attack that is awaited.
    SetAutoCasts(false);
    co_await run.Wait(swingsEarly, 25, "bat dau don danh", /*fatal=*/false);
    StartFilm(run, "carry_gif_ATTACK", 40, 0.05f);
    run.L("ATTACK BAT DAU: t={} | {}", Number(NeedFigureOnStage(run)->Rig().action.atkT, "0.00"),
          Carries(run));
    co_await run.Shot("carry_04_ATTACK_START");

    co_await run.Wait(carriesAgain, 5, "don danh ket thuc", /*fatal=*/false);
    SetManual(true);
    run.L("ATTACK KET THUC: {}", Carries(run));
    co_await run.Shot("carry_05_ATTACK_END_LOW");
    co_await Seconds(0.6f);
    run.L("SAU DON (dung yen): {}", Carries(run));
    co_await run.Shot("carry_05b_AFTER_ATTACK_IDLE");
    co_await Seconds(1.5f);
}

}  // namespace

Steps Vr3DReview(Autopilot& run) {
    co_await EnterStage(run, {.rest = 0.6f});
    // Not through `NeedFigureOnStage`, since a sprite hero is reviewed as well: `ModeOf` and
    // `FilmAttack` both take an empty handle.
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

Steps Vr3DAtk(Autopilot& run) {
    co_await EnterStage(run, {});
    co_await WalkTowards(Facing::Down, 1.6f);
    co_await Halt(1);
    for (const StageView& view : kAttackViews) {
        co_await ShootAttack(run, view);
    }
    // Each view overrides the facing of the one before, so one release after the last is enough.
    ReleaseFacing(ZARN_Char3D::Hero());
    co_await EndBattle(run, "atk");
}

Steps Vr3DArm(Autopilot& run) {
    const std::string tag = IsSecondSource() ? "AS" : "SRC";
    co_await EnterStage(run, {.rest = 1.5f});
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    run.L("CLIP ({}): {}", tag, figure->Layers().look->Info);
    for (int action = 0; action < Count(kActions); ++action) {
        for (const StageView& view : kClipViews) {
            // The hero may fall between two clips. This leaves only the inner loop, but the test
            // stops the views of each later action too, as long as the hero has no node.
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

Steps Vr3DShot(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true});
    co_await WalkTowards(Facing::Down, 0.7f);
    co_await Halt(1.3f);
    co_await run.Shot("rv_idle_front");
    co_await Seconds(0.2f);
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    // A sprite has no rig to describe, so it logs a dash and the run goes on.
    run.L("MAT: {}", figure ? DescribeNow(figure->Rig()) : "-");
    co_await EndBattle(run, "shot");
}

Steps Vr3DCarry(Autopilot& run) {
    co_await EnterStage(run, {.keepsCasting = true, .rest = 0.6f});
    // The blade's readings come from a layer of the 3D figure, so a sprite ends the run here.
    const Handle<ZARN_Char3D> figure = NeedFigureOnStage(run);
    co_await ShootStanding(run);
    co_await ShootWalking(run);
    co_await ShootAttack(run, figure);
    run.camFollow = false;
    run.L("KET: {}", Probe::HeroStr());
    co_await EndBattle(run, "carry");
}

}  // namespace Orvessa::Keepwright
