// Small pictures that are painted by a formula.
#pragma once

#include <functional>

#include "engine/render/assets/sprite.hpp"

namespace Orvessa {

// Each gives the value at a pixel's centre; x and y run from -1 to 1 across the picture.
using ColorFormula = std::function<Color(Vec2)>;
using AlphaFormula = std::function<float(Vec2)>;

Ref<Texture> PaintColor(Int2 size, const ColorFormula& color, Sampling sampling = {});
/// One colour with that alpha.
Ref<Texture> PaintAlpha(Int2 size, const AlphaFormula& alpha, Color color = kWhite,
                        Sampling sampling = {});
/// Square, centred and one world unit wide.
Ref<Sprite> AlphaSprite(int side, const AlphaFormula& alpha, Color color = kWhite);

/// A dot that fades to nothing at its edge.
float SoftDot(Vec2 point);
/// 1 at distance 0, and 1 / e at `width`.
float Bell(float distance, float width);

}  // namespace Orvessa
