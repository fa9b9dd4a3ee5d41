// The dragons' pictures.
#pragma once

#include "skills/quads/atlas.hpp"

namespace Orvessa::Keepwright::Skills {

// Names all nine cells of the dragons' single sheet, each index pair from (0, 0) to (2, 2) once.
// The sheet sets `shines`, and its pictures are all taken from this one constant, so the setting
// belongs to the whole sheet.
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
