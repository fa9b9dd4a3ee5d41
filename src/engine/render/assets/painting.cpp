/*
 * Fills bitmaps by calling a formula once for each pixel, and offers two falloff curves for such
 * formulas.
 */
#include "engine/render/assets/painting.hpp"

namespace Orvessa {

Ref<Texture> PaintColor(Int2 size, const ColorFormula& color, Sampling sampling) {
    Bitmap picture(size.x, size.y);
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            // In a picture 4 wide, column 0 gives 0.5 / 4 * 2 - 1 = -0.75 and column 3 gives 0.75.
            const Vec2 point = (Vec2(x, y) + 0.5f) / Vec2(size) * 2.0f - 1.0f;
            picture.At(x, y) = Color32::From(color(point));
        }
    }
    return std::make_shared<Texture>(std::move(picture), sampling);
}

Ref<Texture> PaintAlpha(Int2 size, const AlphaFormula& alpha, Color color, Sampling sampling) {
    return PaintColor(size, [&](Vec2 point) { return color.WithAlpha(alpha(point)); }, sampling);
}

Ref<Sprite> AlphaSprite(int side, const AlphaFormula& alpha, Color color) {
    return std::make_shared<Sprite>(PaintAlpha(Int2(side), alpha, color),
                                    SpriteOptions{.pixelsPerUnit = static_cast<float>(side)});
}

float SoftDot(Vec2 point) {
    // Corners lie further than 1 from the middle; unclamped, their negative values would turn
    // positive when squared.
    const float inside = Clamp01(1 - Length(point));
    return inside * inside;
}

float Bell(float distance, float width) {
    return std::exp(-distance * distance / (width * width));
}

}  // namespace Orvessa
