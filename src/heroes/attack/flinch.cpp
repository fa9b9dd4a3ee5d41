/*
 * Plays the reaction to a hit as two independent timers, one for the lean and one for the light.
 * HitFlinch only stores the direction, strength and colour and resets both timers; HitFlinchTick
 * then applies them to the model frame by frame. The light is made at the first flash and reused
 * by later hits.
 */
#include "heroes/attack/flinch.hpp"

#include "figures/figure_view.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSwaySeconds = 0.32f;
constexpr float kLeastAmplitude = 0.35f;
constexpr float kLightSeconds = 0.25f;

/// A fast lean, then a damped return that swings a little past upright.
float LeanAt(float share) {
    constexpr float kPeakAt = 0.15f;
    constexpr float kDamping = 4.5f;
    constexpr float kSwing = 6;
    const float after = share - kPeakAt;
    // Rises linearly to 1 at a share of 0.15, so 0.075 gives 0.5. The cosine then crosses zero
    // near a share of 0.41, where the body passes upright. At the end the lean is below 0.01, so
    // stopping there shows no jump.
    return after < 0 ? share / kPeakAt : std::exp(-kDamping * after) * std::cos(kSwing * after);
}

float HeightOf(const Node& model) {
    float height = 0;
    for (const Handle<Renderer>& part : model.GetAllInTree<Renderer>()) {
        height = std::max(height, part->WorldBounds().Size().y);
    }
    // A model without renderers counts as 1 high, which keeps the light's range and offset from
    // collapsing to zero.
    return height > 0 ? height : 1;
}

}  // namespace

void Flinch::HitFlinch(Vec2 away, float amplitude, Color color) {
    const float yaw = LengthSquared(away) > 1e-8f ? FigureView::YawOf(away) : rig_.motion.yaw + 180;
    flinchDir_ = Euler(0, yaw, 0) * kForward;
    flinchT_ = 0;
    flinchAmp_ = Clamp(amplitude, kLeastAmplitude, 1);
    hitCol_ = color;
    hitLT_ = kLightSeconds;
    ++Flinches;
}

void Flinch::HitFlinchTick(float dt) {
    if (flinchT_ >= 0) {
        Sway(dt);
    }
    // Flash takes the time off itself, so the call in which it runs out still happens and switches
    // the light off.
    if (hitLT_ > 0) {
        Flash(dt);
    }
}

void Flinch::Sway(float dt) {
    constexpr float kMostLean = 12;  // degrees
    flinchT_ += dt;
    if (flinchT_ >= kSwaySeconds) {
        // Below zero means that no sway is running; zero is already the start of one.
        flinchT_ = -1;
        return;
    }
    const float lean = LeanAt(flinchT_ / kSwaySeconds) * flinchAmp_ * kMostLean;
    // The axis is level and square to flinchDir_, so the body tips along that direction whatever
    // way it faces.
    rig_.model->SetLocalRotation(AngleAxis(lean, Cross(kUp, flinchDir_)) *
                                 rig_.model->LocalRotation());
}

void Flinch::Flash(float dt) {
    // In body heights.
    constexpr float kRise = 0.6f;
    constexpr float kAside = 0.55f;
    constexpr float kBrightest = 3;
    if (!hitLight_) {
        MakeLight();
    }
    hitLT_ -= dt;
    const float left = Clamp01(hitLT_ / kLightSeconds);
    hitLight_->GetNode()->SetPosition(rig_.model->Position() +
                                      (kUp * kRise - flinchDir_ * kAside) * bodyH_);
    hitLight_->color = hitCol_;
    // Squared, so the light drops quickly at first: with half the time left it is 3 * 0.25 = 0.75.
    hitLight_->intensity = kBrightest * left * left;
    hitLight_->SetEnabled(left > 0.01f);
}

void Flinch::MakeLight() {
    constexpr float kReach = 1.6f;  // body heights
    // Measured once, when the light is made; later flashes place the light by this same height.
    bodyH_ = HeightOf(*rig_.model);
    hitLight_ = rig_.room.Add("~ZARN3D_HitLight")->Add<Light>();
    hitLight_->kind = LightKind::Point;
    hitLight_->layers = LayerBit(HeroRoom::LAYER);
    hitLight_->range = kReach * bodyH_;
}

}  // namespace Orvessa::Keepwright
