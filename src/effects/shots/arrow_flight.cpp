/*
 * Flies a 3D arrow in step with a 2D shot and draws the short effects around it. Begin has to
 * succeed before the first Update, because it fixes the start, end, flight time and arc and
 * creates the nodes that Update moves. Update then follows the target frame by frame and calls Hit
 * once, guarded by done_. Hit hands the trails to LetDieOut and either destroys the node or runs
 * StickOut, which destroys it at its end. Points of the 2D view pass through Above to become 3D
 * points such as s3_ and e3_.
 */
#include "effects/shots/arrow_flight.hpp"

#include <string>

#include "base/building/building.hpp"
#include "effects/blocks/easing.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/math/color.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "sprites/look.hpp"
#include "stage/fight_end.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The streaks, rings, dust and sparks around an arrow. Each ends by itself, but for a trail.
namespace ArrowParts {

struct Streak {
    std::string name;
    Vec3 at{0};  ///< in its parent
    float time = 0;
    float width = 0;
    Color color = kWhite;
    bool additive = true;
};

struct Ripple {
    Vec3 at{0};
    Vec3 normal = kForward;
    float startScale = 0;
    float endScale = 1;
    float life = 0;
    Color color = kWhite;
};

struct Dust {
    Vec3 at{0};
    int count = 0;
    float size = 0;
    float life = 0;
    float speed = 0;
    Color color = kWhite;
};

float SoftBand(Vec2 point) {
    return VfxEasing::Smooth(1 - std::abs(point.y));
}

// Gives the alpha of a faint disc with a bright rim. The centre has 0.18, which fades to 0 at
// radius 0.82, where the rim peaks at 1. The rim is gone beyond 0.91, so nothing is cut off at
// radius 1.
float RimmedDisc(Vec2 point) {
    constexpr float kRim = 0.82f;
    const float radius = Length(point);
    const float onRim = Clamp01(1 - std::abs(radius - kRim) / 0.09f);
    return 0.18f * Clamp01(2 * (kRim - radius)) + onRim * onRim;
}

// The textures stay declared before the materials, since members are initialised in that order and
// the materials are built from them.
struct Materials {
    Ref<Texture> softTex = PaintAlpha({64, 16}, SoftBand);
    Ref<Texture> dotTex = PaintAlpha({32, 32}, SoftDot);
    Ref<Material> trailAdd = EffectMaterial("ARROW3D_TRAIL_ADD", softTex, /*additive=*/true);
    Ref<Material> trailAlpha = EffectMaterial("ARROW3D_TRAIL_ALPHA", softTex, /*additive=*/false);
    Ref<Material> ringM =
        EffectMaterial("ARROW3D_RING", PaintAlpha({64, 64}, RimmedDisc), /*additive=*/true);
    Ref<Material> dustM = EffectMaterial("ARROW3D_DUST", dotTex, /*additive=*/false);
    Ref<Material> sparkM = EffectMaterial("ARROW3D_SPARK", dotTex, /*additive=*/true);
};

const Materials& Shared() {
    static const Materials materials;
    return materials;
}

// Without a parent the local position is the world position, so rings, dust and sparks pass world
// points while trails pass points relative to the arrow.
Handle<Node> AddNode(std::string name, Vec3 at, Handle<Node> parent = {}) {
    const Handle<Node> node = Stage::EndWithFight(Node::Create(std::move(name), parent));
    node->SetLayer(ZARN_Look::CHAR_LAYER);
    node->SetLocalPosition(at);
    return node;
}

/// Widens a ring and fades it out.
class Fader : public Component {
public:
    Fader(Handle<Renderer> ring, const Ripple& look) : ring_(ring), look_(look) {}

private:
    // Sets the starting size and alpha at once, so that the ring isn't seen at full scale before
    // its first Update.
    void OnCreated() override { Show(0); }

    void Update() override {
        age_ += Time::Delta();
        // The life must be above 0, because the age is divided by it.
        Show(Clamp01(age_ / look_.life));
        if (age_ >= look_.life) {
            GetNode()->Destroy();
        }
    }

    void Show(float share) const {
        GetNode()->SetLocalScale(Lerp(look_.startScale, look_.endScale, VfxEasing::OutQuad(share)));
        ring_->color = look_.color.WithAlpha(look_.color.a * (1 - share));
    }

    Handle<Renderer> ring_;
    Ripple look_;
    float age_ = 0;
};

// One burst whose particles vary below the look's values: 70% to 100% of its life, 40% to 100% of
// its speed and 60% to 100% of its size. A size of 0.25 with growth 2.4 starts at 0.15 to 0.25 and
// ends at 0.36 to 0.6.
ParticleEffect BurstOf(const Dust& look, float growth) {
    return {
        .duration = 0.1f,
        .destroyWhenDone = true,
        .emission = {.bursts = {{.count = look.count}}},
        .shape = {.kind = ShapeKind::Sphere, .radius = 0.08f},
        .start = {.life = {0.7f * look.life, look.life},
                  .speed = {0.4f * look.speed, look.speed},
                  .size = {0.6f * look.size, look.size},
                  .color = look.color},
        .overLife = {.color = {.alpha = Curve::Linear(1, 0)}, .size = Curve::Linear(1, growth)}};
}

Handle<Node> Trail(Handle<Node> parent, const Streak& look) {
    const TrailLook ribbon{
        .time = look.time,
        .minVertexDistance = 0.05f,
        .width = look.width,
        .widthAlong = {{0, 1}, {0.25f, 0.85f}, {1, 0}},
        .color = {.colors = {{0, look.color}}, .alpha = {{0, 1}, {0.4f, 0.5f}, {1, 0}}},
        .capVertices = 2};
    return AddNode(look.name, look.at, parent)
        ->Add<TrailRenderer>(ribbon, look.additive ? Shared().trailAdd : Shared().trailAlpha);
}

void Ring(const Ripple& look) {
    const Handle<Node> node = AddNode("~ARROW3D_ring", look.at);
    node->SetRotation(LookRotation(look.normal));
    // The inner Add runs first, so the renderer exists by the time the Fader sets its colour.
    node->Add<Fader>(node->Add<MeshRenderer>(Primitives::Quad(), Shared().ringM), look);
}

void Puff(const Dust& look) {
    ParticleEffect effect = BurstOf(look, 2.4f);
    effect.motion.gravity = -0.05f;
    AddNode("~ARROW3D_dust", look.at)->Add<ParticleSystem>(effect, Shared().dustM)->Play();
}

void Sparks(Vec3 at, Vec3 direction, int count) {
    ParticleEffect effect = BurstOf(
        {.count = count, .size = 0.06f, .life = 0.22f, .speed = 4.5f, .color = {1, 0.8f, 0.45f}},
        0.3f);
    // A cone replaces the sphere of BurstOf, and the node is turned below so that it opens along
    // the direction.
    effect.shape.kind = ShapeKind::Cone;
    effect.shape.angle = 40;
    effect.motion.gravity = 1.2f;
    effect.look = {.form = ParticleForm::Stretched, .velocityScale = 0.05f, .lengthScale = 2};
    const Handle<Node> node = AddNode("~ARROW3D_spark", at);
    node->SetRotation(LookRotation(direction));
    node->Add<ParticleSystem>(effect, Shared().sparkM)->Play();
}

}  // namespace ArrowParts

constexpr float kBowHeight = 1.45f;
constexpr float kChestHeight = 1.05f;
constexpr float kSpinDegreesPerSecond = 1500;
/// From here on it hits as soon as the 2D shot has.
constexpr float kLateShare = 0.6f;
constexpr float kQuiverSeconds = 0.12f;
constexpr float kRestSeconds = 1.4f;
constexpr float kShrinkSeconds = 0.3f;
/// From a building's middle to its wall, as a share of its footprint's side.
constexpr float kWallShare = 0.3f;

/// In the 2D view. A building's node is at its corner.
Vec3 StandingPoint(Handle<Node> node) {
    const Handle<Building> building = node->Get<Building>();
    return building ? VisualCenter(*building) : node->Position();
}

// Empty when the point has no place in the 3D world, which Begin and End pass on to their callers.
std::optional<Vec3> Above(Vec3 standingPoint, float height) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(standingPoint);
    return ground ? std::optional(*ground + kUp * height) : std::nullopt;
}

}  // namespace

bool ArrowFlight::Begin(Handle<Node> model) {
    // Needs a living projectile when there is no shooter. The aim must be there too, for the
    // flight time below.
    const Vec3 start2 = StandingPoint(shot_.shooter ? shot_.shooter : shot_.projectile->GetNode());
    const float launchHeight =
        shot_.fromTower ? 0.88f * ZARN_Arrow3D::TopOf(start2, 4.5f) : kBowHeight;
    // Has to be set before End is called, which reads it. A building top of 4 gives a hit at 1.8,
    // and a top of 1 is raised from 0.45 to 0.8.
    hEnd_ = AtBuilding()
                ? Clamp(0.45f * ZARN_Arrow3D::TopOf(StandingPoint(Target()), 2), 0.8f, 2.6f)
                : kChestHeight;
    const std::optional<Vec3> start = Above(start2, launchHeight);
    // Stored before End runs, because End moves a building's hit point towards s3_. The zero
    // stands in just until the check below returns false.
    s3_ = start.value_or(Vec3(0));
    const std::optional<Vec3> end = End();
    if (!start || !end) {
        return false;
    }
    e3_ = *end;
    len_ = ZARN_Arrow3D::Len();
    // Distance and speed are both those of the 2D view, so the arrow takes about as long as the
    // flat shot: 6 units at speed 12 take 0.5 seconds. The lower bounds keep a speed of 0 or a
    // target at the bow from breaking the division in Update.
    time_ = std::max(Distance(start2, shot_.aim->Position()) / std::max(shot_.speed, 0.01f), 0.05f);
    // Tower shots fly flatter. Over a distance of 10 the arc is 0.5 from a tower and 0.9 from a
    // bow.
    arc_ = Clamp(Distance(s3_, e3_) * (shot_.fromTower ? 0.05f : 0.09f), 0.15f, 2.2f);

    const Handle<Node> node = GetNode();
    node->SetLocalPose(s3_, LookRotation(e3_ - s3_), Vec3(1));
    body_ = model->Copy(node);
    body_->SetName("arrow");
    body_->SetLocalScale(model->LocalScale() * len_);
    body_->SetActive(true);
    AddTrails();
    // Comes after the body and the trails are attached, so that they and the spin node get the
    // layer as well.
    node->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    ArrowParts::Ring({.at = s3_ + node->Forward() * (0.2f * len_),
                      .normal = node->Forward(),
                      .startScale = 0.12f,
                      .endScale = 0.7f,
                      .life = 0.16f,
                      .color = {0.92f, 0.96f, 1, 0.28f}});
    ArrowParts::Puff({.at = s3_,
                      .count = 4,
                      .size = 0.18f,
                      .life = 0.35f,
                      .speed = 0.4f,
                      .color = {0.9f, 0.9f, 0.88f, 0.3f}});
    return true;
}

void ArrowFlight::AddTrails() {
    using ArrowParts::Trail;
    // The tip is at the node's origin, so the shaft runs backwards from it. With a length of 1.25
    // the core trail starts 0.69 behind the tip. len_ must be set by now.
    const Vec3 toTail = -kForward * len_;
    spin_ = Node::Create("spin", GetNode());
    spin_->SetLocalPosition(toTail * 0.7f);
    trails_ = {Trail(GetNode(), {.name = "core",
                                 .at = toTail * 0.55f,
                                 .time = 0.07f,
                                 .width = 0.05f,
                                 .color = {1, 0.93f, 0.75f, 0.9f}}),
               Trail(GetNode(), {.name = "wind",
                                 .at = toTail * 0.75f,
                                 .time = 0.2f,
                                 .width = 0.32f,
                                 .color = {0.88f, 0.92f, 1, 0.42f},
                                 .additive = false})};
    // These two hang on spin_ at opposite sides, so turning that node winds them around the shaft
    // as the arrow moves on.
    for (const auto& [name, side] : {std::pair("w1", 0.11f), std::pair("w2", -0.11f)}) {
        trails_.push_back(Trail(spin_, {.name = name,
                                        .at = kRight * side,
                                        .time = 0.16f,
                                        .width = 0.035f,
                                        .color = kWhite.WithAlpha(0.55f)}));
    }
}

std::optional<Vec3> ArrowFlight::End() const {
    const std::optional<Vec3> middle =
        Target() ? Above(StandingPoint(Target()), hEnd_) : std::nullopt;
    const Handle<Building> building = middle ? Target()->Get<Building>() : nullptr;
    if (!building) {
        return middle;
    }
    // It stops at the wall, where it can be seen.
    const float toWall = kWallShare * building->rows() * ZARN_World3D::Mpc();
    // The goal has the hit point's own height, so the shift is level. A building of 3 rows moves
    // it by 0.9 cells.
    return MoveTowards(*middle, Vec3(s3_.x, middle->y, s3_.z), toWall);
}

void ArrowFlight::Update() {
    if (done_) {
        return;
    }
    t_ = Clamp01(t_ + Time::Delta() / time_);
    // Follows a moving target. Once the target is gone, the arrow flies on to the last known end.
    e3_ = End().value_or(e3_);
    // The added height is 0 at both ends and exactly arc_ halfway; at a quarter of the way it is
    // 0.75 of arc_.
    const Vec3 place = Lerp(s3_, e3_, t_) + kUp * (arc_ * 4 * t_ * (1 - t_));
    // The motion is measured from the old position, so this comes before SetPosition. A step of
    // nearly no length has no direction, and the arrow then keeps its last one.
    if (const Vec3 motion = place - GetNode()->Position(); LengthSquared(motion) > 1e-8f) {
        GetNode()->SetRotation(LookRotation(motion));
    }
    GetNode()->SetPosition(place);
    spin_->SetLocalRotation(Euler(0, 0, Time::Now() * kSpinDegreesPerSecond));
    // If the 2D shot vanishes at 40% of the flight, the arrow still flies on until it has passed
    // 60%. It then hits wherever its tip is.
    if (t_ >= 1 || (t_ > kLateShare && !shot_.projectile)) {
        Hit();
    }
}

void ArrowFlight::Hit() {
    done_ = true;
    ++ZARN_Arrow3D::Impacts;
    // The trails must leave the arrow before its node is destroyed below, or they would vanish
    // with it.
    for (const Handle<Node>& trail : trails_) {
        LetDieOut(trail, 0.4f);
    }
    const Vec3 tip = GetNode()->Position();
    const Vec3 forward = GetNode()->Forward();
    ArrowParts::Ring({.at = tip - forward * 0.05f,
                      .normal = forward,
                      .startScale = 0.08f,
                      .endScale = 0.5f,
                      .life = 0.12f,
                      .color = {1, 0.88f, 0.66f, 0.35f}});
    ArrowParts::Puff({.at = tip,
                      .count = AtBuilding() ? 7 : 3,
                      .size = 0.25f,
                      .life = 0.55f,
                      .speed = 0.8f,
                      .color = AtBuilding() ? Color{0.55f, 0.48f, 0.4f, 0.55f}
                                            : Color{0.6f, 0.55f, 0.5f, 0.3f}});
    if (!AtBuilding()) {
        GetNode()->Destroy();
        return;
    }
    ArrowParts::Sparks(tip, -forward, 6);
    ++ZARN_Arrow3D::Stuck;
    // Pushes the tip into the wall, by 0.275 for a length of 1.25.
    GetNode()->SetPosition(tip + forward * (0.22f * len_));
    Run(StickOut());
}

Steps ArrowFlight::StickOut() {
    const Quat rest = body_->LocalRotation();
    for (float age = 0; age < kQuiverSeconds; age += Time::Delta()) {
        // The swing starts at up to 4 degrees and fades to 0 over 0.12 seconds, with a little over
        // two full swings. It is applied to the saved rest rotation, so errors don't add up.
        const float pitch = 4 * (1 - age / kQuiverSeconds) * std::sin(120 * age);
        body_->SetLocalRotation(rest * Euler(pitch, 0, 0));
        co_await NextFrame();
    }
    // The last frame of the loop can leave a small tilt, which this removes.
    body_->SetLocalRotation(rest);
    co_await Seconds(kRestSeconds);

    // Saved once, because the loop overwrites the scale it multiplies.
    const Vec3 whole = body_->LocalScale();
    for (float age = 0; age < kShrinkSeconds; age += Time::Delta()) {
        body_->SetLocalScale(whole * (1 - age / kShrinkSeconds));
        co_await NextFrame();
    }
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
