/*
 * Plays three separate reactions on the sprites of a struck target: a warm tint, an additive
 * flare, and a shake with recoil. Each Run finds or adds its component on the target, undoes what
 * an earlier run left, collects the sprites anew, then resets the age and enables it. The frame
 * updates advance that age and disable the component at the end. The flare falls back on the tint
 * when its shader does not load; otherwise the three share no state.
 */
#include "figures/hits/sprite_reactions.hpp"

#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr char kCopyName[] = "~MXFLASH";

// Passes over sprites that show nothing, and copies of an earlier flare, which sit in the same
// tree.
bool CanFlare(const SpriteRenderer& source) {
    return source.Enabled() && source.sprite && !source.GetNode()->Name().starts_with(kCopyName);
}

Handle<SpriteRenderer> CopyOver(const SpriteRenderer& source) {
    const auto copy = Node::Create(kCopyName, source.GetNode())->Add<SpriteRenderer>();
    copy->SetMaterial(ZARN_TempArt::Additive());
    copy->sortingLayer = source.sortingLayer;
    copy->sortingOrder = source.sortingOrder + 1;
    return copy;
}

struct Recoil {
    float seconds = 0;
    float squash = 0;
};
constexpr Recoil kSoft{.seconds = 0.22f, .squash = 0.05f};
constexpr Recoil kHard{.seconds = 0.15f, .squash = 0.02f};

/// A straight push out, and a damped swing back.
float Envelope(float progress) {
    // At progress 0.09 the push is half out; at 0.18 it is full, and both formulas meet there at
    // 1. Past about 0.38 the cosine is negative, so the sprite swings behind its resting place.
    constexpr float kPeakAt = 0.18f;
    const float since = progress - kPeakAt;
    return since < 0 ? progress / kPeakAt : std::exp(-5.5f * since) * std::cos(8 * since);
}

}  // namespace

void HitFlash::Run(Handle<Node> target) {
    if (!target) {
        return;
    }
    const Handle<HitFlash> flash = target->GetOrAdd<HitFlash>();
    // Goes first, so that ownColor below is read from untinted sprites even when hits overlap.
    flash->Restore();
    for (const Handle<SpriteRenderer>& sprite : target->GetAllInTree<SpriteRenderer>()) {
        flash->tinted_.push_back({.sprite = sprite, .ownColor = sprite->color});
    }
    flash->age_ = 0;
    flash->SetEnabled(true);
}

void HitFlash::Update() {
    constexpr float kSeconds = 0.18f;
    constexpr Color kTint{1, 0.93f, 0.8f};
    age_ += Time::Delta();
    const float progress = age_ / kSeconds;
    if (progress >= 1) {
        // This class has no OnDisabled of its own, so the colours must be put back before it is
        // switched off.
        Restore();
        SetEnabled(false);
        return;
    }
    for (const auto& [sprite, ownColor] : tinted_) {
        if (sprite) {
            // Alpha is the sprite's own throughout, so a half-transparent one stays so. At 0.09 s
            // progress is 0.5 and its square 0.25: a quarter of the way back.
            sprite->color = Lerp(kTint.WithAlpha(ownColor.a), ownColor, progress * progress);
        }
    }
}

void HitFlash::Restore() {
    for (const auto& [sprite, ownColor] : tinted_) {
        if (sprite) {
            sprite->color = ownColor;
        }
    }
    // Or the next hit would undo whatever has coloured the sprites since.
    tinted_.clear();
}

void ZarnSpriteAddFlash::Run(Handle<Node> target) {
    if (!target) {
        return;
    }
    if (!ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_Additive")) {
        HitFlash::Run(target);
        return;
    }
    const Handle<ZarnSpriteAddFlash> flash = target->GetOrAdd<ZarnSpriteAddFlash>();
    flash->Clear();
    for (const Handle<SpriteRenderer>& source : target->GetAllInTree<SpriteRenderer>()) {
        if (CanFlare(*source)) {
            flash->flares_.push_back({.source = source, .copy = CopyOver(*source)});
        }
    }
    flash->age_ = 0;
    flash->SetEnabled(true);
    ++Runs;
}

void ZarnSpriteAddFlash::LateUpdate() {
    constexpr Color kLight{1, 0.97f, 0.92f};
    age_ += Time::Delta();
    if (age_ >= LIFE) {
        // Switching off runs OnDisabled, which destroys the copies.
        SetEnabled(false);
        return;
    }
    const float left = 1 - age_ / LIFE;
    for (const auto& [source, copy] : flares_) {
        if (source && copy) {
            copy->sprite = source->sprite;
            copy->flipX = source->flipX;
            copy->flipY = source->flipY;
            copy->SetEnabled(source->Enabled());
            copy->color = kLight.Shaded(PEAK * left * left);
        }
    }
}

void ZarnSpriteAddFlash::Clear() {
    for (const Flare& flare : flares_) {
        Destroy<Node>(flare.copy);
    }
    flares_.clear();
}

void ZarnSpriteHitReact::Run(Handle<Node> target, const Blow& blow) {
    if (!target) {
        return;
    }
    const Handle<ZarnSpriteHitReact> reaction = target->GetOrAdd<ZarnSpriteHitReact>();
    reaction->Restore();
    for (const Handle<Node>& node : target->Tree(Inactive::Skip)) {
        // Moving the target's own node would carry its whole subtree along, so only sprites below
        // it are taken.
        if (node != target && node->Get<SpriteRenderer>()) {
            reaction->pieces_.push_back(
                {.node = node, .position = node->LocalPosition(), .scale = node->LocalScale()});
        }
    }
    reaction->blow_ = blow;
    // A negative hold would start the recoil part-way through, as Update subtracts it from the
    // age.
    reaction->blow_.hold = std::max(blow.hold, 0.0f);
    reaction->age_ = 0;
    reaction->SetEnabled(true);
}

void ZarnSpriteHitReact::Update() {
    constexpr float kShakeShare = 0.18f;
    constexpr float kShakeRadiansASecond = 140;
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
    // Only the outward push squashes; while share is negative the sprite keeps its resting scale.
    Displace(share, recoil.squash * std::max(share, 0.0f));
}

void ZarnSpriteHitReact::Displace(float share, float squash) const {
    const Vec3 offset(blow_.dir * blow_.amp * share, 0);
    for (const auto& [node, position, scale] : pieces_) {
        if (!node) {
            continue;
        }
        const Handle<Node> parent = node->Parent();
        const Vec3 local =
            parent ? TransformVector(InverseAffine(parent->WorldMatrix()), offset) : offset;
        node->SetLocalPosition(position + local);
        // At the peak of a soft recoil, a squash of 0.05 makes the sprite 1.025 times as wide and
        // 0.95 times as high.
        node->SetLocalScale(scale * Vec3(1 + squash / 2, 1 - squash, 1));
    }
}

void ZarnSpriteHitReact::Restore() {
    Displace(/*share=*/0, /*squash=*/0);
    // Or the next hit would put back a sprite that has walked on since.
    pieces_.clear();
}

}  // namespace Orvessa::Keepwright
