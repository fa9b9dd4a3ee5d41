/*
 * Drops a finger's touch without a proper release, first on the joystick and then while aiming the
 * crescent, and checks that neither leaves anything stuck. TouchLoss runs both and then taps the
 * attack button, to show that the controls still answer.
 */
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives the seconds until the hero stood, or -1.
StepsOf<float> LoseJoystick(TouchTrial& trial) {
    constexpr Vec2 kUpward(0, 1);
    trial.film.Mark("TL_JOY");
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, kUpward, 0.1f);
    co_await trial.stick.Hold(kUpward, 0.6f);
    trial.film.Mark("TL_JOY_DROP");
    const float lost = Time::Now();
    TestPort::SimPointerDrop(kLeftThumb);
    co_await NextFrame();
    // The time counts from just before the drop, so it includes the frame waited above. The stick
    // must also read zero, because a hero stopped by an obstacle would otherwise look like one
    // whose stick was let go.
    co_return co_await SecondsUntil([] { return !HeroIsMoving() && TestPort::JoyMag() == 0; }, 1,
                                    lost);
}

struct LostAim {
    bool isSafe = true;  ///< nothing was cast, and the button is free again
    std::string text = "-";
};

// Waits for the crescent first, since a cast withheld by a cooldown would prove nothing. The casts
// are counted after that wait, so the difference covers the lost aim alone.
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
    co_return LostAim{
        .isSafe = sent == 0 && TestPort::CapCount() == 0,
        .text = fmt::format("mat cham khi ngam -> gui {} (phai 0, HUY an toan)", sent)};
}

// Adds presses that found no target, so the button counts as answering even with nothing left to
// strike.
int AnsweredPresses() {
    return TouchCounts().mobAttacks + TouchCounts().mobAttackNoTarget;
}

}  // namespace

Steps TouchLoss(TouchTrial& trial) {
    const int lostBefore = TouchCounts().mobTouchLost;
    const float stop = co_await LoseJoystick(trial);
    // A hero without the crescent gets the default result, which passes this part.
    const LostAim aim = trial.HasCrescent() ? co_await LoseAim(trial) : LostAim();

    trial.film.Mark("TL_RECOVER");
    const int answered = AnsweredPresses();
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    co_await Seconds(0.3f);
    const bool attacks = HeroIntent() >= 0;
    const bool responds = AnsweredPresses() > answered || attacks;
    const int lost = TouchCounts().mobTouchLost - lostBefore;
    // A stop time of -1 means that the hero did not come to rest in time, so it is ruled out
    // before the limit of 0.2 seconds is applied. At least one lost touch must also have been
    // recorded since the start.
    trial.McRes("TOUCH_LOSS", responds && stop >= 0 && stop < 0.2f && aim.isSafe && lost > 0,
                "can mat cham -> dung sau {} s | {} | cham tiep theo van an (ĐÁNH)={} | mat cham "
                "ghi nhan {}",
                Hundredths(stop), aim.text, Format::Bool(responds), lost);
}

}  // namespace Orvessa::Keepwright
