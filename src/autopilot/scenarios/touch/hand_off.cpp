/*
 * Passes the hero back and forth between the player and automatic mode, and times each change. The
 * four parts run in a fixed order, because each starts from the mode the one before it left: kept
 * manual, switched to automatic, borrowed by an attack, then given back. Each part reports its own
 * result through the shared trial.
 */
#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps TapToggle() {
    return McTap(kRightThumb, TestPort::ToggleScreen());
}

/// While the player has only borrowed the hero, the mode button makes that last.
Steps KeepManual(TouchTrial& trial) {
    trial.film.Mark("HO_KEEP_MANUAL");
    // A short push borrows the hero; it is skipped when the player already has it.
    if (!Probe::HeroIsManual()) {
        co_await trial.stick.Press();
        co_await trial.stick.Hold({1, 0}, 0.3f);
        co_await trial.stick.Release();
        co_await Seconds(0.2f);
    }
    // Read before the tap, which is meant to end the borrowed state.
    const bool wasBorrowed = TestPort::MobTempManual();
    co_await TapToggle();
    co_await Seconds(4.5f);
    trial.McRes("HANDOFF_KEEP_MANUAL",
                wasBorrowed && Probe::HeroIsManual() && !TestPort::MobAutoPref(),
                "dang tam tay={} -> bam nut che do = GIU TAY -> 4,5 s ranh tay van TAY={} (khong "
                "tu dong lai)",
                Format::Bool(wasBorrowed), Format::Bool(Probe::HeroIsManual()));
}

Steps SwitchToAutomatic(TouchTrial& trial) {
    trial.film.Mark("HO_TO_AUTO");
    const int targets = AutoTargets();
    // Taken before the tap, so the time the tap itself needs counts towards the 0.35 s.
    const float pressed = Time::Now();
    co_await TapToggle();
    const float switched = co_await SecondsUntil([] { return !Probe::HeroIsManual(); }, 1, pressed);
    co_await Seconds(3);
    // The counter keeps running, so only its growth since before the tap tells whether automatic
    // mode chose a target.
    const int chosen = AutoTargets() - targets;
    trial.McRes("HANDOFF_TO_AUTO", switched >= 0 && switched < 0.35f && chosen > 0,
                "bam TU DONG -> AI nhan sau {} s, AI chon muc tieu {} lan trong 3 s",
                Hundredths(switched), chosen);
}

Steps AttackOverAutomatic(TouchTrial& trial) {
    trial.film.Mark("HO_ATTACK_OVERRIDE");
    // Remembered for the report before the tap puts the player's own target in its place; -1
    // without a hero.
    const int automatic = Probe::HeroU() != nullptr ? Probe::HeroU()->target : -1;
    const float pressed = Time::Now();
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    const float overridden = co_await SecondsUntil(
        [] { return Probe::HeroIsManual() && HeroIntent() >= 0; }, 1, pressed);
    const bool isBorrowed = TestPort::MobTempManual();
    trial.McRes("HANDOFF_ATTACK_OVERRIDE", overridden >= 0 && overridden < 0.3f && isBorrowed,
                "dang TU DONG (AI danh b{}) -> bam ĐÁNH (khong tat TU DONG truoc): TAY + y dinh "
                "b{} sau {} s, tam tay={}",
                automatic, HeroIntent(), Hundredths(overridden), Format::Bool(isBorrowed));
}

/// Automatic mode comes back, but only some time after the attack is done.
Steps ResumeAfterAttack(TouchTrial& trial) {
    trial.film.Mark("HO_WAIT_RESUME");
    float attackEnded = -1;
    // With a start of 0 the result is a time on the clock, comparable with attackEnded. An attack
    // that ends at 40.0 and automatic mode back at 43.1 give a gap of 3.1 s, which passes.
    const float resumed = co_await SecondsUntil(
        [&] {
            // Only the first frame without an intent counts as the end of the attack.
            if (attackEnded < 0 && HeroIntent() < 0) {
                attackEnded = Time::Now();
            }
            return !Probe::HeroIsManual();
        },
        16, /*began=*/0);
    // A timeout leaves resumed negative and an unseen end leaves attackEnded at -1; both fail
    // here.
    const bool isDone = attackEnded >= 0 && attackEnded < resumed;
    const float gap = resumed - attackEnded;
    trial.McRes("HANDOFF_RESUME_AFTER_INTENT", isDone && gap >= 2.9f,
                "y dinh danh xong -> TU DONG lai sau {} s (khong cat ngang y dinh: {})",
                isDone ? Hundredths(gap) : "-", Format::Bool(isDone));
}

}  // namespace

Steps HandOff(TouchTrial& trial) {
    co_await KeepManual(trial);
    co_await SwitchToAutomatic(trial);
    co_await AttackOverAutomatic(trial);
    co_await ResumeAfterAttack(trial);
}

}  // namespace Orvessa::Keepwright
