// Where the bases lie on the guild war's map. In pixels of its content, from the top left.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

inline constexpr float MAP_W = 1200;
inline constexpr float MAP_ART_H = 1540;

/// Each side zigzags down its half in two lanes; the enemy's half is the mirror image. The point is
/// where the base stands.
Vec2 SlotPos(int index, bool enemySide);

/// With room for the larger side.
float MapHeight(int allies, int enemies);

}  // namespace Orvessa::Keepwright
