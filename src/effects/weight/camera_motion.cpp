/*
 * Moves the main camera while it draws and puts it back afterwards. Static calls such as Set, Add
 * and Kick store a request in a motion component on the camera's node, which gets a DrawBracket
 * along with it. Before culling, the bracket applies the impulse, then the push, then the offset;
 * after rendering it undoes them in reverse, so that each undo meets the camera as its own apply
 * left it. PreSync can bring the impulse forward within the frame.
 */
#include "effects/weight/camera_motion.hpp"

#include "effects/weight/hit_stop.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "stage/view_push.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

/// Blows shake and push the camera.
constexpr OnUnlessZero MovesCamera{"-zarn3dshake"};

// Keeps the view size above zero however strong the zoom; CamImpulse::Undo divides by the factor.
constexpr float kLeastSizeFactor = 0.05f;
constexpr float kNoPush = 0.0001f;
constexpr float kNoShiftSquared = 1e-8f;
constexpr float kLeanToFocus = 0.35f;

/// Applies its camera's impulse and push around the drawing, and undoes them in reverse.
class DrawBracket : public Component {
    void OnCreated() override {
        Camera::preCull.Connect(this, [this](Camera& camera) {
            With(camera, &CamImpulse::ApplyNow);
            With(camera, &CamPush::Apply);
            With(camera, &CamOffset::Apply);
        });
        Camera::postRender.Connect(this, [this](Camera& camera) {
            With(camera, &CamOffset::Undo);
            With(camera, &CamPush::Undo);
            With(camera, &CamImpulse::Undo);
        });
    }

    template <class Motion>
    void With(Camera& camera, void (Motion::*step)(Camera&)) const {
        // The camera signals are shared, so a bracket has to pass over cameras on other nodes.
        if (camera.GetNode() != GetNode()) {
            return;
        }
        if (const Handle<Motion> motion = GetNode()->Get<Motion>(); motion && motion->IsActive()) {
            (*motion.*step)(camera);
        }
    }
};

// New motions need the option, while RunningOnMainCamera ignores it, so End can still stop what is
// there.
template <class Motion>
Handle<Motion> OnMainCamera() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !MovesCamera()) {
        return {};
    }
    camera->GetNode()->GetOrAdd<DrawBracket>();
    return camera->GetNode()->GetOrAdd<Motion>();
}

/// What the main camera has of it; empty before its first motion.
template <class Motion>
Handle<Motion> RunningOnMainCamera() {
    const Handle<Camera> camera = Camera::Main();
    return camera ? camera->GetNode()->Get<Motion>() : nullptr;
}

// Takes viewSize as half the view's height: a size of 5 on 1000 pixels gives 0.01 units.
float UnitsPerPixel(float viewSize) {
    return 2 * viewSize / std::max(Screen::Height(), 1);
}

}  // namespace

void CamPush::Set(float share, float seconds) {
    if (const Handle<CamPush> push = OnMainCamera<CamPush>()) {
        push->want_ = share;
        push->speed_ = std::max(seconds, 0.01f);
    }
}

void CamPush::Shift(Vec2 offset, float seconds) {
    if (const Handle<CamPush> push = OnMainCamera<CamPush>()) {
        push->shWant_ = offset;
        push->shSpeed_ = std::max(seconds, 0.05f);
    }
}

void CamPush::End() {
    if (const Handle<CamPush> push = RunningOnMainCamera<CamPush>()) {
        push->cur_ = push->want_ = 0;
        push->sh_ = push->shWant_ = Vec2(0);
    }
}

void CamPush::Update() {
    // The step shrinks with the gap: 0.1 to go, speed_ 0.3 and a dt of 0.01 give 0.1 * 0.11 =
    // 0.011.
    const float dt = Time::Delta();
    // The added hundredth makes it arrive.
    cur_ = MoveTowards(cur_, want_, 3 * dt / speed_ * (std::abs(want_ - cur_) + 0.01f));
    sh_ = Lerp(sh_, shWant_, ClosingShare(4 / shSpeed_, dt));
}

void CamPush::Apply(Camera& camera) {
    // Returning here leaves rest_ empty, so the matching Undo does nothing.
    if (std::abs(cur_) <= kNoPush && LengthSquared(sh_) < kNoShiftSquared) {
        return;
    }
    rest_ = {.size = camera.orthographicSize, .position = GetNode()->Position()};
    camera.orthographicSize *= std::max(1 - cur_, kLeastSizeFactor);
    GetNode()->SetPosition(rest_->position + Vec3(sh_, 0));
}

void CamPush::Undo(Camera& camera) {
    if (const std::optional<Rest> rest = std::exchange(rest_, std::nullopt)) {
        camera.orthographicSize = rest->size;
        GetNode()->SetPosition(rest->position);
    }
}

void CamOffset::Add(Vec3 offset) {
    if (const Handle<CamOffset> motion = OnMainCamera<CamOffset>()) {
        motion->offset_ += offset;
    }
}

void CamOffset::Apply(Camera& /*camera*/) {
    if (offset_ != Vec3(0)) {
        rest_ = GetNode()->Position();
        // Taking the sum clears it, so a caller has to add its offset again for the next drawing,
        // and several callers add up.
        GetNode()->SetPosition(*rest_ + std::exchange(offset_, Vec3(0)));
    }
}

void CamOffset::Undo(Camera& /*camera*/) {
    if (const std::optional<Vec3> rest = std::exchange(rest_, std::nullopt)) {
        GetNode()->SetPosition(*rest);
    }
}

void CamImpulse::Kick(const CameraKick& kick) {
    if (ZARN_CinePunch::Mute > 0) {
        return;
    }
    const Handle<CamImpulse> impulse = OnMainCamera<CamImpulse>();
    // The component is fetched before this test, so even a kick of 0 pixels makes sure it exists,
    // yet leaves a stronger running one alone. An equal kick starts over.
    if (!impulse || (impulse->IsRunning() && kick.pixels < impulse->kick_.pixels)) {
        return;
    }
    // A zero vector has no direction to normalize, so it falls back to down.
    const bool isAimed = LengthSquared(kick.direction) > 1e-6f;
    impulse->kick_ = kick;
    impulse->kick_.direction = isAimed ? Normalized(kick.direction) : -kUp;
    impulse->t_ = 0;
}

void CamImpulse::End() {
    if (const Handle<CamImpulse> impulse = RunningOnMainCamera<CamImpulse>()) {
        impulse->kick_ = {};
    }
}

void CamImpulse::PreSync() {
    const Handle<CamImpulse> impulse = RunningOnMainCamera<CamImpulse>();
    if (impulse && impulse->IsActive()) {
        impulse->ApplyNow(*Camera::Main());
    }
}

void CamImpulse::Update() {
    if (IsRunning()) {
        t_ += Time::Delta();
    }
}

// Call it only while IsRunning, which guarantees that seconds is above 0. The swing fades with the
// square of the time left: half-way through, a 10 pixel kick swings by 2.5 pixels along its
// direction at most, while the zoom is at its peak.
CamImpulse::Nudge CamImpulse::KickNudge(float viewSize) const {
    const float share = t_ / kick_.seconds;
    const Vec3 across{-kick_.direction.y, kick_.direction.x, 0};
    const Vec3 swing = kick_.direction * std::sin(58 * t_) + across * (0.35f * std::sin(37 * t_));
    return {.offset = swing * (kick_.pixels * UnitsPerPixel(viewSize) * (1 - share) * (1 - share)),
            .sizeFactor = std::max(1 - std::sin(kPi * share) * kick_.zoom, kLeastSizeFactor)};
}

void CamImpulse::OnDisabled() {
    // No further ApplyNow would clear the last push.
    Stage::viewPush = {};
}

void CamImpulse::ApplyNow(Camera& camera) {
    // After PreSync the preCull call comes here again in the same frame, and would otherwise shift
    // and scale the camera twice.
    if (appliedFrame_ == Time::FrameCount()) {
        return;
    }
    Stage::viewPush = {};
    const ZARN_CinePunch::Envelope punch = ZARN_CinePunch::Weight();
    if (punch.weight <= 0 && !IsRunning()) {
        return;
    }
    appliedFrame_ = Time::FrameCount();
    const Vec3 position = GetNode()->Position();
    Nudge nudge = IsRunning() ? KickNudge(camera.orthographicSize) : Nudge{};
    // At full weight a focus 4 units to the right draws the camera 1.4 units over; its depth
    // stays.
    nudge.offset += Vec3(Vec2(punch.focus - position) * (kLeanToFocus * punch.weight), 0);
    nudge.sizeFactor *= std::max(1 - punch.weight * punch.zoom, kLeastSizeFactor);

    camera.orthographicSize *= nudge.sizeFactor;
    GetNode()->SetPosition(position + nudge.offset);
    shiftedPos_ = GetNode()->Position();
    applied_ = nudge;
}

void CamImpulse::Undo(Camera& camera) {
    const std::optional<Nudge> nudge = std::exchange(applied_, std::nullopt);
    if (!nudge) {
        return;
    }
    // Dividing, rather than restoring a stored size, keeps a change that was made to the size in
    // the meantime.
    camera.orthographicSize /= nudge->sizeFactor;
    // Published only now and kept until the next ApplyNow that gets past its frame check, so it
    // can be read between drawings. The shift is in pixels, measured at the size just restored.
    Stage::viewPush = {.size = nudge->sizeFactor};
    // A camera that was moved in the meantime keeps its new place.
    if (LengthSquared(GetNode()->Position() - shiftedPos_) < kNoShiftSquared) {
        GetNode()->SetPosition(shiftedPos_ - nudge->offset);
        Stage::viewPush.shift = Vec2(nudge->offset) / UnitsPerPixel(camera.orthographicSize);
    }
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
