/*
 * Moves the hero by a timetable and casts towards the nearest building. From 8 s on, each Tick
 * finds the way anew, steers by what StepAt answers and, within the casting span, casts when the
 * slot is ready.
 */
#include "autopilot/scenarios/recordings/move_and_attack.hpp"

#include "autopilot/scenarios/recordings/opening.hpp"
#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "combat/controls/picking.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds since the beginning.
struct Span {
    float from = 0;
    float until = 0;

    bool Has(float time) const { return time >= from && time < until; }
};
// A span includes its start but not its end: at 13.5 s the sidestep is over and casting begins.
// The step back falls within the casting.
constexpr float kTakesOver = 8;
constexpr Span kWalksUp{9, 10};
constexpr Span kSidesteps{12, 13.5f};
constexpr Span kStepsBack{15.5f, 15.9f};
constexpr Span kCasts{13.5f, 17};

}  // namespace

WayToNearest WayToNearest::Now() {
    WayToNearest way;
    const auto battle = Probe::Sim();
    // With no battle or no living building the defaults stay: direction (1, 0) and a distance of
    // 1e9.
    for (int index = 0; battle && index < Count(battle->_buildings); ++index) {
        const Vec2 to =
            Combat::ToVec(battle->_buildings[index].worldCenterPosition) - Probe::HeroPos();
        if (Combat::Alive(*battle, index) && Length(to) < way.distance) {
            way.distance = Length(to);
            // Standing on the centre would otherwise divide by zero.
            way.direction = way.distance > 1e-5f ? to / way.distance : Vec2(0);
        }
    }
    return way;
}

void MoveAndAttack::Tick(float elapsed, int slot) {
    if (elapsed < kTakesOver) {
        return;
    }
    if (!manualOn) {
        // Set before the mode is checked, so the toggle is tapped at most once.
        manualOn = true;
        if (!Probe::HeroIsManual()) {
            run_.Run(TapAt(650, TestPort::ToggleScreen()));
        }
    }
    const WayToNearest way = WayToNearest::Now();
    Steer(StepAt(elapsed, way));
    if (kCasts.Has(elapsed) && slot >= 0 && IsReady(slot)) {
        casts_ += TestPort::CastDirDirect(slot, way.direction) ? 1 : 0;
    }
}

Vec2 MoveAndAttack::StepAt(float elapsed, const WayToNearest& way) {
    constexpr float kClose = 1.2f;  // cells
    constexpr float kPulse = 0.12f;
    // At a right angle to the way: (1, 0) gives (0, -1).
    const Vec2 aside(way.direction.y, -way.direction.x);
    if (kWalksUp.Has(elapsed) && way.distance > kClose) {
        return way.direction;
    }
    if (kSidesteps.Has(elapsed)) {
        pulseT += Time::Delta();
        // Each slice of just over 0.12 s switches between stepping aside and standing still.
        if (pulseT > kPulse) {
            pulseT = 0;
            ++pulseN;
        }
        return pulseN % 2 == 0 ? aside : Vec2(0);
    }
    return kStepsBack.Has(elapsed) ? -aside : Vec2(0);
}

}  // namespace Orvessa::Keepwright
