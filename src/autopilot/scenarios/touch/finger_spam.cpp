/*
 * Treats the touch controls roughly in two trials and then checks that the hero still obeys. One
 * hammers buttons and stick in random order for some seconds; the other lets fingers vanish
 * without lifting them. Both read the counters and the captured fingers first and then try an
 * ordinary touch, since a control that stays stuck would show there.
 */
#include <random>

#include "autopilot/scenarios/touch/mobile_battle.hpp"
#include "autopilot/scenarios/touch/touch_trial.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSpamSeconds = 4;

/// Always the same fingers, so that a fault found once is found again.
class Hammer {
public:
    explicit Hammer(const TouchTrial& trial) : trial_(trial) {}

    /// One act, and the moment until the next.
    Steps Act();

private:
    // Both ends of the distribution belong to it, hence the minus one: Draw(5) gives 0 to 4. The
    // bound must be at least 1.
    int Draw(int below) { return std::uniform_int_distribution(0, below - 1)(random_); }

    Steps FlickSkill();
    Steps FlickStick();
    Steps CancelAim();
    Steps PressBothThumbs();
    /// Down for a single frame.
    Steps Flick(Vec2 point) const;

    const TouchTrial& trial_;
    std::minstd_rand random_{1014};
};

Steps Hammer::Act() {
    const int act = Draw(5);
    // Each number has a chance of one in five. Without the crescent skill, 3 falls through to the
    // last branch, so both thumbs are then pressed in two of five acts.
    if (act == 0) {
        co_await Flick(TestPort::AttackScreen());
    } else if (act == 1) {
        co_await FlickSkill();
    } else if (act == 2) {
        co_await FlickStick();
    } else if (act == 3 && trial_.HasCrescent()) {
        co_await CancelAim();
    } else {
        co_await PressBothThumbs();
    }
    co_await Seconds(std::uniform_real_distribution(0.03f, 0.08f)(random_));
}

Steps Hammer::Flick(Vec2 point) const {
    trial_.thumb.Put(point);
    co_await NextFrame();
    trial_.thumb.Lift(point);
}

Steps Hammer::FlickSkill() {
    // Keeps the draw within the slots of the hero, should more be filled than it has.
    const int slot = std::min(Draw(trial_.filledSlots), Sim::kHeroSlots - 1);
    return Flick(TestPort::ButtonScreen(slot));
}

Steps Hammer::FlickStick() {
    constexpr Vec2 kWays[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    const Vec2 way = kWays[Draw(std::size(kWays))];
    // The finger is put down and lifted directly, and the stick is used just to tilt, which keeps
    // the whole flick to three frames.
    const Finger finger(kLeftThumb);
    const Vec2 centre = TestPort::JoyScreen();
    finger.Put(centre);
    co_await NextFrame();
    trial_.stick.Tilt(way);
    co_await NextFrame();
    co_await NextFrame();
    finger.Lift(centre);
}

Steps Hammer::CancelAim() {
    const Vec2 button = TestPort::ButtonScreen(trial_.crescentSlot);
    const Vec2 cancel = TestPort::CancelScreen();
    trial_.thumb.Put(button);
    co_await NextFrame();
    // Pulls the thumb away from the button before it goes to the cancel button, with a frame
    // between the moves so that each can be noticed by itself.
    trial_.thumb.MoveTo(button + Vec2(0, 90));
    co_await NextFrame();
    trial_.thumb.MoveTo(cancel);
    co_await NextFrame();
    trial_.thumb.Lift(cancel);
}

Steps Hammer::PressBothThumbs() {
    const Finger left(kLeftThumb);
    left.Put(TestPort::JoyScreen());
    // The right thumb goes down before the left one lifts, so both are held during the same frame.
    trial_.thumb.Put(TestPort::AttackScreen());
    co_await NextFrame();
    trial_.thumb.Lift(TestPort::AttackScreen());
    left.Lift(TestPort::JoyScreen());
}

/// Counts the exceptions that anything in the game logs meanwhile.
class McExc {
public:
    explicit McExc(Autopilot& run) : run_(run) {}
    int Count() const { return mcExceptions_; }

private:
    void Hear(const Log::Entry& entry) {
        if (entry.level == Log::Level::Exception) {
            ++mcExceptions_;
            run_.L("MC_EXCEPTION {}", entry.message);
        }
    }

    Autopilot& run_;
    int mcExceptions_ = 0;
    // Declared last on purpose: it captures this object, so the reference and the counter must
    // exist before it can hear anything, and it is destroyed before them.
    const Log::Listener listener_{[this](const Log::Entry& entry) { Hear(entry); }};
};

/// Gives how far the hero then runs.
StepsOf<float> RunAfterwards(const TouchTrial& trial) {
    co_await trial.stick.Press();
    // The search may turn the direction, so a wall on the left does not look like a stick that
    // fails to respond.
    const FreeWay way = co_await FindFreeWay(trial, {-1, 0}, 0.8f);
    co_await trial.stick.Release();
    co_await Seconds(0.3f);
    co_return way.travel;
}

/// Gives the seconds until the hero stood, or -1.
StepsOf<float> LoseJoystick(TouchTrial& trial) {
    constexpr Vec2 kUpward(0, 1);
    trial.film.Mark("TL_JOY");
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, kUpward, 0.1f);
    co_await trial.stick.Hold(kUpward, 0.6f);
    trial.film.Mark("TL_JOY_DROP");
    // Noted before the drop, so the frame that follows counts towards the time to stop.
    const float lost = Time::Now();
    // The finger vanishes here without a lift, which is what this trial is about.
    TestPort::SimPointerDrop(kLeftThumb);
    co_await NextFrame();
    // Both must hold, the hero standing and the stick back at zero. A stop that takes longer than
    // 1 s gives -1.
    co_return co_await SecondsUntil([] { return !HeroIsMoving() && TestPort::JoyMag() == 0; }, 1,
                                    lost);
}

struct LostAim {
    bool isSafe = true;  ///< nothing was cast, and the button is free again
    std::string text = "-";
};

StepsOf<LostAim> LoseAim(TouchTrial& trial) {
    constexpr float kAimPixels = 140;
    co_await McWaitReady(trial.crescentSlot, 10);
    const int casts = HudCounters().castsSent;
    const Vec2 button = TestPort::ButtonScreen(trial.crescentSlot);
    trial.film.Mark("TL_AIM");
    co_await trial.thumb.Press(button);
    co_await trial.thumb.Slide(button, button - Vec2(kAimPixels, 0), 0.2f);
    co_await Seconds(0.3f);
    trial.film.Mark("TL_AIM_DROP");
    TestPort::SimPointerDrop(kRightThumb);
    co_await Seconds(0.8f);
    const int sent = HudCounters().castsSent - casts;
    // Two conditions: no cast went out when the finger vanished, and no finger is still captured.
    co_return LostAim{
        .isSafe = sent == 0 && TestPort::CapCount() == 0,
        .text = fmt::format("mat cham khi ngam -> gui {} (phai 0, HUY an toan)", sent)};
}

int AnsweredPresses() {
    // A press without a target counts as answered too, so the check does not depend on an enemy
    // being near.
    return TouchCounts().mobAttacks + TouchCounts().mobAttackNoTarget;
}

}  // namespace

Steps Spam(TouchTrial& trial) {
    // Created before the first act, so it also hears what goes wrong during the pause and the run
    // afterwards.
    const McExc exceptions(trial.run);
    Hammer hammer(trial);
    int acts = 0;
    // The time is checked between acts, so the last one may end slightly after the 4 s.
    for (const float end = Time::Now() + kSpamSeconds; Time::Now() < end && !Probe::McOver();) {
        ++acts;
        co_await hammer.Act();
    }
    co_await Seconds(2.6f);

    // Captures and aimed slot are read before the stick is pressed again, so they describe what
    // the hammering left behind.
    const int captures = TestPort::CapCount();
    const int aimed = TestPort::AimSlotNow();
    const float travel = co_await RunAfterwards(trial);
    const bool lives = Probe::HeroU() != nullptr && Probe::HeroU()->IsAlive();
    trial.McRes("SPAM",
                exceptions.Count() == 0 && captures == 0 && aimed == -1 && HasRun(travel) && lives,
                "{} thao tac / 4 s | loi {} (phai 0) | ngon con giu {} (phai 0) | o dang ngam {} "
                "(phai -1) | sau spam giu can di {}",
                acts, exceptions.Count(), captures, aimed, Hundredths(travel));
}

Steps TouchLoss(TouchTrial& trial) {
    const int lostBefore = TouchCounts().mobTouchLost;
    const float stop = co_await LoseJoystick(trial);
    // Without the crescent skill the default stands in, which counts as safe and leaves the
    // verdict to the stick.
    const LostAim aim = trial.HasCrescent() ? co_await LoseAim(trial) : LostAim();

    trial.film.Mark("TL_RECOVER");
    const int answered = AnsweredPresses();
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    co_await Seconds(0.3f);
    const bool attacks = HeroIntent() >= 0;
    const bool responds = AnsweredPresses() > answered || attacks;
    const int lost = TouchCounts().mobTouchLost - lostBefore;
    // The lower bound is needed because -1 means that the hero did not stop in time, and it would
    // pass the upper bound alone.
    trial.McRes("TOUCH_LOSS", responds && stop >= 0 && stop < 0.2f && aim.isSafe && lost > 0,
                "can mat cham -> dung sau {} s | {} | cham tiep theo van an (ĐÁNH)={} | mat cham "
                "ghi nhan {}",
                Hundredths(stop), aim.text, Format::Bool(responds), lost);
}

}  // namespace Orvessa::Keepwright
