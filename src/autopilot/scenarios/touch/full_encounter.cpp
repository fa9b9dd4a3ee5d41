/*
 * Plays freely for up to 22 seconds and logs tallies without passing or failing anything. Each
 * turn of the loop picks one action in a fixed order: cast the crescent if its best aim has a
 * bestN above one, else run if a run is due, else wait out an attack already intended, else press
 * attack. Actions are awaited one after another, so they do not overlap.
 */
#include <random>

#include "autopilot/scenarios/touch/crescent_aim.hpp"
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPlaySeconds = 22;
constexpr float kFirstRunAfter = 5;
constexpr float kBetweenRuns = 6;

Steps CastAt(const TouchTrial& trial, CrescentAim aim) {
    co_await trial.thumb.Press(aim.button);
    co_await trial.thumb.Slide(aim.button, aim.PointAt(), 0.25f);
    co_await Seconds(0.35f);
    co_await trial.thumb.Release(aim.PointAt());
    co_await Seconds(1.6f);
}

Steps RunSomewhere(const TouchTrial& trial) {
    // Static, so it is seeded once and later runs carry on the same sequence; the ways differ from
    // one program run to the next.
    static std::minstd_rand random{std::random_device()()};
    const float angle = std::uniform_real_distribution(0.0f, 2 * kPi)(random);
    const Vec2 way(std::cos(angle), std::sin(angle));
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, way, 0.1f);
    co_await trial.stick.Hold(way, 0.7f);
    co_await trial.stick.Release();
}

Steps LockAndAttack() {
    // The target button is tapped only while nothing is locked, because a tap with a lock in place
    // would move it on.
    if (TestPort::MobLock() < 0) {
        co_await McTap(kRightThumb, TestPort::TargetBtnScreen());
    }
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    co_await Seconds(0.4f);
}

}  // namespace

Steps FullEncounter(TouchTrial& trial) {
    trial.run.L("MC_OCCLUSION_MID {}", TestPort::OcclusionReport());
    trial.film.Mark("FULL_ENCOUNTER");
    const float began = Time::Now();
    float nextRun = began + kFirstRunAfter;
    int casts = 0;
    int attacks = 0;
    int runs = 0;
    // The clock is read only between actions, so the last one may end past the limit; a cast alone
    // waits 2.2 s.
    while (Time::Now() - began < kPlaySeconds && !Probe::McOver()) {
        const CrescentAim aim = trial.HasCrescent() ? CrescentAim::Best(trial) : CrescentAim();
        if (aim.bestN > 1 && IsReady(trial.crescentSlot)) {
            ++casts;
            co_await CastAt(trial, aim);
        } else if (Time::Now() >= nextRun) {
            ++runs;
            co_await RunSomewhere(trial);
            // Counted from the end of the run, not from when it was due.
            nextRun = Time::Now() + kBetweenRuns;
        } else if (HeroIntent() >= 0) {
            co_await Seconds(0.4f);
        } else {
            ++attacks;
            co_await LockAndAttack();
        }
    }
    const Battle::Unit* hero = Probe::HeroU();
    trial.run.L(
        "MC_FULL_ENCOUNTER: {} s, Pha Gioi tay {}, ĐÁNH {}, di chuyen {}, tuong mau {}, tran ket "
        "thuc={}",
        Format::Number(Time::Now() - began, "0.0"), casts, attacks, runs,
        hero != nullptr ? Format::Number(hero->health, "0") : "-",
        Format::Bool(Probe::Sim() && Probe::Sim()->end));
}

}  // namespace Orvessa::Keepwright
