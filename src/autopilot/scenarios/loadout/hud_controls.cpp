// Every control of the combat HUD: the skill buttons, the drag that aims, the stick, the mode and
// the keys. The slots are those that `LoadoutFlow` leaves: a heal, a line, an automatic target and
// a circle.
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;
using namespace Probe;

/// How far the stick is pushed, of its radius.
constexpr float kPush = 0.9f;

Steps TapSkill(Autopilot& run, int finger, int slot) {
    // Taken before the tap, so that a cast which resolves at once is not missed by the wait.
    const int casts = C(slot);
    co_await TapAt(finger, TestPort::ButtonScreen(slot));
    co_await WaitCastResolved(run, slot, 3, casts);
}

Steps ShowHud(Autopilot& run) {
    const auto describe = [](int slot) {
        // Slots count from 0 in the code and from 1 in the log.
        return fmt::format("{}={}/{}", slot + 1, ZARN_CombatHud::ButtonText(slot),
                           StateName(ZARN_CombatHud::TestState(slot)));
    };
    run.L("HUD: {}", JoinEach(std::array{kO1, kO2, kO3, kO4}, " | ", describe));
    co_await Seconds(1.5f);
    co_await run.Shot("03_COMBAT_HUD_AUTO");
    run.L("AUTO: {}", HeroStr());
}

Steps HealAndTapAgain(Autopilot& run) {
    constexpr int kFinger = 101;
    // With a full health of 1000, the heal waits until the hero is below 920, so that there is
    // something to gain.
    constexpr float kVisiblyHurt = 0.92f;
    const auto isHurt = [] {
        return HeroU() && HeroU()->health < kVisiblyHurt * HeroU()->MaxHealth();
    };
    // Not fatal: if the hero stays unhurt for 30 s, the heal is still cast, though it may change
    // little.
    co_await run.Wait(isHurt, 30, "nhan vat mat mau (de thay hoi)", /*fatal=*/false);
    StartFilm(run, "gif_04_SLOT1_CAST", 26, 0.07f);
    co_await Seconds(0.3f);

    const float health = NeedHero(run).health;
    co_await TapSkill(run, kFinger, kO1);
    co_await Seconds(0.6f);
    run.L("O1 SELF: mau {} -> {} | trang thai nut {}", Number(health, "0"),
          Number(NeedHero(run).health, "0"), StateName(ZARN_CombatHud::TestState(kO1)));
    co_await Seconds(1.2f);

    // A plain tap and not TapSkill, which would wait for a cast. This tap is meant to meet the
    // cooldown of the cast above.
    co_await TapAt(kFinger, TestPort::ButtonScreen(kO1));
    co_await Seconds(0.6f);
    co_await run.Shot("04b_SLOT1_COOLDOWN");
}

Steps TapAtTarget(Autopilot& run) {
    // A target index of 0 or more means that the skill has something to hit, so the tap waits for
    // one.
    co_await run.Wait([&run] { return NeedSim(run).ZarnPeekTarget(kO2) >= 0; }, 25,
                      "co muc tieu trong 5 o cho O2", /*fatal=*/false);
    StartFilm(run, "gif_05_SLOT2_CAST", 24, 0.07f);
    co_await Seconds(0.3f);
    co_await TapSkill(run, /*finger=*/102, kO2);
    co_await Seconds(2);
    // The next step drags from the same button, so the skill must be ready again by then.
    co_await CooledDown(run, kO2, /*extra=*/0.3f);
}

// Drags from a skill to the cancel zone and lets go there. The numbers taken at the start show
// that it cost nothing: with 4 casts sent before and 4 after, the log gives 0.
Steps DragIntoCancelZone(Autopilot& run) {
    constexpr float kDragSeconds = 0.5f;
    const int sent = HudCounters().castsSent;
    const float power = NeedHero(run).zarnResource;
    const Vec2 button = TestPort::ButtonScreen(kO2);
    StartFilm(run, "gif_06b_CANCEL", 22, 0.07f);
    co_await Seconds(0.2f);

    const Finger finger(104);
    co_await finger.Press(button);
    const Vec2 cancel = TestPort::CancelScreen();
    // Moves the finger a little in each frame, so that the HUD sees a drag and not a jump. After
    // 0.25 s of the 0.5 s it is halfway.
    for (float elapsed = 0; elapsed < kDragSeconds;) {
        elapsed += Time::Delta();
        finger.MoveTo(Lerp(button, cancel, elapsed / kDragSeconds));
        co_await NextFrame();
    }
    co_await Seconds(0.35f);
    // Taken while the finger is still down, as the zone is part of the drag.
    co_await run.Shot("06c_CANCEL_ZONE");
    co_await finger.Release(cancel);
    co_await Seconds(0.5f);

    run.L(
        "HUY: lenh chieu gui them = {} (phai = 0) | hoi chieu O2 con {}s | huy={} | noi luc {} -> "
        "{}",
        HudCounters().castsSent - sent, Number(NeedSim(run).ZarnCooldownLeft(kO2), "0.0"),
        HudCancels(), Number(power, "0"), Number(NeedHero(run).zarnResource, "0"));
    co_await Seconds(0.5f);
}

/// Rather a building than a wall; -1 when there is neither.
int ChooseDragTarget() {
    BuildingSearch search{.nonWalls = true, .maxDist = 5.8f, .minDist = 2};
    // Walls are let in when the first search finds nothing else between 2 and 5.8 cells. With a
    // house at 5 cells and a wall at 3, the house is chosen.
    search.walls = NearestBuilding(search) < 0;
    return NearestBuilding(search);
}

// Turns a building index into a drag. Without a building (-1) it drags a fixed 0.8 of the way;
// otherwise the reach is kept within limits, so 0.2 becomes 0.35 and 1.3 becomes 0.97.
AimedDrag AimAt(int building) {
    if (building < 0) {
        return {.reach = 0.8f};
    }
    AimedDrag drag = DragTowards(building);
    drag.reach = Clamp(drag.reach, 0.35f, 0.97f);
    return drag;
}

Steps DragAndCast(Autopilot& run) {
    constexpr float kDragSeconds = 0.7f;
    const int target = ChooseDragTarget();
    const AimedDrag drag = AimAt(target);
    run.L("KEO-THA O4: muc tieu cong trinh #{} ti le tam {}", target, Number(drag.reach, "0.00"));
    StartFilm(run, "gif_06_DRAG_TARGET", 34, 0.06f);
    co_await Seconds(0.2f);

    const Finger finger(105);
    const Vec2 button = TestPort::ButtonScreen(kO4);
    const Vec2 end = EndOf(drag, button);
    co_await finger.Press(button);
    co_await finger.Slide(button, end, kDragSeconds);
    co_await Seconds(0.5f);
    // The finger still rests at the end point, so the picture shows the aim before the cast.
    co_await run.Shot("06a_DRAG_PREVIEW");

    // Read after the drag but before the finger lifts, because letting go is what casts.
    const int casts = C(kO4);
    co_await finger.Release(end);
    co_await WaitCastResolved(run, kO4, 3, casts);
    co_await Seconds(1.5f);
}

// Presses the stick and leaves it pressed, as CastWhileWalking goes on with the same touch and
// releases it. The way is taken from the simulation's own sum, since a straight line between the
// ends would cut the corners.
Steps WalkThreeWays(Autopilot& run, Stick stick) {
    constexpr Vec2 kWays[] = {{-0.9f, -0.35f}, {-0.2f, -0.95f}, {0.85f, -0.4f}};
    const float walked = NeedSim(run).stats.zarnManualDistance;
    StartFilm(run, "gif_08_MANUAL_MOVE", 34, 0.07f);
    co_await stick.Press();
    for (const Vec2 way : kWays) {
        // Each way is brought to length 1 first, so all three push the stick equally far, 0.9 of
        // its radius.
        co_await stick.Hold(Normalized(way) * kPush, /*seconds=*/0.9f);
    }
    run.L("DI TAY: {} | quang duong mo phong {} o trong ~2.7s (toc do {} o/s)", HeroStr(),
          Number(NeedSim(run).stats.zarnManualDistance - walked, "0.00"),
          Number(NeedHero(run).unit.moveSpeed));
}

Steps CastWhileWalking(Autopilot& run, Stick stick) {
    constexpr int kSecondFinger = 108;
    constexpr float kWalkSeconds = 4.5f;
    // (0.6, 0.8) already has length 1, so the tilt is (0.54, 0.72), a push of 0.9.
    const Vec2 tilt = Vec2(0.6f, 0.8f) * kPush;
    StartFilm(run, "gif_09_MANUAL_CAST", 30, 0.07f);
    bool tapped = false;
    for (float walked = 0; walked < kWalkSeconds; walked += Time::Delta()) {
        stick.Tilt(tilt);
        if (!tapped && NeedSim(run).ZarnPeekTarget(kO3) >= 0 && IsReady(kO3)) {
            tapped = true;
            run.L("dang giu can + CHAM O3 (Phuc Ma, AUTO_TARGET, ra chieu khi di): {}", HeroStr());
            // Started beside this loop and not awaited, so that the stick goes on being tilted
            // while the second finger taps. `tapped` keeps it to one tap.
            run.Run(TapAt(kSecondFinger, TestPort::ButtonScreen(kO3)));
        }
        co_await NextFrame();
    }
    // Without a target for the third skill, the second is cast with the stick held, so the walk
    // still has a cast in it.
    if (!tapped) {
        run.L(
            "khong co muc tieu trong 2.2 o khi di -> CHAM O2 (Pha Gioi, phai dung lai) trong luc "
            "giu can");
        co_await CooledDown(run, kO2, /*extra=*/0);
        run.Run(TapAt(kSecondFinger, TestPort::ButtonScreen(kO2)));
        co_await stick.Hold(tilt, /*seconds=*/1.2f);
    }
    co_await stick.Release();
    run.L("SAU KHI THA CAN: {} | casts by slot {}", HeroStr(), CastsBySlotStr());
    co_await Seconds(0.8f);
}

// Manual mode comes first, as the stick steers nothing without it. Both walks use the stick of
// finger 107.
Steps SteerByHand(Autopilot& run) {
    co_await TapToManual(run, "mo phong chuyen TU DIEU KHIEN");
    co_await Seconds(0.6f);
    co_await run.Shot("07_MANUAL_JOYSTICK");
    const Stick stick(107);
    co_await WalkThreeWays(run, stick);
    co_await CastWhileWalking(run, stick);
}

/// Raises `maxStep` to the longest way that the hero goes in one frame of the simulation.
Steps StepWatch(std::shared_ptr<float> maxStep) {
    Vec2 position = HeroPos();
    int frame = Probe::Sim() ? Probe::Sim()->frameCount : 0;
    while (HeroU() != nullptr) {
        // Several screen frames can fall into one simulation frame, and then there is nothing to
        // measure. If the simulation went on by 3 frames and the hero by 0.3 cells, the step is
        // 0.1. The max keeps the divisor at 1 or more, even if the count went back.
        if (const int frames = Probe::Sim()->frameCount - frame; frames != 0) {
            const float step =
                Distance(position, HeroPos()) / static_cast<float>(std::max(1, frames));
            *maxStep = std::max(*maxStep, step);
            position = HeroPos();
            frame += frames;
        }
        co_await NextFrame();
    }
}

// Switches back to automatic control and measures whether the hero jumps. It expects the manual
// mode that SteerByHand leaves behind.
Steps ReturnToAuto(Autopilot& run) {
    const Vec2 before = HeroPos();
    // Shared with the watch that runs beside this method, so the number lives as long as either of
    // them needs it.
    const auto maxStep = std::make_shared<float>(0.0f);
    // Started before the switch, so that the first step after it is measured too.
    RunningSteps stepWatch = run.Run(StepWatch(maxStep));
    StartFilm(run, "gif_12_RETURN_AUTO", 34, 0.08f);
    co_await TapAt(109, TestPort::ToggleScreen());
    // Fatal, unlike most waits here, because the lines below tell of a hero under automatic
    // control.
    co_await run.Wait([] { return HeroU() && !HeroIsManual(); }, 3, "mo phong ve TU DONG",
                      /*fatal=*/true);
    co_await Seconds(1.5f);
    stepWatch.Stop();

    // The largest step is set beside the way the hero walks in one frame. With a speed of 3 and a
    // frame of 0.05 s that would be 0.150; a jump would show as a much larger step.
    run.L(
        "VE TU DONG: buoc dich chuyen lon nhat moi khung mo phong = {} o (toc do x 1 khung = {} o) "
        "-> khong dich chuyen tuc thoi",
        Number(*maxStep, "0.000"),
        Number(NeedHero(run).unit.moveSpeed * Data::battleFrameRate, "0.000"));
    run.L("VE TU DONG: vi tri truoc {} -> ngay sau {} (lech {} o) | muc tieu AI = {}",
          PointStr(before), PointStr(HeroPos()), Number(Distance(before, HeroPos()), "0.000"),
          NeedHero(run).target);
    co_await Seconds(2.5f);
    run.L("TU DONG 2.5s sau: {} target {}", HeroStr(), NeedHero(run).target);
}

// Casts by holding the key for 0.2 s and letting it go. The skill was used earlier in the battle,
// so its cooldown is waited out first.
Steps CastByKey(Autopilot& run) {
    co_await CooledDown(run, kO1, /*extra=*/0.2f);
    const int casts = C(kO1);
    TestPort::SimKeyAim(kO1, /*down=*/true);
    co_await Seconds(0.2f);
    TestPort::SimKeyAim(kO1, /*down=*/false);
    co_await WaitCastResolved(run, kO1, 3, casts);
    co_await Seconds(1);
}

}  // namespace

// The order matters: the heal and the target skill are tried while the hero still fights by
// himself, then the stick takes over, and ReturnToAuto undoes that before the key is tried.
Steps BattleCtl1(Autopilot& run) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    if (run.failed) {
        co_return;
    }
    co_await ShowHud(run);
    co_await HealAndTapAgain(run);
    co_await TapAtTarget(run);
    co_await DragIntoCancelZone(run);
    co_await DragAndCast(run);
    co_await SteerByHand(run);
    co_await ReturnToAuto(run);
    co_await CastByKey(run);
    co_await EndBattle(run, "TRAN 1");
}

}  // namespace Orvessa::Keepwright
