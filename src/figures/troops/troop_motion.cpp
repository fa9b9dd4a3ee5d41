/*
 * Runs one troop's frame, from its new position and its driver's requests to a posed model. Step
 * measures the movement first, since the attack decision, the facing and the clip blend all depend
 * on the gait; it then turns and places the model, moves the clocks on, lets the voice follow and
 * evaluates the pose last. A siege vehicle also gets an offset from its rolling and firing. A dead
 * figure is no longer measured, turned or given attacks, but it is still placed and posed. Unseen
 * figures in the 3D world are posed in turns.
 */
#include "figures/troops/troop_motion.hpp"

#include <utility>

#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "figures/figure_view.hpp"
#include "figures/troops/troop_reports.hpp"
#include "launch/option.hpp"
#include "stage/room.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Offset = VehicleMotion::Offset;

// In both, `progress` runs from 0 to 1, and so do the moments that end each phase.

Offset Recoil(float progress) {
    constexpr float kBackAt = 0.12f;
    constexpr float kLevelAt = 0.3f;
    constexpr float kKick = -0.16f;
    constexpr float kJolt = 4;
    // It goes back the full 0.16 in the first 12% of the shot and then slowly home: progress 0.06
    // and 0.56 both give half of that, a push of -0.08.
    const float back =
        progress < kBackAt ? progress / kBackAt : 1 - InverseLerp(kBackAt, 1, progress);
    return {.push = kKick * back, .pitch = Lerp(kJolt, 0, progress / kLevelAt)};
}

Offset Thrust(float progress) {
    constexpr float kDrawnAt = 0.45f;
    constexpr float kHomeAt = 0.62f;
    constexpr float kLevelAt = 0.75f;
    constexpr float kDrawn = -0.22f;
    constexpr float kReach = 0.38f;
    constexpr float kRearing = -3;
    Offset offset{.pitch = progress > kDrawnAt && progress < kLevelAt ? kRearing : 0};
    // The phases meet where they join: the sine reaches 1 at 0.45, which is the -0.22 that the
    // lunge starts from, and the lunge ends at the 0.38 that the return starts from. The strike,
    // at 0.45 of 0.8 seconds, is progress 0.56 and so falls within the lunge.
    if (progress < kDrawnAt) {
        offset.push = kDrawn * std::sin(progress / kDrawnAt * kPi / 2);
    } else if (progress < kHomeAt) {
        offset.push = Lerp(kDrawn, kReach, InverseLerp(kDrawnAt, kHomeAt, progress));
    } else {
        offset.push = Lerp(kReach, 0, InverseLerp(kHomeAt, 1, progress));
    }
    return offset;
}

/// Troops that nobody sees are posed more seldom.
constexpr OnUnlessZero SkipsUnseen{"-zarnnpcevalskip"};

constexpr int kFramesBetweenUnseenPoses = 8;

int figuresMade = 0;

}  // namespace

// ---- Which way a troop faces

void TroopHeading::Hold(Vec2 direction) {
    constexpr float kHoldSeconds = 2.5f;
    held_ = direction;
    heldUntil_ = Time::Now() + kHoldSeconds;
}

void TroopHeading::Turn(std::optional<Vec2> wanted, Vec3 position, bool inWorld, float delta) {
    constexpr float kDegreesPerSecond = 540;
    if (Time::Now() < heldUntil_ && LengthSquared(held_) > 1e-8f) {
        wanted = held_;
    }
    if (wanted) {
        yaw_ =
            MoveTowardsAngle(yaw_, YawFor(*wanted, position, inWorld), kDegreesPerSecond * delta);
    }
}

float TroopHeading::YawFor(Vec2 direction, Vec3 position, bool inWorld) const {
    return inWorld ? YawW(direction, position) : FigureView::YawOf(direction);
}

float TroopHeading::YawW(Vec2 direction, Vec3 position) const {
    constexpr float kProbeLength = 0.05f;
    const std::optional<Vec3> here = ZARN_World3D::To3D(position);
    const std::optional<Vec3> ahead =
        ZARN_World3D::To3D(position + Vec3(Normalized(direction) * kProbeLength, 0));
    if (!here || !ahead || LengthSquared(*ahead - *here) < 1e-12f) {
        return yaw_;
    }
    return HeadingOf(*ahead - *here);
}

// ---- A siege vehicle rolls and fires

VehicleMotion::VehicleMotion(std::string_view kind)
    : isShooter_(TroopLibrary::IsShooter(kind)), modelYaw_(kind == "XENO" ? 180 : 0) {}

Offset VehicleMotion::Advance(const TroopGait& gait, float metresRolled, float delta) {
    constexpr float kFireSeconds = 0.8f;
    constexpr float kRockRadiansPerMetre = 5.5f;
    constexpr float kRockHeight = 0.025f;
    constexpr float kRockPitch = 1.6f;
    Offset offset;
    if (fireSeconds_) {
        *fireSeconds_ += delta;
        // The frame that passes the end still shows its offset, and the clock is cleared after it.
        const float progress = *fireSeconds_ / kFireSeconds;
        offset = isShooter_ ? Recoil(progress) : Thrust(progress);
        if (progress >= 1) {
            fireSeconds_.reset();
        }
    }
    if (gait.isMoving) {
        // The rocking follows metres and not seconds, so it keeps pace with the rolling at any
        // speed. The absolute value lifts the body twice in each sine cycle, about every 0.57
        // metres. The pitch is added, so that a shot on the move keeps its own tilt.
        const float rock = std::sin(metresRolled * kRockRadiansPerMetre);
        offset.height = std::abs(rock) * kRockHeight;
        offset.pitch += rock * kRockPitch;
    }
    return offset;
}

bool VehicleMotion::IsAboutToStrike(float delta) const {
    constexpr float kImpactSeconds = 0.45f;
    // Looks one step ahead: with the clock at 0.43 and a delta of 0.05, the impact falls within
    // the coming step.
    return fireSeconds_ && *fireSeconds_ < kImpactSeconds &&
           *fireSeconds_ + delta >= kImpactSeconds;
}

// The push is turned by the heading alone. modelYaw_ only corrects the way the model faces, so a
// XENO, whose model is turned by 180 degrees, still kicks back against its heading.
void VehicleMotion::Place(Node& model, const Offset& offset, float yaw) const {
    model.SetLocalRotation(Euler(offset.pitch, yaw + modelYaw_, offset.roll));
    model.SetLocalPosition(Euler(0, yaw, 0) * Vec3(0, offset.height, offset.push));
}

// ---- One frame of a troop

TroopMotion::TroopMotion(const std::string& kind, const TroopBody& body, Vec3 position,
                         float worldPerMetre, float yaw)
    : body_(body),
      assets_(TroopLibrary::AssetsOf(kind)),
      action_(kind),
      poser_(assets_, body.Model()),
      heading_(yaw),
      voice_(kind, body),
      lastPosition_(position),
      worldPerMetre_(std::max(worldPerMetre, 0.0001f)),
      evalTurn_(figuresMade++ % kFramesBetweenUnseenPoses),
      skipsUnseen_(SkipsUnseen()),
      isArcher_(kind == "ARCHER") {
    if (TroopLibrary::IsVeh(kind)) {
        vehicle_.emplace(kind);
    }
}

void TroopMotion::Step(const Frame& frame) {
    constexpr float kShortestFrame = 0.0001f;
    // The lower limit matters when no time passes, because Measure divides by it.
    const float delta = std::max(Time::Delta(), kShortestFrame);
    if (!IsDead()) {
        // In a room it walks by the server's time, which no blow slows.
        const float walked =
            Stage::room.isOpen ? std::max(Time::UnscaledDelta(), kShortestFrame) : delta;
        const Vec2 step = Measure(frame.position, walked);
        // Measure must have run by now, because Decide takes this frame's isMoving. Turn follows
        // Decide, since during an attack WantedDirection looks to the driver before the step.
        if (action_.Decide(TakeAttackRequest(frame.driver), gait_.isMoving, delta)) {
            Fire(std::nullopt);
        }
        heading_.Turn(WantedDirection(frame.driver, step), frame.position, frame.inWorld, delta);
    }
    PlaceModel(delta);

    poser_.Blend(action_, gait_, delta);
    // timeFactor scales only the clip clocks; turning, rolling and firing use the plain delta.
    action_.Advance(delta * frame.timeFactor);
    poser_.Advance(action_, gait_, delta * frame.timeFactor);

    voice_.Follow(action_, gait_.isMoving);
    if (vehicle_ && vehicle_->IsAboutToStrike(delta)) {
        voice_.Strike();
    }
    Pose(frame.inWorld);
}

void TroopMotion::Hit() {
    constexpr float kSecondsBetweenHits = 0.45f;
    if (IsDead() || Time::Now() - lastHit_ < kSecondsBetweenHits) {
        return;
    }
    lastHit_ = Time::Now();
    // A blow interrupts neither an attack nor a walk, and a kind without the clip does not flinch,
    // but the voice is told in each of these cases.
    if (!action_.IsAttack() && !gait_.isMoving && assets_.clips[TroopClip::Hit]) {
        action_.Start(TroopClip::Hit);
    }
    voice_.Hurt();
}

void TroopMotion::Fire(std::optional<Vec2> direction) {
    if (!vehicle_) {
        return;
    }
    vehicle_->Fire();
    // Without a direction, as when Step calls, an earlier hold is left as it is.
    if (direction) {
        heading_.Hold(*direction);
    }
}

bool TroopMotion::ShowIdle(float seconds, float yaw) {
    if (!poser_.ShowIdle(seconds)) {
        return false;
    }
    body_.Model()->SetLocalRotation(Euler(0, yaw, 0));
    return true;
}

Vec2 TroopMotion::Measure(Vec3 position, float delta) {
    constexpr float kSpeedSmoothing = 8;
    constexpr float kMovesAbove = 0.15f;  // metres a second
    const Vec2 step = position - std::exchange(lastPosition_, position);
    // A step of 0.02 world units at 0.5 units a metre is 0.04 metres, so over 0.02 seconds the
    // speed is 2 metres a second. isMoving tests the smoothed speed and can therefore lag a sudden
    // stop, while gait_.metres is measured on the ground and not smoothed.
    const float speedOnScreen = Length(step) / worldPerMetre_ / delta;
    gait_.metres = Length(FigureView::OnGround(step)) / worldPerMetre_;
    gait_.metresPerSecond = Approach(gait_.metresPerSecond, speedOnScreen, kSpeedSmoothing, delta);
    gait_.isMoving = gait_.metresPerSecond > kMovesAbove;
    if (gait_.isMoving) {
        speedSum += gait_.metresPerSecond;
        ++speedSamples;
    }
    return step;
}

bool TroopMotion::TakeAttackRequest(Handle<ZARN_DirSprite> driver) {
    // Comparing counts, and not the request itself, lets the same attack be asked for twice in a
    // row. Any new request updates lastRequest_, even when it is no attack.
    return driver && std::exchange(lastRequest_, driver->RequestCount) != driver->RequestCount &&
           SpriteAction::IsAttack(driver->LastRequest);
}

std::optional<Vec2> TroopMotion::WantedDirection(Handle<ZARN_DirSprite> driver, Vec2 step) const {
    if (action_.IsAttack() && driver && LengthSquared(driver->LastFaceVec) > 1e-6f) {
        return driver->LastFaceVec;
    }
    // An empty result leaves the yaw alone, unless a direction is being held.
    return gait_.isMoving && Length(step) > kNoLength ? std::optional(step) : std::nullopt;
}

void TroopMotion::PlaceModel(float delta) {
    if (!vehicle_) {
        body_.Model()->SetLocalRotation(Euler(0, heading_.Yaw(), 0));
        return;
    }
    // A dead vehicle takes the offset of a wreck and no longer rocks or recoils.
    const VehicleMotion::Offset offset =
        IsDead() ? VehicleMotion::Wreck() : vehicle_->Advance(gait_, poser_.MetresWalked(), delta);
    vehicle_->Place(*body_.Model(), offset, heading_.Yaw());
}

void TroopMotion::Pose(bool inWorld) {
    // A skipped pose loses no time, since Step has already moved the poser on. In rooms and after
    // death the pose is evaluated every frame.
    if (inWorld && !IsDead() && SkipEval()) {
        ++troopStats.EvalSkipped;
    } else {
        const ScopedTiming timing(troopStats.TkEval);
        poser_.Evaluate();
    }
    if (isArcher_ && action_.Slot() == TroopClip::Attack) {
        body_.LogBowInAttack(action_.Seconds());
    }
}

bool TroopMotion::SkipEval() const {
    // evalTurn_ spreads the figures over eight frames: one with a turn of 3 is posed in frame 13,
    // as 16 divides by 8, and next in frame 21.
    return skipsUnseen_ && !body_.IsVisible() &&
           (Time::FrameCount() + evalTurn_) % kFramesBetweenUnseenPoses != 0;
}

}  // namespace Orvessa::Keepwright
