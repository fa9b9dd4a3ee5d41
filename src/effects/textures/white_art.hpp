// Small white pictures whose alpha is a formula.
#pragma once

#include <functional>

#include "engine/render/sprite.hpp"

namespace Orvessa::Keepwright {

/// The alpha at a pixel's centre; x and y run from -1 to 1 across the picture.
using AlphaFormula = std::function<float(Vec2)>;

Ref<Texture> PaintAlpha(Int2 size, const AlphaFormula& alpha, Color color = kWhite);
/// Square, centred and one world unit wide.
Ref<Sprite> AlphaSprite(int side, const AlphaFormula& alpha, Color color = kWhite);

/// A dot that fades to nothing at its edge.
float SoftDot(Vec2 point);
/// 1 at distance 0, and 1 / e at `width`.
float Bell(float distance, float width);

}  // namespace Orvessa::Keepwright
