#include "effects/shots/arrow_flight.hpp"

#include "base/pieces/building_points.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "effects/shots/arrow_parts.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/scene/time.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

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

std::optional<Vec3> Above(Vec3 standingPoint, float height) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(standingPoint);
    return ground ? std::optional(*ground + kUp * height) : std::nullopt;
}

}  // namespace

bool ArrowFlight::Begin(Handle<Node> model) {
    const Vec3 start2 = StandingPoint(shot_.shooter ? shot_.shooter : shot_.projectile->GetNode());
    const float launchHeight =
        shot_.fromTower ? 0.88f * ZARN_Arrow3D::TopOf(start2, 4.5f) : kBowHeight;
    hEnd_ = AtBuilding()
                ? Clamp(0.45f * ZARN_Arrow3D::TopOf(StandingPoint(Target()), 2), 0.8f, 2.6f)
                : kChestHeight;
    const std::optional<Vec3> start = Above(start2, launchHeight);
    s3_ = start.value_or(Vec3(0));
    const std::optional<Vec3> end = End();
    if (!start || !end) {
        return false;
    }
    e3_ = *end;
    len_ = ZARN_Arrow3D::Len();
    time_ = std::max(Distance(start2, shot_.aim->Position()) / std::max(shot_.speed, 0.01f), 0.05f);
    arc_ = Clamp(Distance(s3_, e3_) * (shot_.fromTower ? 0.05f : 0.09f), 0.15f, 2.2f);

    const Handle<Node> node = GetNode();
    node->SetLocalPose(s3_, LookRotation(e3_ - s3_), Vec3(1));
    body_ = model->Copy(node);
    body_->SetName("arrow");
    body_->SetLocalScale(model->LocalScale() * len_);
    body_->SetActive(true);
    AddTrails();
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
    return MoveTowards(*middle, Vec3(s3_.x, middle->y, s3_.z), toWall);
}

void ArrowFlight::Update() {
    if (done_) {
        return;
    }
    t_ = Clamp01(t_ + Time::Delta() / time_);
    e3_ = End().value_or(e3_);
    const Vec3 place = Lerp(s3_, e3_, t_) + kUp * (arc_ * 4 * t_ * (1 - t_));
    if (const Vec3 motion = place - GetNode()->Position(); LengthSquared(motion) > 1e-8f) {
        GetNode()->SetRotation(LookRotation(motion));
    }
    GetNode()->SetPosition(place);
    spin_->SetLocalRotation(Euler(0, 0, Time::Now() * kSpinDegreesPerSecond));
    if (t_ >= 1 || (t_ > kLateShare && !shot_.projectile)) {
        Hit();
    }
}

void ArrowFlight::Hit() {
    done_ = true;
    ++ZARN_Arrow3D::Impacts;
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
    GetNode()->SetPosition(tip + forward * (0.22f * len_));
    Run(StickOut());
}

Steps ArrowFlight::StickOut() {
    const Quat rest = body_->LocalRotation();
    for (float age = 0; age < kQuiverSeconds; age += Time::Delta()) {
        const float pitch = 4 * (1 - age / kQuiverSeconds) * std::sin(120 * age);
        body_->SetLocalRotation(rest * Euler(pitch, 0, 0));
        co_await NextFrame();
    }
    body_->SetLocalRotation(rest);
    co_await Seconds(kRestSeconds);

    const Vec3 whole = body_->LocalScale();
    for (float age = 0; age < kShrinkSeconds; age += Time::Delta()) {
        body_->SetLocalScale(whole * (1 - age / kShrinkSeconds));
        co_await NextFrame();
    }
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
