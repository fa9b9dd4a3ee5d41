#include <random>

#include "autopilot/scenarios/touch/free_way.hpp"
#include "autopilot/scenarios/touch/mobile_cases.hpp"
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
    const int slot = std::min(Draw(trial_.filledSlots), Sim::kHeroSlots - 1);
    return Flick(TestPort::ButtonScreen(slot));
}

Steps Hammer::FlickStick() {
    constexpr Vec2 kWays[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    const Vec2 way = kWays[Draw(std::size(kWays))];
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
    trial_.thumb.MoveTo(button + Vec2(0, 90));
    co_await NextFrame();
    trial_.thumb.MoveTo(cancel);
    co_await NextFrame();
    trial_.thumb.Lift(cancel);
}

Steps Hammer::PressBothThumbs() {
    const Finger left(kLeftThumb);
    left.Put(TestPort::JoyScreen());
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
    const Log::Listener listener_{[this](const Log::Entry& entry) { Hear(entry); }};
};

/// Gives how far the hero then runs.
StepsOf<float> RunAfterwards(const TouchTrial& trial) {
    co_await trial.stick.Press();
    const FreeWay way = co_await FindFreeWay(trial, {-1, 0}, 0.8f);
    co_await trial.stick.Release();
    co_await Seconds(0.3f);
    co_return way.travel;
}

}  // namespace

Steps Spam(TouchTrial& trial) {
    const McExc exceptions(trial.run);
    Hammer hammer(trial);
    int acts = 0;
    for (const float end = Time::Now() + kSpamSeconds; Time::Now() < end && !Probe::McOver();) {
        ++acts;
        co_await hammer.Act();
    }
    co_await Seconds(2.6f);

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

}  // namespace Orvessa::Keepwright
