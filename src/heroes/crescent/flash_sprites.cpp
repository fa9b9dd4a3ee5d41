#include "heroes/crescent/flash_sprites.hpp"

#include "effects/blocks/vfx_mat.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kFlashColor{1, 0.9f, 0.66f};
constexpr Color kDustColor{0.52f, 0.42f, 0.3f};
constexpr float kDustLife = 0.32f;
constexpr float kDustFlatness = 0.35f;
constexpr float kDustFadeIn = 0.15f;  ///< of its life

}  // namespace

void FlashSprites::PFlash(const FlashSpriteLook& look) {
    const Handle<SpriteRenderer> flash = ZARN_FxPool::Get(look.category, "~SK24_Fx");
    if (!flash) {
        return;
    }
    const float unit = ZARN_Vfx::CharH();
    flash->sprite = ZARN_VfxTex::Sprite(look.texture);
    flash->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Add, /*boost=*/1.3f));
    flash->color = kFlashColor.WithAlpha(look.alpha);
    rig_.card.SortBeside(*flash, look.order);
    flash->GetNode()->SetLocalPose(look.at, Euler(0, 0, look.degrees),
                                   Vec3(look.aspect * look.size * unit, 1));
    pSpr_.push_back({.sr = flash,
                     .cat = look.category,
                     .vel = look.velocity * unit,
                     .life = look.life,
                     .a0 = look.alpha});
}

void FlashSprites::PDust(Vec3 at, float size, float alpha) {
    const Handle<SpriteRenderer> dust = ZARN_FxPool::Get(FxCat::SECONDARY, "~SK24_Dust");
    if (!dust) {
        return;
    }
    dust->sprite = ZARN_VfxTex::Sprite("dot");
    dust->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Alpha));
    dust->color = kDustColor;
    rig_.card.SortBeside(*dust, -1);
    dust->GetNode()->SetPosition(at);
    pSpr_.push_back(
        {.sr = dust, .life = kDustLife, .a0 = alpha, .growsTo = size * ZARN_Vfx::CharH()});
    Pose(pSpr_.back());
}

void FlashSprites::Tick(float dt) {
    for (PSprite& sprite : pSpr_) {
        sprite.age += dt;
        if (!sprite.sr || sprite.age >= sprite.life) {
            ZARN_FxPool::Release(std::exchange(sprite.sr, {}), sprite.cat);
            continue;
        }
        const Handle<Node> node = sprite.sr->GetNode();
        node->SetPosition(node->Position() + sprite.vel * dt);
        Pose(sprite);
    }
    std::erase_if(pSpr_, [](const PSprite& sprite) { return !sprite.sr; });
}

void FlashSprites::Clear() {
    for (const PSprite& sprite : std::exchange(pSpr_, {})) {
        ZARN_FxPool::Release(sprite.sr, sprite.cat);
    }
}

void FlashSprites::Pose(const PSprite& sprite) {
    const float lived = sprite.age / sprite.life;
    sprite.sr->color.a = sprite.a0 * (1 - lived);
    if (sprite.growsTo) {
        const float width = SmoothStep(*sprite.growsTo / 2, *sprite.growsTo, lived);
        sprite.sr->GetNode()->SetLocalScale(Vec3(width, width * kDustFlatness, 1));
        sprite.sr->color.a *= SmoothStep(0, 1, lived / kDustFadeIn);
    }
}

}  // namespace Orvessa::Keepwright
