/*
 * Moves the sprites below a target about their resting places. Run puts back an unfinished
 * reaction, records the resting places and restarts the clock; Update then shakes until the hold
 * has passed, and recoils after it. Displace works from the recorded places, so offsets do not add
 * up over frames. Disabling puts the sprites back and forgets them.
 */
#include "figures/hits/sprite_hit_react.hpp"

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShakeShare = 0.18f;
constexpr float kShakeRadiansASecond = 140;

struct Recoil {
    float seconds = 0;
    float squash = 0;
};
constexpr Recoil kSoft{.seconds = 0.22f, .squash = 0.05f};
constexpr Recoil kHard{.seconds = 0.15f, .squash = 0.02f};

/// A straight push out, and a damped swing back.
float Envelope(float progress) {
    // Both parts give 1 at 0.18, so the motion does not jump. The swing turns negative near
    // progress 0.38 and is down to about 0.01 at 1, where the reaction ends.
    constexpr float kPeakAt = 0.18f;
    const float since = progress - kPeakAt;
    return since < 0 ? progress / kPeakAt : std::exp(-5.5f * since) * std::cos(8 * since);
}

}  // namespace

void ZarnSpriteHitReact::Run(Handle<Node> target, const Blow& blow) {
    if (!target) {
        return;
    }
    const Handle<ZarnSpriteHitReact> reaction = target->GetOrAdd<ZarnSpriteHitReact>();
    // Must come before the places are read, or a hit during a recoil would record displaced
    // sprites as resting.
    reaction->Restore();
    for (const Handle<Node>& node : target->Tree(Inactive::Skip)) {
        if (node != target && node->Get<SpriteRenderer>()) {
            reaction->pieces_.push_back(
                {.node = node, .position = node->LocalPosition(), .scale = node->LocalScale()});
        }
    }
    reaction->blow_ = blow;
    reaction->blow_.hold = std::max(blow.hold, 0.0f);
    reaction->age_ = 0;
    reaction->SetEnabled(true);
}

void ZarnSpriteHitReact::Update() {
    age_ += Time::Delta();
    if (age_ < blow_.hold) {
        Displace(kShakeShare * std::sin(kShakeRadiansASecond * age_), /*squash=*/0);
        return;
    }
    const Recoil& recoil = blow_.soft ? kSoft : kHard;
    const float progress = (age_ - blow_.hold) / recoil.seconds;
    if (progress >= 1) {
        SetEnabled(false);
        return;
    }
    const float share = Envelope(progress);
    Displace(share, recoil.squash * std::max(share, 0.0f));
}

void ZarnSpriteHitReact::Displace(float share, float squash) const {
    const Vec3 offset(blow_.dir * blow_.amp * share, 0);
    for (const auto& [node, position, scale] : pieces_) {
        if (!node) {
            continue;
        }
        // The blow is in world units, but a local position is in the parent's space, so the offset
        // is turned and scaled into that space first.
        const Handle<Node> parent = node->Parent();
        const Vec3 local =
            parent ? TransformVector(InverseAffine(parent->WorldMatrix()), offset) : offset;
        node->SetLocalPosition(position + local);
        node->SetLocalScale(scale * Vec3(1 + squash / 2, 1 - squash, 1));
    }
}

void ZarnSpriteHitReact::Restore() {
    Displace(/*share=*/0, /*squash=*/0);
    // Or the next hit would put back a sprite that has walked on since.
    pieces_.clear();
}

}  // namespace Orvessa::Keepwright
