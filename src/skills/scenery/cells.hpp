// The pictures of what blows do to the scenery. Skills use them too.
#pragma once

#include "skills/quads/quad.hpp"

namespace Orvessa::Keepwright::Skills {

// Has the default 3 columns and 3 rows, on which the indices below rest: `Cell(2, 1)` is 1 * 3 + 2
// = 5. `covers` is unset, so each quad's `alpha` decides how it blends.
inline constexpr Atlas WR_ATLAS{"ZARN_BENCH/WR_ATLAS"};
inline constexpr Picture W_CRACK = WR_ATLAS.Cell(0, 0);
inline constexpr Picture W_CRATER = WR_ATLAS.Cell(1, 0);
inline constexpr Picture W_BURN = WR_ATLAS.Cell(2, 0);
inline constexpr Picture W_WET = WR_ATLAS.Cell(0, 1);
inline constexpr Picture W_FROST = WR_ATLAS.Cell(1, 1);
inline constexpr Picture W_POISON = WR_ATLAS.Cell(2, 1);
// Chips are of this or of `W_STONE`, by the material of the building that is hit.
inline constexpr Picture W_WOOD = WR_ATLAS.Cell(0, 2);
inline constexpr Picture W_STONE = WR_ATLAS.Cell(1, 2);
inline constexpr Picture W_DUST = WR_ATLAS.Cell(2, 2);

// Borrowed from the sects.
inline constexpr Atlas TN_ATLAS{"ZARN_BENCH/TN_ATLAS"};
inline constexpr Picture WR_ROCKS = TN_ATLAS.Cell(0, 1);
inline constexpr Picture WR_SHOCK = TN_ATLAS.Cell(0, 2);
// Drawn without `alpha` in the bursts, so that it glows.
inline constexpr Picture WR_EMBER = TN_ATLAS.Cell(1, 2);

inline constexpr Atlas TN2_ATLAS{"ZARN_BENCH/TN2_ATLAS"};
inline constexpr Picture L_SMOKE = TN2_ATLAS.Cell(2, 1);

// `ShedLeaves` checks that this one is there before it uses `TY_PETALS`.
inline constexpr Atlas TY_ATLAS{"ZARN_BENCH/TY_ATLAS"};
inline constexpr Picture TY_SHARDS = TY_ATLAS.Cell(0, 1);
inline constexpr Picture TY_PETALS = TY_ATLAS.Cell(1, 2);

inline constexpr Atlas ND_ATLAS{"ZARN_BENCH/ND_ATLAS"};
inline constexpr Picture ND_CLOUD = ND_ATLAS.Cell(0, 0);
inline constexpr Picture ND_BUBBLE = ND_ATLAS.Cell(0, 1);

inline constexpr Atlas DM_ATLAS{"ZARN_BENCH/DM_ATLAS"};
// The middle cell, index 4: a third to two thirds of the texture both ways.
inline constexpr Picture DM_SPARK = DM_ATLAS.Cell(1, 1);

}  // namespace Orvessa::Keepwright::Skills
