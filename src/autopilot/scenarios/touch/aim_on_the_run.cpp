// Two thumbs: the left keeps the hero running while the right aims.
#include "autopilot/scenarios/touch/crescent_aim.hpp"
#include "autopilot/scenarios/touch/free_way.hpp"
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// To the middle of the screen, where there is room.
Vec2 Inward() {
    constexpr float kLeastPixels = 20;
    // Measured on the screen, like the thumb's own movement, and not in the battle's coordinates.
    const Vec2 way = Screen::Size() / 2.0f - Probe::HeroScreen();
    return Length(way) > kLeastPixels ? Normalized(way) : Vec2(-1, 0);
}

/// Gives the direction in which the hero runs.
StepsOf<Vec2> StartRunning(TouchTrial& trial, std::string event) {
    const Vec2 inward = Inward();
    trial.film.Mark(std::move(event));
    co_await trial.stick.Press();
    // The stick is pushed out from its centre first; the search for a free way then holds it and
    // may turn it.
    co_await trial.stick.Push({0, 0}, inward, 0.1f);
    const FreeWay way = co_await FindFreeWay(trial, inward, 0.6f);
    // Runs once per quarter turn, so two rounds mean that the hero ends up running opposite to the
    // inward direction.
    for (int turn = 0; turn < way.turns; ++turn) {
        trial.run.L("MC huong bi chan -> xoay 90°");
    }
    co_return way.direction;
}

/// The thumb slides outward while the hero runs on. Gives how far the hero came meanwhile.
StepsOf<float> AimRunning(const TouchTrial& trial, Vec2 way, float seconds) {
    constexpr float kPixelsPerSecond = 500;
    // Measured from one step of the battle on: a step is nearly as long as what a stop may take.
    const auto stepsNow = [] { return Probe::Sim() ? Probe::Sim()->frameCount : 0; };
    // The start value is captured when the wait is set up. The wait ends with the first step that
    // differs from it, or after 0.2 s if the battle stands still.
    co_await UntilOrAfter(0.2f, [=, before = stepsNow()] { return stepsNow() != before; });
    const Vec2 from = Probe::HeroPos();
    co_await EachFrame(seconds, [&](float elapsed) {
        // The distance grows with time up to its limit: 50 pixels after 0.1 s, 110 from 0.22 s on.
        trial.thumb.MoveTo(
            CrescentAim::Best(trial).PointAt(std::min(kPixelsPerSecond * elapsed, kAimPixels)));
        // The stick is tilted again in each frame, so the left thumb keeps its order while the
        // right one moves.
        trial.stick.Tilt(way);
    });
    co_return Length(Probe::HeroPos() - from);
}

/// Drags the aim onto the cancel button, and runs on. Gives how far the hero then came.
StepsOf<float> CancelRunning(TouchTrial& trial, Vec2 way, Vec2 button) {
    trial.film.Mark("MC_TO_CANCEL");
    constexpr float kToCancel = 0.35f;
    const Vec2 cancel = TestPort::CancelScreen();
    co_await EachFrame(kToCancel, [&](float elapsed) {
        // The share of the way follows the elapsed time, so the pace on the screen does not depend
        // on the frame rate.
        trial.thumb.MoveTo(Lerp(button, cancel, elapsed / kToCancel));
        trial.stick.Tilt(way);
    });
    trial.thumb.MoveTo(cancel);
    // Lets a frame pass with the thumb on the cancel button, so that the lift is not the first
    // thing to happen there.
    co_await NextFrame();
    trial.film.Mark("MC_RELEASE");
    trial.thumb.Lift(cancel);
    const Vec2 from = Probe::HeroPos();
    co_await EachFrame(1, [&](float) { trial.stick.Tilt(way); });
    co_return Length(Probe::HeroPos() - from);
}

bool IsMoveLocked() {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    // The figure is tested first, as it may be absent; then there is no lock to report.
    return figure && figure->Layers().crescent->Sk24MoveLocked();
}

/// How the cast held the hero back, and let it run on.
struct LockWatch {
    bool lockSeen = false;
    float lockedTravel = 0;
    // Negative means that the hero has not run on yet, which the verdict counts as a failure.
    float resume = -1;  ///< seconds from the release
    bool orderIsBack = false;
    bool wasHeld = false;
    Vec2 lastPlace = Probe::HeroPos();

    void Frame(float sinceRelease);
};

void LockWatch::Frame(float sinceRelease) {
    const Vec2 place = Probe::HeroPos();
    const float step = Length(place - std::exchange(lastPlace, place));
    // Once set, this stays set: a single held frame is enough to explain later why the hero did
    // not run on.
    wasHeld |= HeroIsHeld();
    orderIsBack |= lockSeen && HeroIsSteered();
    if (IsMoveLocked()) {
        lockSeen = true;
        // Counts the way made up to this frame, including the first in which the lock is seen. The
        // verdict allows less than 0.15 in total.
        lockedTravel += step;
    } else if (lockSeen && resume < 0 && HeroIsMoving()) {
        resume = sinceRelease;
    }
}

// The watch is created here, after the thumb has lifted, so movement during the lift is not added
// to the locked distance. The times still count from the moment the caller noted.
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
    // Three ways to a normal judgement: the order did not come back, the hero did run on, or
    // nothing is known that could have stopped it.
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

Steps AimOnTheRun(TouchTrial& trial) {
    trial.film.Mark("TT_WAIT");
    co_await McWaitReady(trial.crescentSlot, 15);
    const Vec2 way = co_await StartRunning(trial, "TT_MOVE");
    // Follows the start of the run, so the counters cover just the aim and what comes of it.
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    trial.film.Mark("TT_AIM");
    co_await trial.thumb.Press(CrescentAim::Best(trial).button);
    const float aimTravel = co_await AimRunning(trial, way, 1);

    trial.film.Mark("TT_RELEASE");
    // Noted before the lift, so the seconds until the hero runs on include the time that the lift
    // takes.
    const float released = Time::Now();
    // The aim is asked for again, since the hero has run on for a second since the press.
    co_await trial.thumb.Release(CrescentAim::Best(trial).PointAt());
    const int blocked = BlockedSteps();
    LockWatch watch = co_await WatchLock(trial, way, released);
    // The left thumb lets go only after the watch has ended; earlier, the hero would have no order
    // to resume.
    co_await trial.stick.Release();
    co_await Seconds(0.3f);

    if (!MayJudgeResume(trial, watch, BlockedSteps() - blocked)) {
        // Any positive value would pass; this one stands for "not judged" and shows up in the
        // report as the time to resume.
        watch.resume = 0.01f;
    }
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
    // Reported as a difference but not part of the verdict. It includes what the start of the run
    // adds.
    const int resyncs = MoveResyncs();
    const int blocked = BlockedSteps();
    const Vec2 way = co_await StartRunning(trial, "MC_MOVE");
    const CrescentCounts before = CrescentCounts::Now(trial.crescentSlot);
    trial.film.Mark("MC_AIM");
    // Kept for the slide to the cancel button, which starts from this point.
    const Vec2 button = CrescentAim::Best(trial).button;
    co_await trial.thumb.Press(button);
    float aimTravel = co_await AimRunning(trial, way, 0.8f);

    float travelAfter = co_await CancelRunning(trial, way, button);
    co_await trial.stick.Release();
    co_await Seconds(0.3f);

    const int blockedSince = BlockedSteps() - blocked;
    // Blocked steps alone excuse nothing: if the hero ran far enough both times, the measured
    // distances stand.
    if (blockedSince > 0 && !(HasRun(aimTravel) && HasRun(travelAfter))) {
        trial.run.L("MC_MOVE_CANCEL: tuong bi chan dia hinh {} buoc -> KHONG_DANH_GIA phan di",
                    blockedSince);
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
