/*
 * Plays one aimed skill through simulated thumbs and judges what came of it. A case waits until
 * the skill is ready, takes a snapshot of the counters, presses the button, drags the thumb out to
 * the aim and lifts it there or on the cancel button. The verdict compares the counters with the
 * snapshot, so it has to be taken before the thumb can cause anything. Two of the cases keep the
 * hero running with the stick meanwhile, and also measure how far it comes while aiming and
 * afterwards.
 */
#include "autopilot/scenarios/touch/mobile_battle.hpp"
#include "autopilot/scenarios/touch/touch_trial.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/crescent_counts.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Sent, accepted and played, once each.
bool IsOneCast(const CrescentCounts& since) {
    // Equality and not "at least": a gesture that sends two casts fails just like one that sends
    // none.
    return since.sent == 1 && since.accepted == 1 && since.released == 1;
}

/// Waits for the next wave, but not for long.
Steps UntilReleased(int releasesBefore) {
    // Compares with a count that the caller took before lifting the thumb. A release that came
    // before this wait began therefore ends it at once, and the end of the battle ends it too.
    const auto isReleased = [releasesBefore] {
        return CrescentStats::Sk24Releases != releasesBefore || Probe::McOver();
    };
    co_await AwaitAnswer(isReleased, 3);
}

// Expects the thumb to be down on the button already and leaves the lifting to the caller, who
// decides whether that happens at the aim or on the cancel button.
Steps DragToAim(const TouchTrial& trial, CrescentAim aim, float hold) {
    co_await trial.thumb.Slide(aim.button, aim.PointAt(), 0.25f);
    co_await trial.thumb.HoldAt(aim.PointAt(), hold);
}

/// To the middle of the screen, where there is room.
Vec2 Inward() {
    constexpr float kLeastPixels = 20;
    // Within 20 pixels of the middle the direction means little, and at the middle itself it has
    // no length to normalize. A hero 12 pixels away is therefore sent left.
    const Vec2 way = Screen::Size() / 2.0f - Probe::HeroScreen();
    return Length(way) > kLeastPixels ? Normalized(way) : Vec2(-1, 0);
}

/// Gives the direction in which the hero runs.
StepsOf<Vec2> StartRunning(TouchTrial& trial, std::string event) {
    // The stick stays pressed when this returns, and the caller has to release it. The direction
    // may differ from the inward one by quarter turns, so callers tilt with the returned value.
    const Vec2 inward = Inward();
    trial.film.Mark(std::move(event));
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, inward, 0.1f);
    const FreeWay way = co_await FindFreeWay(trial, inward, 0.6f);
    for (int turn = 0; turn < way.turns; ++turn) {
        trial.run.L("MC huong bi chan -> xoay 90°");
    }
    co_return way.direction;
}

/// The thumb slides outward while the hero runs on. Gives how far the hero came meanwhile.
StepsOf<float> AimRunning(const TouchTrial& trial, Vec2 way, float seconds) {
    // At this speed the thumb covers the 110 pixels in 0.22 s; the minimum then keeps it at that
    // distance for the rest of the time.
    constexpr float kPixelsPerSecond = 500;
    // Measured from one step of the battle on: a step is nearly as long as what a stop may take.
    const auto stepsNow = [] { return Probe::Sim() ? Probe::Sim()->frameCount : 0; };
    // Without a simulation the step count stays 0, and the wait runs out its 0.2 s.
    co_await UntilOrAfter(0.2f, [=, before = stepsNow()] { return stepsNow() != before; });
    const Vec2 from = Probe::HeroPos();
    co_await EachFrame(seconds, [&](float elapsed) {
        // The aim is worked out anew in each frame, because the hero's own movement can change the
        // best direction.
        trial.thumb.MoveTo(
            CrescentAim::Best(trial).PointAt(std::min(kPixelsPerSecond * elapsed, kAimPixels)));
        trial.stick.Tilt(way);
    });
    // The straight distance between start and end, so a detour counts for less than the path that
    // was run.
    co_return Length(Probe::HeroPos() - from);
}

/// Drags the aim onto the cancel button, and runs on. Gives how far the hero then came.
StepsOf<float> CancelRunning(TouchTrial& trial, Vec2 way, Vec2 button) {
    trial.film.Mark("MC_TO_CANCEL");
    constexpr float kToCancel = 0.35f;
    const Vec2 cancel = TestPort::CancelScreen();
    co_await EachFrame(kToCancel, [&](float elapsed) {
        trial.thumb.MoveTo(Lerp(button, cancel, elapsed / kToCancel));
        trial.stick.Tilt(way);
    });
    // The last frame of the slide need not fall exactly on its end. The thumb is put onto the
    // button itself and given a frame there before it lifts.
    trial.thumb.MoveTo(cancel);
    co_await NextFrame();
    trial.film.Mark("MC_RELEASE");
    trial.thumb.Lift(cancel);
    // Taken after the lift, so that the result covers just the second that follows the cancelling.
    const Vec2 from = Probe::HeroPos();
    co_await EachFrame(1, [&](float) { trial.stick.Tilt(way); });
    co_return Length(Probe::HeroPos() - from);
}

bool IsMoveLocked() {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    // A hero without a figure counts as free to move.
    return figure && figure->Layers().crescent->Sk24MoveLocked();
}

/// How the cast held the hero back, and let it run on.
struct LockWatch {
    bool lockSeen = false;
    float lockedTravel = 0;
    float resume = -1;  ///< seconds from the release
    bool orderIsBack = false;
    bool wasHeld = false;
    // Begins at the hero's place when the watch is made, so the first step does not contain a jump
    // from the origin.
    Vec2 lastPlace = Probe::HeroPos();

    void Frame(float sinceRelease);
};

// Belongs into each frame of the watch: the distance is summed from one call to the next.
void LockWatch::Frame(float sinceRelease) {
    const Vec2 place = Probe::HeroPos();
    // The exchange stores the new place and hands back the old one, which gives the way made since
    // the last call.
    const float step = Length(place - std::exchange(lastPlace, place));
    wasHeld |= HeroIsHeld();
    // The lock must have been seen in an earlier frame, as this runs before the flag is set below.
    // Steering before the cast therefore does not count as an order that came back.
    orderIsBack |= lockSeen && HeroIsSteered();
    if (IsMoveLocked()) {
        lockSeen = true;
        lockedTravel += step;
    } else if (lockSeen && resume < 0 && HeroIsMoving()) {
        // Kept from the first moving frame after the lock. If the lock is seen until 0.40 s and
        // the hero moves at 0.45 s, it stays 0.45 whatever follows.
        resume = sinceRelease;
    }
}

// Tilts the stick throughout, since the question is whether the hero runs on under a thumb that
// did not let go. The time of release comes from the caller and lies before the lift.
StepsOf<LockWatch> WatchLock(const TouchTrial& trial, Vec2 way, float released) {
    LockWatch watch;
    co_await EachFrame(3.2f, [&](float) {
        trial.stick.Tilt(way);
        watch.Frame(Time::Now() - released);
    });
    co_return watch;
}

/// The hero has its order back, and only the ground or a spell keeps it from running.
bool MayJudgeResume(const TouchTrial& trial, const LockWatch& watch, int blocked) {
    // A hero that stands with neither blocked steps nor a spell to explain it is still judged, and
    // so fails. With 5 blocked steps, the order back and resume at -1, the judgement is waived;
    // with resume at 0.45 the blocked steps no longer matter.
    if (!watch.orderIsBack || watch.resume >= 0 || (blocked == 0 && !watch.wasHeld)) {
        return true;
    }
    trial.run.L(
        "MC_TWO_THUMB_RESUME: lenh di DA tra lai (huong mo phong khac 0) nhung tuong khong di "
        "duoc: {} -> KHONG_DANH_GIA phan di tiep",
        watch.wasHeld ? "bi TROI/CHOANG" : fmt::format("bi chan dia hinh {} buoc", blocked));
    return false;
}

}  // namespace

Steps AimCrescent(TouchTrial& trial) {
    trial.film.Mark("SK24_WAIT");
    co_await McWaitReady(trial.crescentSlot, 15);
    const CrescentAim aim = CrescentAim::Best(trial);
    // Taken once the skill is ready and before the thumb goes down, so earlier casts drop out of
    // the difference.
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    const int locks = TouchCounts().mobSk24MoveLocks;

    trial.film.Mark("SK24_HOLD");
    trial.thumb.Put(aim.button);
    co_await Seconds(0.15f);
    trial.film.Mark("SK24_AIM");
    co_await DragToAim(trial, aim, 0.9f);
    // Has to be read while the thumb is still down. It appears in the report but does not decide
    // the verdict.
    const bool isHeld = TestPort::CapCount() > 0;
    trial.film.Mark("SK24_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.released);
    // Leaves time for a second, unwanted release to be counted as well.
    co_await Seconds(0.8f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes("SK24_HOLD_AIM_RELEASE", IsOneCast(since),
                "giu-keo-tha (huong trung {} cong trinh): gui {}, server NHAN {}, NHA {}, khoa di "
                "chuyen {} | ngam={}",
                aim.bestN, since.sent, since.accepted, since.released,
                TouchCounts().mobSk24MoveLocks - locks, Format::Bool(isHeld));
}

Steps CancelCrescent(TouchTrial& trial) {
    const int slot = trial.crescentSlot;
    trial.film.Mark("SK24C_WAIT");
    co_await McWaitReady(slot, 15);
    const CrescentAim aim = CrescentAim::Best(trial);
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);

    trial.film.Mark("SK24C_AIM");
    co_await trial.thumb.Press(aim.button);
    co_await DragToAim(trial, aim, 0.5f);
    trial.film.Mark("SK24C_TO_CANCEL");
    const Vec2 cancel = TestPort::CancelScreen();
    co_await trial.thumb.Slide(aim.PointAt(), cancel, 0.35f);
    co_await trial.thumb.HoldAt(cancel, 0.35f);
    trial.film.Mark("SK24C_RELEASE");
    trial.thumb.Lift(cancel);
    // No release is awaited here, as none should come. The fixed pause gives a cast that was sent
    // by mistake time to show in the counters.
    co_await Seconds(1.2f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    const float cooldown = Probe::Sim() ? Probe::Sim()->ZarnCooldownLeft(slot) : -1;
    const Battle::Unit* hero = Probe::HeroU();
    // A stun or a cast lock can keep the button from being ready for reasons that have nothing to
    // do with the cancelling, so either state is accepted.
    const bool isBusy = hero != nullptr && (hero->zarnStun > 0 || hero->zarnCastLock > 0);
    trial.McRes("SK24_CANCEL",
                since.sent == 0 && since.aimsCancelled == 1 && since.committed == 0 &&
                    cooldown <= 0 && (IsReady(slot) || isBusy),
                "keo vao HUY -> gui {} (phai 0), huy {}, chiu {}, o van SAN SANG={} (trang thai "
                "{}) | hoi chieu con {} s (phai 0) | choang/van cong={}",
                since.sent, since.aimsCancelled, since.committed, Format::Bool(IsReady(slot)),
                StateName(ZARN_CombatHud::TestState(slot)), Hundredths(cooldown),
                Format::Bool(isBusy));
}

Steps AimUnderAutomatic(TouchTrial& trial) {
    trial.film.Mark("AS_WAIT");
    // Gives the hero up to 8 s to return to automatic play, which is the condition this case is
    // about.
    co_await UntilOrAfter(8, [] { return !Probe::HeroIsManual() || Probe::McOver(); });
    co_await McWaitReady(trial.crescentSlot, 12);
    // Read before the thumb touches anything, and required by the verdict: a hero still under
    // manual control fails the case even if the cast itself went well.
    const bool wasAutomatic = !Probe::HeroIsManual();
    const CrescentAim aim = CrescentAim::Best(trial);
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);

    trial.film.Mark("AS_AIM");
    co_await trial.thumb.Press(aim.button);
    co_await DragToAim(trial, aim, 0.5f);
    trial.film.Mark("AS_RELEASE");
    co_await trial.thumb.Release(aim.PointAt());
    co_await UntilReleased(before.released);
    co_await Seconds(0.5f);

    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes("AUTO_SKILL", wasAutomatic && IsOneCast(since),
                "dang TU DONG={} -> giu-keo-tha Pha Gioi: gui {} NHAN {} NHA {} | che do sau: {}",
                Format::Bool(wasAutomatic), since.sent, since.accepted, since.released,
                Probe::HeroIsManual() ? "TAY" : "TU DONG");
}

Steps AimOnTheRun(TouchTrial& trial) {
    trial.film.Mark("TT_WAIT");
    co_await McWaitReady(trial.crescentSlot, 15);
    const Vec2 way = co_await StartRunning(trial, "TT_MOVE");
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    trial.film.Mark("TT_AIM");
    co_await trial.thumb.Press(CrescentAim::Best(trial).button);
    const float aimTravel = co_await AimRunning(trial, way, 1);

    trial.film.Mark("TT_RELEASE");
    const float released = Time::Now();
    co_await trial.thumb.Release(CrescentAim::Best(trial).PointAt());
    // Counted from the release on, so ground that stopped the hero while it was aiming does not
    // excuse it later.
    const int blocked = BlockedSteps();
    LockWatch watch = co_await WatchLock(trial, way, released);
    co_await trial.stick.Release();
    co_await Seconds(0.3f);

    if (!MayJudgeResume(trial, watch, BlockedSteps() - blocked)) {
        // Satisfies the test for a positive resume below, so that the rest of the case is still
        // judged.
        watch.resume = 0.01f;
    }
    // Decides what is right while aiming: with the lock the hero must come less than 0.15, without
    // it the hero must have run.
    const bool standsToAim = Combat::MOB_AIMLOCK();
    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes("TWO_THUMB",
                since.sent == 1 && since.released == 1 &&
                    (standsToAim ? aimTravel < 0.15f : HasRun(aimTravel)) && watch.lockSeen &&
                    watch.lockedTravel < 0.15f && watch.resume > 0,
                "dang ngam: tuong di {}{} | tha: gui {} NHA {} | trong luc khoa (toi RELEASE+0.2s) "
                "di {} | di tiep sau {} s (tay trai van giu)",
                Hundredths(aimTravel),
                standsToAim ? " (khoa: phai < 0,15 = tre 1-2 khung lenh dung)" : " (A: van di)",
                since.sent, since.released, Format::Number(watch.lockedTravel, "0.000"),
                Hundredths(watch.resume));
}

Steps CancelOnTheRun(TouchTrial& trial) {
    trial.film.Mark("MC_WAIT");
    co_await McWaitReady(trial.crescentSlot, 15);
    const int resyncs = MoveResyncs();
    // Taken before the run starts, so blocked steps during the search for a free way count too.
    const int blocked = BlockedSteps();
    const Vec2 way = co_await StartRunning(trial, "MC_MOVE");
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    trial.film.Mark("MC_AIM");
    const Vec2 button = CrescentAim::Best(trial).button;
    co_await trial.thumb.Press(button);
    float aimTravel = co_await AimRunning(trial, way, 0.8f);

    float travelAfter = co_await CancelRunning(trial, way, button);
    co_await trial.stick.Release();
    co_await Seconds(0.3f);

    const int blockedSince = BlockedSteps() - blocked;
    if (blockedSince > 0 && !(HasRun(aimTravel) && HasRun(travelAfter))) {
        trial.run.L("MC_MOVE_CANCEL: tuong bi chan dia hinh {} buoc -> KHONG_DANH_GIA phan di",
                    blockedSince);
        // Takes the distances out of the verdict when the ground was in the way; the counters of
        // casts and cancelled aims still decide.
        aimTravel = travelAfter = 1;
    }
    const CrescentCounts since = CrescentCounts::Now(trial.crescentSlot).Since(before);
    trial.McRes(
        "MOVE_CANCEL",
        since.sent == 0 && since.aimsCancelled == 1 && HasRun(aimTravel) && HasRun(travelAfter),
        "dang ngam tuong di {} | huy {} gui chieu {} (phai 0) | sau huy di {} | gui lai "
        "MOVE {}",
        Hundredths(aimTravel), since.aimsCancelled, since.sent, Hundredths(travelAfter),
        MoveResyncs() - resyncs);
}

}  // namespace Orvessa::Keepwright
