// The sect of poison, curses and beasts: its pictures, and the steps of its longer effects.
#pragma once

#include "skills/scenery/cells.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Blades and curses.
inline constexpr Atlas NDD_ATLAS{"ZARN_BENCH/NDD_ATLAS"};
// NdHuyetDao's only blade, and the second of NdBachDoc.
inline constexpr Picture ND_ARC_G = NDD_ATLAS.Cell(0, 0);
inline constexpr Picture ND_ARC_R = NDD_ATLAS.Cell(1, 0);
// Points the other way from the arcs, as ND_GHOST does, so a BladeLine that uses it must set
// pierces.
inline constexpr Picture ND_PIERCE = NDD_ATLAS.Cell(2, 0);
inline constexpr Picture ND_GHOST = NDD_ATLAS.Cell(0, 1);
inline constexpr Picture ND_SCAR = NDD_ATLAS.Cell(1, 1);
inline constexpr Picture ND_MIST2 = NDD_ATLAS.Cell(2, 1);
inline constexpr Picture ND_BLOOD = NDD_ATLAS.Cell(0, 2);
inline constexpr Picture ND_SNAKE = NDD_ATLAS.Cell(1, 2);
// The sparks behind every flying blade, and the burst of the second one.
inline constexpr Picture ND_SPARK2 = NDD_ATLAS.Cell(2, 2);

/// Palms and winds.
inline constexpr Atlas NDC_ATLAS{"ZARN_BENCH/NDC_ATLAS"};
inline constexpr Picture NC_PALM = NDC_ATLAS.Cell(0, 0);
inline constexpr Picture NC_ERUPT = NDC_ATLAS.Cell(1, 0);
inline constexpr Picture NC_WIND = NDC_ATLAS.Cell(2, 0);
inline constexpr Picture NC_SPLASH = NDC_ATLAS.Cell(1, 1);
inline constexpr Picture NC_BUGS = NDC_ATLAS.Cell(2, 1);
inline constexpr Picture NC_VEINS = NDC_ATLAS.Cell(0, 2);
inline constexpr Picture NC_BUBBLE = NDC_ATLAS.Cell(1, 2);

/// What the demon's arm breaks.
inline constexpr Atlas NDH_ATLAS{"ZARN_BENCH/NDH_ATLAS", 2, 2};
// This sheet is cut two by two, so both numbers of a cell stay below 2.
inline constexpr Picture NH_CRACK = NDH_ATLAS.Cell(0, 0);
// Laid down twice by CrackGround, once plain and once glowing.
inline constexpr Picture NH_VEINS = NDH_ATLAS.Cell(1, 0);
inline constexpr Picture NH_SEAL = NDH_ATLAS.Cell(0, 1);
inline constexpr Picture NH_DEBRIS = NDH_ATLAS.Cell(1, 1);

/// The toad.
inline constexpr Picture ND_SPLASH = ND_ATLAS.Cell(1, 0);
inline constexpr Picture ND_SEAL = ND_ATLAS.Cell(2, 0);
inline constexpr Picture ND_FLASH = ND_ATLAS.Cell(1, 1);
inline constexpr Picture ND_PUDDLE = ND_ATLAS.Cell(2, 1);
inline constexpr Picture ND_MIST = ND_ATLAS.Cell(0, 2);
inline constexpr Picture ND_SWIRL = ND_ATLAS.Cell(1, 2);
inline constexpr Picture ND_GLOW = ND_ATLAS.Cell(2, 2);

// Steps like this one are called again and again with the running effect, and return false once
// they are over. They keep nothing between calls but what the effect holds.
bool NdHuyetDao(Seq& fx);
bool NdBachDoc(Seq& fx);
bool NdHuyenAm(Seq& fx);
bool NdDocSa(Seq& fx);
bool NdThienCanh(Seq& fx);
bool NdAmPhong(Seq& fx);
// Not a step itself: it returns one, so the table of skills calls it instead of naming it.
EffectStep NdChuCap();
bool NdHoaCot(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
