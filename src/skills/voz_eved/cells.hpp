// The sect's pictures.
#pragma once

#include "skills/quads/atlas.hpp"

namespace Orvessa::Keepwright::Skills {

// Names the cells of the sect's two picture sheets, so that effects can ask for a picture without
// knowing its indices. The constants are inline, so all sources that include them share one object
// for each sheet.
inline constexpr Atlas CBC2_ATLAS{"ZARN_BENCH/CBC2_ATLAS"};
inline constexpr Picture C2_BOWL = CBC2_ATLAS.Cell(0, 0);
inline constexpr Picture C2_TAP = CBC2_ATLAS.Cell(1, 0);
inline constexpr Picture C2_LEAFRING = CBC2_ATLAS.Cell(2, 0);
inline constexpr Picture C2_WALL = CBC2_ATLAS.Cell(0, 1);
inline constexpr Picture C2_SWEEP = CBC2_ATLAS.Cell(1, 1);
inline constexpr Picture C2_WOLF = CBC2_ATLAS.Cell(2, 1);
inline constexpr Picture C2_VINE = CBC2_ATLAS.Cell(0, 2);
inline constexpr Picture C2_DUST = CBC2_ATLAS.Cell(1, 2);

// Cells (1, 0) and (0, 2) have no name here.
inline constexpr Atlas CBC_ATLAS{"ZARN_BENCH/CBC_ATLAS"};
inline constexpr Picture BC_ARC = CBC_ATLAS.Cell(0, 0);
inline constexpr Picture BC_RING = CBC_ATLAS.Cell(2, 0);
inline constexpr Picture BC_LEAVES = CBC_ATLAS.Cell(0, 1);
inline constexpr Picture BC_STAR = CBC_ATLAS.Cell(1, 1);
inline constexpr Picture BC_CRACK = CBC_ATLAS.Cell(2, 1);
inline constexpr Picture BC_EMBER = CBC_ATLAS.Cell(1, 2);
inline constexpr Picture BC_GLOW = CBC_ATLAS.Cell(2, 2);

/// Nine frames of a striking palm, which faces right or left on the screen.
inline constexpr Atlas CBP_R_ATLAS{"ZARN_BENCH/CBP_R_ATLAS"};
// The two palm sheets name no cells, unlike those above, as their cells are frames of one
// movement.
inline constexpr Atlas CBP_L_ATLAS{"ZARN_BENCH/CBP_L_ATLAS"};

}  // namespace Orvessa::Keepwright::Skills
