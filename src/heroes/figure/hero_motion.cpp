/*
 * Measures a hero's movement from frame to frame and derives whether it walks or runs, how far it
 * has gone and where its model faces. `Measure` sets the step, the smoothed speed and `moving`;
 * `Turn` picks a yaw from these and the action; `Advance` converts them to metres for the walk
 * cycle.
 */
#include "heroes/figure/hero_motion.hpp"

#include "engine/math/directions.hpp"
#include "figures/figure_view.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Degrees by which every hero's model is turned.
constexpr NumberOption FaceOffset{"-zarn3dface"};

constexpr float kSpeedSmoothing = 8;
constexpr float kDegreesPerSecond = 540;

// In metres a second.
constexpr float kHeldBelow = 0.03f;  ///< told to walk, but stuck
constexpr float kMovesAbove = 0.05f;
constexpr float kSectMovesAbove = 0.25f;  ///< whatever its driver shows
constexpr float kWalkOnTheSpot = 1.4f;
constexpr float kRunOnTheSpot = 3.5f;

}  // namespace

HeroMotion::HeroMotion(Vec3 position, float M, bool isSect)
    : worldPerMetre_(std::max(M, 0.0001f)),
      isSect_(isSect),
      isNative_(HeroSwitches::NATIVE()),
      faceOffsetDeg_(FaceOffset()),
      lastPos_(position) {}

void HeroMotion::Measure(Vec3 position, Handle<ZARN_DirSprite> driver, float dt) {
    // `exchange` stores the new position while giving back the old one, so a second call with the
    // same position measures no step.
    step_ = Vec2(position) - std::exchange(lastPos_, position);
    // `dt` must be above zero.
    speed_ = Approach(speed_, Length(step_) / dt, kSpeedSmoothing, dt);

    const float mps = speed_ / worldPerMetre_;
    // The driver decides only between the limits: at 0.1 m/s a sect's hero follows it, at 0.3 m/s
    // it moves regardless.
    if (forcedState != Forced::None || (isSect_ && mps > kSectMovesAbove)) {
        moving = true;
    } else if (isNative_ && mps < kHeldBelow) {
        moving = false;
    } else {
        moving = driver ? driver->Current() == SpriteAction::kWalk : mps > kMovesAbove;
    }
}

void HeroMotion::Turn(const HeroAction& action, Handle<ZARN_DirSprite> driver, float dt) {
    if (forceYaw) {
        yawTarget_ = forcedYawDeg;
    } else if (const std::optional<Vec2> heading = Heading(action, driver)) {
        yawTarget_ = FigureView::YawOf(*heading);
    }
    // At 540 degrees a second, half a turn takes a third of a second.
    yaw = MoveTowardsAngle(yaw, yawTarget_, kDegreesPerSecond * dt);
}

void HeroMotion::Advance(float dt) {
    LocoMps = speed_ / worldPerMetre_;
    runs = moving && (LocoMps > RUN_ABOVE_MPS || forcedState == Forced::Run);
    idleT += dt;
    // A forced gait on the spot still has to drive the cycle: half a second of `Run` adds 1.75 m.
    if (Length(step_) < 1e-6f && forcedState != Forced::None) {
        walkDist += (forcedState == Forced::Run ? kRunOnTheSpot : kWalkOnTheSpot) * dt;
    } else {
        walkDist += Length(FigureView::OnGround(step_)) / worldPerMetre_;
    }
}

std::optional<Vec2> HeroMotion::Heading(const HeroAction& action,
                                        Handle<ZARN_DirSprite> driver) const {
    if (action.Sk24Active() && HasDirection(action.sk24Face)) {
        return action.sk24Face;
    }
    if (!action.Plays()) {
        // The smoothed speed outlasts the last step, so the step is tested too; otherwise a zero
        // vector could become the heading.
        const bool travels = Length(step_) > kNoLength && speed_ > kMovesAbove * worldPerMetre_;
        return travels ? std::optional(step_) : std::nullopt;
    }
    if ((action.PlaysFixedSkill() || action.sectFaceOn) && HasDirection(action.skillFace)) {
        return action.skillFace;
    }
    if (driver && HasDirection(driver->LastFaceVec)) {
        return driver->LastFaceVec;
    }
    return std::nullopt;
}

}  // namespace Orvessa::Keepwright
