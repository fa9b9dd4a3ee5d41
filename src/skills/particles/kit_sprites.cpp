/*
 * Paints the flat skill shapes from opacity formulas instead of image files. Each shape hands
 * `Painted` a name, a size in pixels and a formula, and gets back the sprite of that name with its
 * pivot.
 */
#include "skills/particles/kit_sprites.hpp"

#include "core/easing.hpp"
#include "effects/textures/vfx_tex.hpp"

namespace Orvessa::Keepwright {
// The formula is a plain function pointer, so a lambda passed here can't capture anything.
Ref<Sprite> KitSprites::Painted(std::string_view name, Int2 pixels, float (*alphaAt)(Vec2 at),
                                Vec2 pivot) {
    ZARN_VfxTex::Make(name, pixels, [alphaAt](float u, float v) {
        return ZARN_VfxTex::Texel{.alpha = alphaAt({u, v})};
    });
    return ZARN_VfxTex::SpriteP(name, pivot);
}

float KitSprites::Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

Ref<Sprite> KitSprites::Ring() {
    return Painted("sfk_ring", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        return Bell(radius - 0.86f, 0.07f) + 0.35f * Bell(radius - 0.8f, 0.18f);
    });
}

Ref<Sprite> KitSprites::Dot() {
    return Painted("sfk_dot", {64, 64}, [](Vec2 at) {
        const float radius = Length(at);
        return (1 - 0.3f * radius) * std::exp(-3.5f * radius * radius);
    });
}

Ref<Sprite> KitSprites::Wedge() {
    const auto alphaAt = [](Vec2 at) {
        const float along = (at.x + 1) / 2;
        // Reaches 1, where the opacity ends, at |y| = 0.36 on the left edge and at |y| = 1 on the
        // right, which opens the wedge.
        const float aside = std::abs(at.y) / 2 / (0.18f + 0.32f * along);
        return (1 - 0.45f * Easing::Smooth(along)) * Easing::Smooth(3 * along) *
               std::pow(Clamp01(1 - aside), 1.5f);
    };
    return Painted("sfk_wedge", {128, 64}, alphaAt, {0.05f, 0.5f});
}

Ref<Sprite> KitSprites::Sun() {
    return Painted("sfk_sun", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        // |cos 6a| peaks every 30 degrees, which makes twelve rays, and the high power keeps them
        // thin. The factor below confines them to radii between 0.45 and 0.95.
        const float rays = std::pow(std::abs(std::cos(6 * std::atan2(at.y, at.x))), 12.0f);
        return Bell(radius - 0.42f, 0.05f) + 0.8f * std::exp(-12 * radius * radius) +
               0.9f * Clamp01(1 - 4 * std::abs(radius - 0.7f)) * rays;
    });
}

Ref<Sprite> KitSprites::Line() {
    const auto alphaAt = [](Vec2 at) {
        const float bright = Easing::Smooth((at.x + 1) / 2);
        return (1 - 0.15f * bright) * bright * std::exp(-6 * at.y * at.y);
    };
    return Painted("sfk_line", {128, 8}, alphaAt, {1, 0.5f});
}

}  // namespace Orvessa::Keepwright
