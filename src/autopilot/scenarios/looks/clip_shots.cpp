/*
 * Timing helpers for the film scripts: a still tied to the figure's attack clock, a walk that ends
 * when a slot has a target, a frame-rate log and a load of contact effects. Each gives way to the
 * game between its checks, so whatever they hold on to may have changed when they resume.
 */
#include "autopilot/scenarios/looks/clip_shots.hpp"

#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "autopilot/steps/hud.hpp"
#include "core/clock.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "skills/timeline/move_timeline.hpp"

namespace Orvessa::Keepwright {
namespace {

// Without a simulation the answer is -1 as well, so callers need only test for below zero.
int TargetOf(int slot) {
    return Probe::Sim() ? Probe::Sim()->ZarnPeekTarget(slot) : -1;
}

/// False when there is no hero, or nothing to walk to.
bool SteerToNearest() {
    // A negative pick has to leave here, before it is used as an index.
    const int building = PaPick();
    if (building < 0) {
        return false;
    }
    Steer(Combat::ToVec(Probe::Sim()->_buildings[building].worldCenterPosition) - Probe::HeroPos());
    return true;
}

}  // namespace

Steps ShotAtT(Autopilot& run, Handle<ZARN_Char3D> figure, float t, std::string name) {
    constexpr float kLongestWait = 4;
    // The figure is tested first because the other tests read its rig. The limit covers a clip
    // whose clock stands still.
    co_await UntilOrAfter(kLongestWait, [figure, t] {
        return !figure || !figure->Rig().action.Plays() || figure->Rig().action.atkT >= t;
    });
    co_await run.Shot(name, /*rest=*/0);
}

Steps Approach(Autopilot& run, int slot, float maxSeconds) {
    const float began = Time::Now();
    // The order matters: SteerToNearest gives an order as well as an answer, so it comes last and
    // runs only while time is left and the slot has no target.
    while (Time::Now() - began < maxSeconds && TargetOf(slot) < 0 && SteerToNearest()) {
        co_await Seconds(0.25f);
    }
    const float took = Time::Now() - began;
    Steer({0, 0});
    co_await Seconds(0.4f);
    run.L("  tien toi: muc tieu o{} = {} ({}s)", slot + 1, TargetOf(slot),
          Format::Number(took, "0.0"));
}

Steps FpsWindow(Autopilot& run, std::string name, float seconds) {
    const int firstFrame = Time::FrameCount();
    const double began = Clock::MachineSeconds();
    double last = began;
    double longest = 0;
    for (const float end = Time::Unscaled() + seconds; Time::Unscaled() < end;) {
        co_await NextFrame();
        const double now = Clock::MachineSeconds();
        // The exchange stores the new time and hands back the old, so this is the one frame just
        // gone: 10.00 to 10.04 s gives 0.04.
        longest = std::max(longest, now - std::exchange(last, now));
    }
    const int frames = Time::FrameCount() - firstFrame;
    // The window has to be longer than zero, or no frame is awaited and the rate is divided by
    // nothing.
    run.L("{}: {} fps TB | khung te nhat {} ms | {} khung / {}s", name,
          Format::Number(frames / (last - began), "0.0"), Format::Number(longest * 1000, "0.0"),
          frames, Format::Number(last - began, "0.00"));
}

Steps StressFx(Handle<ZARN_Char3D> figure, int count) {
    constexpr float kMetres = 6;
    for (int round = 0; round < 2; ++round) {
        // Tested before each burst, as the figure may go during the wait between the rounds.
        for (int burst = 0; figure && burst < count; ++burst) {
            const Vec2 aside = RandomInDisc() * kMetres * figure->Rig().M;
            ZARN_TLSkillFx::StressContact(*figure, figure->Rig().Position() + Vec3(aside, 0.0f));
        }
        co_await Seconds(1.1f);
    }
}

}  // namespace Orvessa::Keepwright
