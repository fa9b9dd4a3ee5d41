#include "figures/troops/troop_motion.hpp"

#include <utility>

#include "engine/scene/time.hpp"
#include "figures/figure_view.hpp"
#include "figures/troops/troop_stats.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Troops that nobody sees are posed more seldom.
constexpr OnUnlessZero SkipsUnseen{"-zarnnpcevalskip"};

constexpr float kShortestFrame = 0.0001f;
constexpr float kSpeedSmoothing = 8;
constexpr float kMovesAbove = 0.15f;  ///< metres a second
constexpr float kSecondsBetweenHits = 0.45f;
constexpr int kFramesBetweenUnseenPoses = 8;

int figuresMade = 0;

}  // namespace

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
    const float delta = std::max(Time::Delta(), kShortestFrame);
    if (!IsDead()) {
        const Vec2 step = Measure(frame.position, delta);
        if (action_.Decide(TakeAttackRequest(frame.driver), gait_.isMoving, delta)) {
            Fire(std::nullopt);
        }
        heading_.Turn(WantedDirection(frame.driver, step), frame.position, frame.inWorld, delta);
    }
    PlaceModel(delta);

    poser_.Blend(action_, gait_, delta);
    action_.Advance(delta * frame.timeFactor);
    poser_.Advance(action_, gait_, delta * frame.timeFactor);

    voice_.Follow(action_, gait_.isMoving);
    if (vehicle_ && vehicle_->IsAboutToStrike(delta)) {
        voice_.Strike();
    }
    Pose(frame.inWorld);
}

void TroopMotion::Hit() {
    if (IsDead() || Time::Now() - lastHit_ < kSecondsBetweenHits) {
        return;
    }
    lastHit_ = Time::Now();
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
    const Vec2 step = position - std::exchange(lastPosition_, position);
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
    return driver && std::exchange(lastRequest_, driver->RequestCount) != driver->RequestCount &&
           SpriteAction::IsAttack(driver->LastRequest);
}

std::optional<Vec2> TroopMotion::WantedDirection(Handle<ZARN_DirSprite> driver, Vec2 step) const {
    if (action_.IsAttack() && driver && LengthSquared(driver->LastFaceVec) > 1e-6f) {
        return driver->LastFaceVec;
    }
    return gait_.isMoving && Length(step) > kNoLength ? std::optional(step) : std::nullopt;
}

void TroopMotion::PlaceModel(float delta) {
    if (!vehicle_) {
        body_.Model()->SetLocalRotation(Euler(0, heading_.Yaw(), 0));
        return;
    }
    const VehicleMotion::Offset offset =
        IsDead() ? VehicleMotion::Wreck() : vehicle_->Advance(gait_, poser_.MetresWalked(), delta);
    vehicle_->Place(*body_.Model(), offset, heading_.Yaw());
}

void TroopMotion::Pose(bool inWorld) {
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
    return skipsUnseen_ && !body_.IsVisible() &&
           (Time::FrameCount() + evalTurn_) % kFramesBetweenUnseenPoses != 0;
}

}  // namespace Orvessa::Keepwright
