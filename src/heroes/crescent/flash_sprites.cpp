/*
 * Turns short descriptions of flashes and dust into staged sprites, sorted relative to the hero's
 * quad. PFlash and PDust scale sizes and speeds from character heights, then both pass through
 * Show, which adds the quad's layer and order.
 */
#include "heroes/crescent/flash_sprites.hpp"

#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kFlashColor{1, 0.9f, 0.66f};
constexpr Color kDustColor{0.52f, 0.42f, 0.3f};
constexpr float kDustFlatness = 0.35f;

// The ramp over the first 0.15 of the life, 0.048 s for dust, keeps it from popping up at full
// alpha.
float DustFade(float spent) {
    constexpr float kFadeIn = 0.15f;
    return SpriteFade::Linear(spent) * Easing::Smooth(spent / kFadeIn);
}

}  // namespace

void FlashSprites::PFlash(const FlashSpriteLook& look) {
    const float unit = ZARN_Vfx::CharH();
    Show({.name = "~SK24_Fx",
          .sprite = ZARN_VfxTex::Sprite(look.texture),
          .at = look.at,
          .order = look.order,
          .glow = 1.3f,
          .cat = look.category,
          .size = look.aspect * look.size * unit,
          .color = kFlashColor.WithAlpha(look.alpha),
          .life = look.life,
          .degrees = look.degrees,
          .velocity = look.velocity * unit});
}

void FlashSprites::PDust(Vec3 at, float size, float alpha) {
    // Flattened to lie on the ground: a size of 0.55 ends 0.55 wide and 0.19 high, having started
    // at half that.
    const Vec2 fullSize = Vec2(1, kDustFlatness) * size * ZARN_Vfx::CharH();
    Show({.name = "~SK24_Dust",
          .sprite = ZARN_VfxTex::Sprite("dot"),
          .at = at,
          .order = -1,
          .size = fullSize / 2.0f,
          .endSize = fullSize,
          .growth = Easing::Smooth,
          .color = kDustColor.WithAlpha(alpha),
          .life = 0.32f,
          .fade = DustFade});
}

// Takes a copy, since the caller's order is relative and is made absolute here.
void FlashSprites::Show(StagedLook look) {
    look.layer = rig_.card.QuadLayer();
    look.order += rig_.card.QuadOrder();
    if (sprites_.Show(look)) {
        // Some last only two frames, so each is seen from this one on.
        sprites_.Tick(0);
    }
}

}  // namespace Orvessa::Keepwright
