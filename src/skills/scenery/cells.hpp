// The pictures of what blows do to the scenery. Skills use them too.
#pragma once

#include "skills/quads/atlas.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Atlas WR_ATLAS{"ZARN_BENCH/WR_ATLAS"};
inline constexpr Picture W_CRACK = WR_ATLAS.Cell(0, 0);
inline constexpr Picture W_CRATER = WR_ATLAS.Cell(1, 0);
inline constexpr Picture W_BURN = WR_ATLAS.Cell(2, 0);
inline constexpr Picture W_WET = WR_ATLAS.Cell(0, 1);
inline constexpr Picture W_FROST = WR_ATLAS.Cell(1, 1);
inline constexpr Picture W_POISON = WR_ATLAS.Cell(2, 1);
inline constexpr Picture W_WOOD = WR_ATLAS.Cell(0, 2);
inline constexpr Picture W_STONE = WR_ATLAS.Cell(1, 2);
inline constexpr Picture W_DUST = WR_ATLAS.Cell(2, 2);

}  // namespace Orvessa::Keepwright::Skills
