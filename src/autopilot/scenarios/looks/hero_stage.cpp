/*
 * Brings the hero onto the battle stage and gives the picture scripts their common moves: walking,
 * halting, turning the figure, playing a clip, waiting for a moment and measuring frames.
 * `EnterStage` opens the stronghold and passes on to `TakeStage`, which has to be done before a
 * script steers or poses the hero. Steering is a standing order, so `WalkTowards` leaves the hero
 * walking until `Halt` or another order.
 */
#include "autopilot/scenarios/looks/hero_stage.hpp"

#include <optional>

#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "battle/presentation/figures.hpp"
#include "core/clock.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "figures/figure_view.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "skills/timeline/move_timeline.hpp"

namespace Orvessa::Keepwright {
namespace {

// `Approach` takes a negative number for no target, so a missing simulation counts as a slot that
// has found nothing.
int TargetOf(int slot) {
    return Probe::Sim() ? Probe::Sim()->ZarnPeekTarget(slot) : -1;
}

/// To a building of any kind, a wall as well. False when there is no hero, or none stands.
bool SteerToNearest() {
    const auto battle = Probe::Sim();
    if (Probe::HeroU() == nullptr) {
        return false;
    }
    // Keeps the way to the building, not the building, as it gives both the distance to compare
    // and the direction to steer. Of the ways (3, 4) and (0, 2) the second wins, with a length of
    // 2 against 5.
    std::optional<Vec2> nearest;
    for (const Battle::Building& building : battle->_buildings) {
        const Vec2 way = Combat::ToVec(building.worldCenterPosition) - Probe::HeroPos();
        if (building.IsStanding() && (!nearest || Length(way) < Length(*nearest))) {
            nearest = way;
        }
    }
    // With no building standing the order is zero, which halts the hero.
    Steer(nearest.value_or(Vec2(0)));
    return nearest.has_value();
}

}  // namespace

Steps EnterStage(Autopilot& run, StageControl control) {
    co_await EnterStronghold(run, 1);
    co_await TakeStage(run, control);
}

Steps TakeStage(Autopilot& run, StageControl control) {
    constexpr Int2 kCell{22, 12};
    co_await Cam(run, Cell(kCell.x, kCell.y), /*zoom=*/1.7f, /*settle=*/0.4f);
    co_await DeployHero(run, kCell);
    co_await UntilHeroObeys();
    // These settings work one way only: a false `manual` doesn't take manual control away, it
    // leaves the hero as it is.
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
    // The count is taken as the wait begins: after 7 earlier hits only an eighth will do. `McOver`
    // ends the wait as well, so a true result is no proof of a blow.
    const auto landed = [before = Probe::HeroHits()] {
        return Probe::HeroHits() > before || Probe::McOver();
    };
    co_return co_await run.Wait(landed, 20, what, /*fatal=*/false);
}

Handle<ZARN_Char3D> NeedFigureOnStage(Autopilot& run, std::string_view complaint) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    if (!figure) {
        // Callers use the result without a test, so they rely on `Abort` not coming back.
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

float BlowTime(const ZARN_Char3D& figure) {
    const HeroRig& rig = figure.Rig();
    // The `mx` layer is asked only when the graph has a core; otherwise the time is the one that
    // `AttackChain` gives for all figures.
    return rig.graph.core ? rig.layers.mx->MxContactT() : AttackChain::ContactS();
}

void PlayAtGround(ZARN_Char3D& figure, int skill, Vec2 direction, float metres) {
    constexpr float kRadius = 1.8f;  // metres
    // Normalized, so that `metres` alone sets the distance, however long `direction` is. `M` turns
    // metres into world units: at 2 units a metre, 2.5 metres put the target 5 units away.
    const Vec3 way = Normalized(Vec3(direction, 0));
    const HeroRig& rig = figure.Rig();
    rig.layers.fixedSkills->PlaySkill(skill, {.SkillTarget = rig.Position() + way * metres * rig.M,
                                              .SkillDir = way,
                                              .SkillLen = 5,
                                              .SkillRadius = kRadius * rig.M});
}

int ContactsShown() {
    return MxStats::MxContacts + ZARN_TLSkillFx::Contacts;
}

Steps ShotAtT(Autopilot& run, Handle<ZARN_Char3D> figure, float t, std::string name) {
    constexpr float kLongestWait = 4;
    // The figure's end, the action's end, the moment itself or four seconds let it go on,
    // whichever comes first. A still is saved in each case.
    co_await UntilOrAfter(kLongestWait, [figure, t] {
        return !figure || !figure->Rig().action.Plays() || figure->Rig().action.atkT >= t;
    });
    co_await run.Shot(name, /*rest=*/0);
}

Steps Approach(Autopilot& run, int slot, float maxSeconds) {
    const float began = Time::Now();
    // Steers only while there is time left and the slot has no target, because the tests run from
    // left to right. Each round picks the nearest building anew, as the hero has moved and
    // buildings may have fallen.
    while (Time::Now() - began < maxSeconds && TargetOf(slot) < 0 && SteerToNearest()) {
        co_await Seconds(0.25f);
    }
    // Taken before the halt, so that its 0.4 seconds aren't counted.
    const float took = Time::Now() - began;
    Steer({0, 0});
    co_await Seconds(0.4f);
    run.L("  tien toi: muc tieu o{} = {} ({}s)", slot + 1, TargetOf(slot),
          Format::Number(took, "0.0"));
}

// The unscaled game clock ends the window, while the machine's clock times the frames: 120 of them
// in 2 seconds log 60 fps. `seconds` has to be positive, since the average divides by the time
// that passed.
Steps FpsWindow(Autopilot& run, std::string name, float seconds) {
    const int firstFrame = Time::FrameCount();
    const double began = Clock::MachineSeconds();
    double last = began;
    double longest = 0;
    for (const float end = Time::Unscaled() + seconds; Time::Unscaled() < end;) {
        co_await NextFrame();
        const double now = Clock::MachineSeconds();
        longest = std::max(longest, now - std::exchange(last, now));
    }
    const int frames = Time::FrameCount() - firstFrame;
    run.L("{}: {} fps TB | khung te nhat {} ms | {} khung / {}s", name,
          Format::Number(frames / (last - began), "0.0"), Format::Number(longest * 1000, "0.0"),
          frames, Format::Number(last - began, "0.00"));
}

Steps StressFx(Handle<ZARN_Char3D> figure, int count) {
    constexpr float kMetres = 6;
    for (int round = 0; round < 2; ++round) {
        // A round's bursts all start together, and the figure is tested before each, as it may be
        // gone after the pause. A `count` of 20 makes 40 bursts in two rounds.
        for (int burst = 0; figure && burst < count; ++burst) {
            const Vec2 aside = RandomInDisc() * kMetres * figure->Rig().M;
            ZARN_TLSkillFx::StressContact(*figure, figure->Rig().Position() + Vec3(aside, 0.0f));
        }
        co_await Seconds(1.1f);
    }
}

Steps WalkTowards(Facing facing, float seconds) {
    // The enum's value is the index that `DirVec` expects, so the two must keep the same order.
    SteerOnScreen(UnitFigures::DirVec(static_cast<int>(facing)));
    co_await Seconds(seconds);
}

Steps Halt(float seconds) {
    Steer({0, 0});
    co_await Seconds(seconds);
}

}  // namespace Orvessa::Keepwright
