// The pictures of the skills' flat shapes.
#pragma once

#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright::KitSprites {

// All are white, to be tinted, and one unit wide.

Ref<Sprite> Ring();
Ref<Sprite> Dot();
/// Opens to the right, where it fades. It is placed by its point.
Ref<Sprite> Wedge();
/// A ring with a bright core and twelve rays.
Ref<Sprite> Sun();
/// Brightest at its right end, by which it is placed.
Ref<Sprite> Line();

// ---- To paint more of them

/// Painted once a name. The formula gives the opacity at a point, -1..1 on both axes.
Ref<Sprite> Painted(std::string_view name, Int2 pixels, float (*alphaAt)(Vec2 at),
                    Vec2 pivot = Vec2(0.5f));
/// 1 at 0, and 1/e at that width.
float Bell(float x, float width);

}  // namespace Orvessa::Keepwright::KitSprites
