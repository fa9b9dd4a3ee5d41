// The sect of dragons, staffs and beggars' bowls: its pictures, and the steps of its longer
// effects.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

// Each atlas must be declared before the pictures cut from it, since these constants are computed
// at compile time from the atlas object. Both indices run from 0 to 2; of those nine cells, (2, 2)
// is left without a name here.
inline constexpr Atlas CBC2_ATLAS{"ZARN_BENCH/CBC2_ATLAS"};
inline constexpr Picture C2_BOWL = CBC2_ATLAS.Cell(0, 0);
inline constexpr Picture C2_TAP = CBC2_ATLAS.Cell(1, 0);
inline constexpr Picture C2_LEAFRING = CBC2_ATLAS.Cell(2, 0);
inline constexpr Picture C2_WALL = CBC2_ATLAS.Cell(0, 1);
inline constexpr Picture C2_SWEEP = CBC2_ATLAS.Cell(1, 1);
inline constexpr Picture C2_WOLF = CBC2_ATLAS.Cell(2, 1);
inline constexpr Picture C2_VINE = CBC2_ATLAS.Cell(0, 2);
inline constexpr Picture C2_DUST = CBC2_ATLAS.Cell(1, 2);

// The same three by three indexing as above. Cells (1, 0) and (0, 2) have no name here, so the
// pictures are not a gapless run that could be stepped through by index.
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
inline constexpr Atlas CBP_L_ATLAS{"ZARN_BENCH/CBP_L_ATLAS"};

// The steps take the sequence by non-const reference, so whatever they change stays in the
// caller's sequence.
bool CbcAcCau(Seq& fx);
bool CbcVoCau(Seq& fx);

// This atlas alone sets `shines`; the others in this header keep the default. Its pictures are
// derived from it, so the flag belongs here and not on single cells. All nine cells are named.
inline constexpr Atlas CB_HANGLONG_ATLAS{.path = "ZARN_BENCH/CB_HANGLONG_ATLAS", .shines = true};
inline constexpr Picture C_FIRE = CB_HANGLONG_ATLAS.Cell(0, 0);
inline constexpr Picture C_RING = CB_HANGLONG_ATLAS.Cell(1, 0);
inline constexpr Picture C_EMBER = CB_HANGLONG_ATLAS.Cell(2, 0);
inline constexpr Picture C_SMOKE1 = CB_HANGLONG_ATLAS.Cell(0, 1);
inline constexpr Picture C_SMOKE2 = CB_HANGLONG_ATLAS.Cell(1, 1);
inline constexpr Picture C_SCORCH = CB_HANGLONG_ATLAS.Cell(2, 1);
inline constexpr Picture C_PALM = CB_HANGLONG_ATLAS.Cell(0, 2);
inline constexpr Picture C_ARC = CB_HANGLONG_ATLAS.Cell(1, 2);
inline constexpr Picture C_GLOW = CB_HANGLONG_ATLAS.Cell(2, 2);

}  // namespace Orvessa::Keepwright::Skills
