/*
 * Builds a straw dummy from primitive shapes and animates its answer to blows. The build yields
 * three nodes that matter later: the root, which shakes and slides; the upper part, which leans;
 * and the post, which stretches when the body is raised. Hit calls merely set directions, timers
 * and spring speed, and Tick turns these into poses. As Tick starts from the resting place each
 * time, Place has to set that place before the dummy is of use.
 */
#include "heroes/blade/training_dummy.hpp"

#include "engine/math/directions.hpp"
#include "engine/render/assets/primitives.hpp"

namespace Orvessa::Keepwright {

// ---- DummyBody

namespace {

struct Piece {
    const char* name;
    Ref<Mesh> shape;
    Ref<Material> material;
    Vec3 at{0};
    Vec3 size{1};
    Vec3 turn{0};
};

Ref<Material> Matte(Color color, float gloss) {
    const auto material = std::make_shared<Material>(Shader::Lit());
    material->SetMainColor(color);
    material->SetFloat("_Glossiness", gloss);
    return material;
}

// Takes the layer from the parent, so a parent's layer must be set before its children are added.
Handle<Node> AddNode(Handle<Node> parent, std::string name) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(parent->Layer());
    return node;
}

Handle<Node> AddPiece(Handle<Node> parent, const Piece& piece) {
    const Handle<Node> node = AddNode(parent, piece.name);
    node->SetLocalPose(piece.at, Euler(piece.turn), piece.size);
    node->Add<MeshRenderer>(piece.shape, piece.material);
    return node;
}

// Places are measured from the origin of `upper`, which is 0.9 m above the ground when not raised;
// the head at 0.81 is thus centred at 1.71.
void AddStrawMan(Handle<Node> upper, const Ref<Material>& binding) {
    using namespace Primitives;
    const Ref<Material> light = Matte({0.8f, 0.68f, 0.44f}, 0.04f);
    const Ref<Material> mid = Matte({0.64f, 0.52f, 0.31f}, 0.04f);
    // About 5 mm wider than the body on each side, so that the bands show outside the straw.
    const Vec3 band{0.3296f, 0.015f, 0.2752f};
    const Vec3 arm{0.09f, 0.21f, 0.09f};
    const Piece pieces[] = {
        // name, shape, material, place, size, turn
        {"Hips", Cylinder(), mid, {0, 0.05f, 0}, {0.3f, 0.09f, 0.26f}},
        {"Body", Cylinder(), light, {0, 0.33f, 0}, {0.32f, 0.26f, 0.264f}},
        {"LowerBand", Cylinder(), binding, {0, 0.2f, 0}, band},
        {"UpperBand", Cylinder(), binding, {0, 0.45f, 0}, band},
        {"Shoulders", Capsule(), light, {0, 0.6f, 0}, {0.16f, 0.26f, 0.15f}, {0, 0, 90}},
        {"Neck", Cylinder(), mid, {0, 0.69f, 0}, {0.1f, 0.04f, 0.1f}},
        {"Head", Sphere(), light, {0, 0.81f, 0}, {0.2f, 0.24f, 0.2f}},
        {"Collar", Cylinder(), binding, {0, 0.74f, 0}, {0.17f, 0.012f, 0.17f}},
        {"RightArm", Capsule(), light, {0.27f, 0.4f, 0.04f}, arm, {-12, 0, 8}},
        {"LeftArm", Capsule(), light, {-0.27f, 0.4f, 0.04f}, arm, {-12, 0, -8}},
    };
    for (const Piece& piece : pieces) {
        AddPiece(upper, piece);
    }
}

}  // namespace

DummyBody DummyBody::Build(Handle<Node> parent, int layer) {
    const Ref<Material> wood = Matte({0.4f, 0.27f, 0.16f}, 0.12f);
    const Ref<Material> binding = Matte({0.3f, 0.21f, 0.12f}, 0.08f);

    DummyBody body;
    body.root = Node::Create("~DEV_TrainingDummy", parent);
    // Has to come before the pieces, which copy it.
    body.root->SetLayer(layer);
    // Two bars crossed on the ground, each lifted by half its thickness to rest on it.
    for (const Vec3 size : {Vec3(0.6f, 0.06f, 0.08f), Vec3(0.08f, 0.06f, 0.6f)}) {
        AddPiece(body.root, {.name = "Foot",
                             .shape = Primitives::Cube(),
                             .material = binding,
                             .at = kUp * (size.y / 2),
                             .size = size});
    }
    body.post =
        AddPiece(body.root, {.name = "Post", .shape = Primitives::Cylinder(), .material = wood});
    body.upper = AddNode(body.root, "~DEV_TrainingDummyUpper");
    AddStrawMan(body.upper, binding);
    // The post was added without a place or size; this gives it both, and sets the height of
    // `upper`.
    body.Raise(0);
    return body;
}

void DummyBody::Raise(float metres) const {
    constexpr float kUpperHeight = 0.9f;
    constexpr float kPostHeight = 0.94f;
    constexpr float kPostWidth = 0.09f;
    // The post is centred at half its length and scaled by the same half, for a cylinder two units
    // tall. Without a raise it is centred at 0.47 and ends at 0.94, inside the hips, which span
    // 0.86 to 1.04. Both parts gain the same raise, so the joint stays hidden.
    const float half = (metres + kPostHeight) / 2;
    upper->SetLocalPosition(kUp * (metres + kUpperHeight));
    post->SetLocalPose(kUp * half, Quat(), {kPostWidth, half, kPostWidth});
}

// ---- ZarnTrainingDummy

namespace {

constexpr float kHeight = 1.82f;
constexpr float kHeadAbove = 1.62f;
constexpr float kShouldersAbove = 1.46f;

// The lean is a spring of 2.6 Hz with a damping ratio of 0.28.
constexpr float kStiffness = 266.87408f;
// Twice the damping ratio times the angular rate: 2 * 0.28 * 16.336. The stiffness is that rate
// squared.
constexpr float kDamping = 9.148317f;
constexpr float kFlinchKick = 220.5398f;  // degrees a second
constexpr float kStaggerKick = 396.9716f;
constexpr float kUprightWithin = 0.2f;  // degrees

constexpr Color kCut{0.16f, 0.1f, 0.05f, 0.9f};

}  // namespace

ZarnTrainingDummy::ZarnTrainingDummy(Handle<Node> parent, int layer, Ref<Mesh> quad)
    : body_(DummyBody::Build(parent, layer)), quad_(std::move(quad)) {}

void ZarnTrainingDummy::SetStandRaise(float raise) {
    // Kept as well as applied, because Height and BodyRadius shift their heights by it.
    raise_ = raise;
    body_.Raise(raise);
}

float ZarnTrainingDummy::Height() const {
    return raise_ + kHeight;
}

float ZarnTrainingDummy::BodyRadius(float heightAboveBase) const {
    const float height = heightAboveBase - raise_;
    if (height > kHeadAbove) {
        return 0.1f;
    }
    // The trunk comes to 0.9 * 0.16 = 0.144 m. Heights below the straw get this radius too.
    return height > kShouldersAbove ? 0.13f : 0.9f * R;
}

bool ZarnTrainingDummy::Busy() const {
    return shakeT_ || slideT_ || std::abs(tilt_) > kUprightWithin;
}

void ZarnTrainingDummy::Place(Vec3 groundPos, Vec3 faceDir) {
    basePos_ = groundPos;
    // A facing with no level part falls back to the world's forward, so the rotation stays
    // defined.
    baseRot_ = LookRotation(DirectionOr(Level(faceDir), kForward));
    body_.root->SetPosition(basePos_);
    body_.root->SetRotation(baseRot_);
}

void ZarnTrainingDummy::OnHitStart(Vec3 swingDir, float hold, ZarnHitTier /*tier*/) {
    constexpr float kShortestShake = 0.05f;
    slideDir_ = DirectionOr(Level(swingDir), baseRot_ * -kForward);
    // Level and square to the blow, so that a positive tilt carries the top along with it.
    tiltAxis_ = DirectionOr(Cross(kUp, slideDir_), kRight);
    shakeT_ = 0;
    // Even a hold of 0 shakes for 0.05 s.
    shakeLen_ = std::max(hold, kShortestShake);
}

void ZarnTrainingDummy::OnHitRelease(ZarnHitTier tier) {
    const bool staggers = tier == ZarnHitTier::Stagger;
    tiltV_ += staggers ? kStaggerKick : kFlinchKick;
    if (staggers) {
        // A slide still under way starts again from 0. A flinch leaves it alone.
        slideT_ = 0;
    }
}

void ZarnTrainingDummy::AddCutMark(Vec3 contactPoint, Vec3 swingDir) {
    constexpr float kOffSurface = 0.006f;
    // Points from the body's axis to the contact, or along the facing when the contact lies on the
    // axis.
    const Vec3 outward = DirectionOr(Level(contactPoint - basePos_), baseRot_ * kForward);
    // The part of the swing that runs along the surface; a blow straight inwards leaves none and
    // is marked upright.
    const Vec3 along = DirectionOr(ProjectOnPlane(swingDir, outward), kUp);
    const float height = contactPoint.y - basePos_.y;

    const Handle<Node> node = Node::Create("~DEV_Cut");
    node->SetLayer(body_.root->Layer());
    // The contact gives direction and height, but the distance comes from the body: at 1.5 m on an
    // unraised dummy, 0.13 + 0.006 from the axis.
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
    // Both offsets lie along the last blow and may run together, so they are summed.
    const float pushed = Shake(seconds) + Slide(seconds);
    Lean(seconds);
    body_.root->SetPosition(basePos_ + slideDir_ * pushed);
    body_.root->SetRotation(baseRot_);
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
    // The timer advances before this test, so a frame longer than the shake skips it altogether.
    if (age >= shakeLen_) {
        shakeT_.reset();
        return 0;
    }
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
    // Half a cosine wave eases the start and the stop: at 0.05 s it is 0.5, or 1.5 cm.
    const float out = 0.5f * (1 - std::cos(kPi * Clamp01(age / kOutBy)));
    return kDistance * out * SmoothStep(1, 0, InverseLerp(kBackFrom, kBackBy, age));
}

void ZarnTrainingDummy::Lean(float seconds) {
    // In steps of over 0.09 s the spring would swing ever wider.
    constexpr float kLongestSpringStep = 0.05f;
    // Rounding up keeps each step at 0.05 s or less: 0.12 s becomes 3 steps of 0.04.
    const int steps = CeilToInt(seconds / kLongestSpringStep);
    for (int i = 0; i < steps; ++i) {
        const float step = seconds / static_cast<float>(steps);
        tiltV_ += (-kStiffness * tilt_ - kDamping * tiltV_) * step;
        tilt_ += tiltV_ * step;
    }
}

void ZarnTrainingDummy::FadeMarks(float seconds) {
    constexpr float kFadeFrom = 1;
    constexpr float kGoneAt = 1.6f;
    constexpr float kUnseen = 0.01f;
    for (Mark& mark : marks_) {
        // A mark's node can go before its entry does, as it hangs under the dummy.
        if (mark.cut) {
            mark.age += seconds;
            // Full until 1 s and gone at 1.6; at 1.3 s the alpha is half of 0.9.
            mark.cut->color.a = kCut.a * (1 - InverseLerp(kFadeFrom, kGoneAt, mark.age));
            mark.cut->SetEnabled(mark.cut->color.a > kUnseen);
        }
    }
}

}  // namespace Orvessa::Keepwright
