/*
 * Tints all sprites below a target and eases them back to the colours they had, which are held in
 * the component until the flash ends or a new one begins.
 */
#include "figures/hits/hit_flash.hpp"

#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeconds = 0.18f;
constexpr Color kTint{1, 0.93f, 0.8f};

}  // namespace

void HitFlash::Run(Handle<Node> target) {
    if (!target) {
        return;
    }
    const Handle<HitFlash> flash = target->GetOrAdd<HitFlash>();
    // Must come before the colours are recorded: a hit during a flash would otherwise store the
    // tint as the sprite's own colour.
    flash->Restore();
    for (const Handle<SpriteRenderer>& sprite : target->GetAllInTree<SpriteRenderer>()) {
        flash->tinted_.push_back({.sprite = sprite, .ownColor = sprite->color});
    }
    flash->age_ = 0;
    flash->SetEnabled(true);
}

void HitFlash::Update() {
    age_ += Time::Delta();
    const float progress = age_ / kSeconds;
    if (progress >= 1) {
        Restore();
        SetEnabled(false);
        return;
    }
    for (const auto& [sprite, ownColor] : tinted_) {
        if (sprite) {
            // Squaring holds the tint longer at first: half way through, only a quarter of the own
            // colour is back.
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

}  // namespace Orvessa::Keepwright
