/*
 * Runs short-lived sprites taken from a shared pool. `WSpawn` sets a sprite up from its look, and
 * `Tick` ages it, moves or lengthens it, sets its alpha and gives it back once its life is over. A
 * held sprite is passed over by `Tick` until `LetGo` turns it into an ordinary fading one. An
 * empty `sr` marks an entry whose sprite has gone back, and `Tick` erases such entries after its
 * loop.
 */
#include "heroes/room_effects/wow/staged_sprites.hpp"

#include "effects/blocks/vfx_mat.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kAdditiveBoost = 1.35f;
constexpr float kShortestLine = 0.01f;

float EaseOut(float share) {
    return 1 - (1 - share) * (1 - share);
}

/// `spent` is the share of its life that has passed.
float Strength(WowFade fade, float spent) {
    // Maps the stretch `from`..`to` of the life to a smooth 0..1. For `Lingering`, that puts the
    // half-way point of the fade at 0.575 of the life.
    const auto eased = [spent](float from, float to) {
        return SmoothStep(0, 1, InverseLerp(from, to, spent));
    };
    switch (fade) {
        case WowFade::Quick:
            return (1 - spent) * (1 - spent);
        case WowFade::Lingering:
            return 1 - eased(0.15f, 1);
        case WowFade::Cooling:
            // Full up to a quarter of the life, then about 0.29 at half and 0.02 at the end, where
            // the sprite is removed.
            return std::exp(-5 * std::max(spent - 0.25f, 0.0f));
        case WowFade::Stain:
            return eased(0, 0.25f) * (1 - eased(0.55f, 1));
        default:
            return 1 - spent;
    }
}

void Fly(WSp& staged, float dt) {
    WowSprite& look = staged.look;
    const Handle<Node> node = staged.sr->GetNode();
    look.velocity.y -= look.gravity * dt;
    look.at += look.velocity * dt;
    look.degrees += look.spin * dt;
    const float grown = EaseOut(staged.age / look.life);
    node->SetPosition(look.at);
    node->SetRotation(Euler(0, 0, look.degrees));
    node->SetLocalScale({Lerp(look.size, look.endSize.value_or(look.size), grown), 1});
}

// `look.at` stays the fixed end. The sprite is centred between it and the moving tip, so it seems
// to grow out of that point.
void Lengthen(const WSp& staged, const WowReveal& reveal) {
    const WowSprite& look = staged.look;
    const Handle<Node> node = staged.sr->GetNode();
    const float share = reveal.seconds > 0 ? Clamp01(staged.age / reveal.seconds) : 1;
    const Vec3 tip = Lerp(look.at, reveal.to, EaseOut(share));
    node->SetPosition((look.at + tip) / 2.0f);
    const Vec2 size{std::max(Distance(look.at, tip), kShortestLine), look.size.y};
    // Divides by the picture's own size, since it need not be square: a picture 0.125 units high
    // needs a scale of 2.56 to show 0.32 high.
    node->SetLocalScale({size / look.sprite->Size(), 1});
}

void Advance(WSp& staged, float dt) {
    const WowSprite& look = staged.look;
    staged.age += dt;
    // A life of 0 ends here on the first tick, so the divisions by `life` further on never meet 0.
    if (staged.age >= look.life) {
        ZARN_FxPool::Release(std::exchange(staged.sr, {}), look.cat);
        return;
    }
    if (look.reveal) {
        Lengthen(staged, *look.reveal);
    } else {
        Fly(staged, dt);
    }
    staged.sr->color =
        look.color.WithAlpha(look.color.a * Strength(look.fade, staged.age / look.life));
}

}  // namespace

// Takes place and size from the node, because the holder may have moved and scaled it without
// touching `look`. Leaving `Held` is what lets `Tick` age it, from an age of 0.
void WSp::LetGo(float seconds, float alpha, float growth) {
    look.fade = WowFade::Lingering;
    look.life = seconds;
    look.color.a = alpha;
    look.at = sr->GetNode()->Position();
    look.size = Vec2(sr->GetNode()->LocalScale());
    look.endSize = look.size * growth;
}

void StagedSprites::WSpawn(const WowSprite& look) {
    const Handle<SpriteRenderer> renderer = ZARN_FxPool::Get(look.cat, "~WOW");
    if (!renderer) {
        return;
    }
    renderer->sprite = look.sprite;
    renderer->SetMaterial(look.additive ? ZARN_VfxMat::Sprite(VfxBlend::Add, kAdditiveBoost)
                                        : ZARN_VfxMat::Sprite(VfxBlend::Alpha));
    renderer->sortingLayer = card_.QuadLayer();
    renderer->sortingOrder = card_.QuadOrder() + look.order;
    renderer->color = look.color.WithAlpha(0);
    renderer->GetNode()->SetLocalPose(look.at, Euler(0, 0, look.degrees), {look.size, 1});
    wsp_.push_back({.look = look, .sr = renderer});
    ++WowSprites;
    WowPeakSprites = std::max(WowPeakSprites, Count(wsp_));
}

WSp* StagedSprites::Held() {
    const auto held = std::ranges::find_if(
        wsp_, [](const WSp& staged) { return staged.sr && staged.look.fade == WowFade::Held; });
    return held != wsp_.end() ? &*held : nullptr;
}

void StagedSprites::Tick(float dt) {
    for (WSp& staged : wsp_) {
        if (staged.sr && staged.look.fade != WowFade::Held) {
            Advance(staged, dt);
        }
    }
    std::erase_if(wsp_, [](const WSp& staged) { return !staged.sr; });
}

void StagedSprites::Clear() {
    // The list is emptied before the sprites are released, so a second call finds nothing to give
    // back.
    for (const WSp& staged : std::exchange(wsp_, {})) {
        ZARN_FxPool::Release(staged.sr, staged.look.cat);
    }
}

}  // namespace Orvessa::Keepwright
