// Six small effects of the 2D view, put together from `ZARN_FxSprite`s.
#pragma once

#include "engine/math/color.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Sizes are in cells of the town's grid. A colour's alpha is not used.
class ZARN_FX {
public:
    /// 1 without a grid.
    static float CellSize();

    static void Slash(Vec3 from, Vec3 to, Color color);
    /// A ring of puffs.
    static void Dust(Vec3 at, Color color, int count);
    static void Ring(Vec3 at, Color color, float toCells, float life);
    static void Embers(Vec3 at, Color color, int count, float spread, float life);
    static void Banner(Vec3 at, Color color);
    static void Crack(Vec3 at, Color color, float cells);
};

}  // namespace Orvessa::Keepwright
