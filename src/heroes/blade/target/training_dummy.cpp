/*
 * Moves a straw dummy in answer to blows. A blow comes in two calls: the start fixes its direction
 * and begins a shake, and the release kicks a damped spring and, for a stagger, begins a slide.
 * Tick then turns those timers and the spring into a pose measured from the resting place, so no
 * drift builds up. Cut marks hang on the leaning part and fade with their own age.
 */
#include "heroes/blade/target/training_dummy.hpp"

#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHeight = 1.82f;
constexpr float kHeadAbove = 1.62f;
constexpr float kShouldersAbove = 1.46f;

// The lean is a spring of 2.6 Hz with a damping ratio of 0.28.
constexpr float kStiffness = 266.87408f;
// At 2.6 Hz the angular rate is 16.336 a second; its square is the stiffness, and 2 * 0.28 *
// 16.336 is the damping.
constexpr float kDamping = 9.148317f;
// From rest this leans the body about 9 degrees at most, and the stagger kick about 17.
constexpr float kFlinchKick = 220.5398f;  // degrees a second
constexpr float kStaggerKick = 396.9716f;
constexpr float kUprightWithin = 0.2f;  // degrees
/// In steps of over 0.09 s the spring would swing ever wider.
constexpr float kLongestSpringStep = 0.05f;

constexpr Color kCut{0.16f, 0.1f, 0.05f, 0.9f};

}  // namespace

ZarnTrainingDummy::ZarnTrainingDummy(Handle<Node> parent, int layer, Ref<Mesh> quad)
    : body_(DummyBody::Build(parent, layer)), quad_(std::move(quad)) {}

void ZarnTrainingDummy::SetStandRaise(float raise) {
    raise_ = raise;
    body_.Raise(raise);
}

float ZarnTrainingDummy::Height() const {
    return raise_ + kHeight;
}

float ZarnTrainingDummy::BodyRadius(float heightAboveBase) const {
    // Back to the heights of the unraised body: 1.7 on a raise of 0.16 is 1.54, which lies between
    // shoulders and head.
    const float height = heightAboveBase - raise_;
    if (height > kHeadAbove) {
        return 0.1f;
    }
    return height > kShouldersAbove ? 0.13f : 0.9f * R;
}

bool ZarnTrainingDummy::Busy() const {
    // A timer counts as running as soon as it holds a value, even 0.
    return shakeT_ || slideT_ || std::abs(tilt_) > kUprightWithin;
}

void ZarnTrainingDummy::Place(Vec3 groundPos, Vec3 faceDir) {
    basePos_ = groundPos;
    baseRot_ = LookRotation(DirectionOr(Level(faceDir), kForward));
    body_.root->SetPosition(basePos_);
    body_.root->SetRotation(baseRot_);
}

void ZarnTrainingDummy::OnHitStart(Vec3 swingDir, float hold, ZarnHitTier /*tier*/) {
    constexpr float kShortestShake = 0.05f;
    // A blow without a level part pushes the dummy backwards. OnHitRelease relies on the direction
    // and axis set here.
    slideDir_ = DirectionOr(Level(swingDir), baseRot_ * -kForward);
    tiltAxis_ = DirectionOr(Cross(kUp, slideDir_), kRight);
    shakeT_ = 0;
    shakeLen_ = std::max(hold, kShortestShake);
}

void ZarnTrainingDummy::OnHitRelease(ZarnHitTier tier) {
    const bool staggers = tier == ZarnHitTier::Stagger;
    // Added to the present speed, so a blow that lands during a lean builds on it.
    tiltV_ += staggers ? kStaggerKick : kFlinchKick;
    if (staggers) {
        slideT_ = 0;
    }
}

void ZarnTrainingDummy::AddCutMark(Vec3 contactPoint, Vec3 swingDir) {
    constexpr float kOffSurface = 0.006f;
    const Vec3 outward = DirectionOr(Level(contactPoint - basePos_), baseRot_ * kForward);
    const Vec3 along = DirectionOr(ProjectOnPlane(swingDir, outward), kUp);
    const float height = contactPoint.y - basePos_.y;

    const Handle<Node> node = Node::Create("~DEV_Cut");
    node->SetLayer(body_.root->Layer());
    // The pose is set in the world while the node has no parent, and kept when it joins `upper`;
    // from then on the mark leans along. Its long side follows the cut.
    node->SetLocalPose(basePos_ + kUp * height + outward * (BodyRadius(height) + kOffSurface),
                       LookRotation(outward, Cross(outward, along)), {0.24f, 0.028f, 1});
    node->SetParent(body_.upper, Keep::WorldPose);
    const auto cut = node->Add<MeshRenderer>(quad_, Material::DefaultSprite());
    cut->color = kCut;
    marks_.push_back({.cut = cut});
}

void ZarnTrainingDummy::ClearMarks() {
    for (const Mark& mark : marks_) {
        Destroy(Handle<Node>(mark.cut));
    }
    marks_.clear();
}

void ZarnTrainingDummy::Tick(float seconds) {
    const float pushed = Shake(seconds) + Slide(seconds);
    Lean(seconds);
    body_.root->SetPosition(basePos_ + slideDir_ * pushed);
    body_.root->SetRotation(baseRot_);
    // The axis is kept in the world, but `upper` turns within the root, so the root's rotation is
    // taken out first.
    body_.upper->SetLocalRotation(AngleAxis(tilt_, Inverse(baseRot_) * tiltAxis_));
    FadeMarks(seconds);
}

float ZarnTrainingDummy::Shake(float seconds) {
    constexpr float kWidth = 0.012f;
    constexpr float kHertz = 32;
    if (!shakeT_) {
        return 0;
    }
    const float age = *shakeT_ += seconds;
    if (age >= shakeLen_) {
        shakeT_.reset();
        return 0;
    }
    // With a length of 0.05 s, an age of 0.025 gives 0.012 * sin(1.6 pi) * 0.5, some 6 mm back
    // against the blow.
    return kWidth * std::sin(2 * kPi * kHertz * age) * (1 - age / shakeLen_);
}

float ZarnTrainingDummy::Slide(float seconds) {
    constexpr float kDistance = 0.03f;
    constexpr float kOutBy = 0.1f;
    constexpr float kBackFrom = 0.25f;
    constexpr float kBackBy = 0.85f;
    constexpr float kOverAt = 1.2f;
    if (!slideT_) {
        return 0;
    }
    const float age = *slideT_ += seconds;
    if (age > kOverAt) {
        slideT_.reset();
    }
    const float out = 0.5f * (1 - std::cos(kPi * Clamp01(age / kOutBy)));
    // Out to 3 cm by 0.1 s, held until 0.25 and back by 0.85. The timer runs on to 1.2, which
    // keeps the dummy busy a little longer.
    return kDistance * out * SmoothStep(1, 0, InverseLerp(kBackFrom, kBackBy, age));
}

void ZarnTrainingDummy::Lean(float seconds) {
    // A tick of 0.12 s makes 3 steps of 0.04; one of 0 s makes none, so nothing is divided by 0.
    const int steps = CeilToInt(seconds / kLongestSpringStep);
    for (int i = 0; i < steps; ++i) {
        const float step = seconds / static_cast<float>(steps);
        tiltV_ += (-kStiffness * tilt_ - kDamping * tiltV_) * step;
        // Uses the speed just updated. The longest stable step depends on this order.
        tilt_ += tiltV_ * step;
    }
}

void ZarnTrainingDummy::FadeMarks(float seconds) {
    constexpr float kFadeFrom = 1;
    constexpr float kGoneAt = 1.6f;
    constexpr float kUnseen = 0.01f;
    for (Mark& mark : marks_) {
        if (mark.cut) {
            mark.age += seconds;
            mark.cut->color.a = kCut.a * (1 - InverseLerp(kFadeFrom, kGoneAt, mark.age));
            // A faded mark is switched off but stays in the list until ClearMarks.
            mark.cut->SetEnabled(mark.cut->color.a > kUnseen);
        }
    }
}

}  // namespace Orvessa::Keepwright
