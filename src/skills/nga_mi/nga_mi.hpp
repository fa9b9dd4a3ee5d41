// The sect of water and ice: its pictures, and the steps of its longer effects.
#pragma once

#include "skills/scenery/cells.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

// Each name below stands for one cell, with indices from 0 to 2. Cell(1, 0) gets no name: the cuts
// of SHARD share it, lying between about 0.38 and 0.63 in the first direction and 0.70 and 0.94 in
// the second.
inline constexpr Atlas NM96_ATLAS{.path = "ZARN_BENCH/NM96_ATLAS", .shines = true};
inline constexpr Picture NEEDLE = NM96_ATLAS.Cell(0, 0);
inline constexpr Picture MIST = NM96_ATLAS.Cell(2, 0);
inline constexpr Picture SPIRAL = NM96_ATLAS.Cell(0, 1);
inline constexpr Picture STAR = NM96_ATLAS.Cell(1, 1);
inline constexpr Picture CRACK = NM96_ATLAS.Cell(2, 1);
inline constexpr Picture STREAK = NM96_ATLAS.Cell(0, 2);
inline constexpr Picture FILAMENT = NM96_ATLAS.Cell(1, 2);
inline constexpr Picture CORE = NM96_ATLAS.Cell(2, 2);

/// Splinters of ice, which share a cell.
inline constexpr Picture SHARD[] = {
    NM96_ATLAS.Cut({0.3818f, 0.7852f, 0.1094f, 0.1553f}),
    NM96_ATLAS.Cut({0.4883f, 0.833f, 0.0732f, 0.0908f}),
    NM96_ATLAS.Cut({0.5742f, 0.7939f, 0.0508f, 0.082f}),
    NM96_ATLAS.Cut({0.4844f, 0.7139f, 0.1406f, 0.123f}),
    NM96_ATLAS.Cut({0.4121f, 0.7266f, 0.0557f, 0.0645f}),
    NM96_ATLAS.Cut({0.4766f, 0.7012f, 0.0469f, 0.0498f}),
};

/// Water, lotuses and holy light.
inline constexpr Atlas NMK_ATLAS{"ZARN_BENCH/NMK_ATLAS"};
inline constexpr Picture NK_HALO = NMK_ATLAS.Cell(0, 0);
inline constexpr Picture NK_HEAL = NMK_ATLAS.Cell(1, 0);
inline constexpr Picture NK_WATER = NMK_ATLAS.Cell(2, 0);  ///< rings, around a drop
// Cut from the middle of the NK_WATER cell, without its rings: 0.7867 + 0.0933 / 2 = 0.8333 is the
// centre of the last third in both directions.
inline constexpr Picture kDrop = NMK_ATLAS.Cut({0.7867f, 0.7867f, 0.0933f, 0.0933f});
inline constexpr Picture NK_SWORDS = NMK_ATLAS.Cell(0, 1);
inline constexpr Picture NK_LOTUS = NMK_ATLAS.Cell(1, 1);
inline constexpr Picture NK_BUTTER = NMK_ATLAS.Cell(2, 1);
inline constexpr Picture NK_SPARK = NMK_ATLAS.Cell(0, 2);
inline constexpr Picture NK_HIT = NMK_ATLAS.Cell(1, 2);
inline constexpr Picture NK_GLOW = NMK_ATLAS.Cell(2, 2);

// Returns a new step with a state of its own, unlike NmPhoChieu, which is itself the step.
EffectStep WaterPalm();
EffectStep NmTuTuong();
bool NmPhoChieu(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
