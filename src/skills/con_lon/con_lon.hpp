// The sect of wind and thunder: its pictures, and the steps of its longer effects.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Wind, and the thunder that it brings. A blade flies to the left.
inline constexpr Atlas CL_ATLAS{"ZARN_BENCH/CL_ATLAS"};
inline constexpr Picture CL_BLADE = CL_ATLAS.Cell(0, 0);
inline constexpr Picture CL_BOLT = CL_ATLAS.Cell(1, 0);
inline constexpr Picture CL_SEAL = CL_ATLAS.Cell(2, 0);
inline constexpr Picture CL_TWISTER = CL_ATLAS.Cell(0, 1);
inline constexpr Picture CL_STAR = CL_ATLAS.Cell(1, 1);
inline constexpr Picture CL_SCORCH = CL_ATLAS.Cell(2, 1);
inline constexpr Picture CL_ARC = CL_ATLAS.Cell(0, 2);
inline constexpr Picture CL_CLOUD = CL_ATLAS.Cell(1, 2);
inline constexpr Picture CL_GLOW = CL_ATLAS.Cell(2, 2);

/// Thunder.
inline constexpr Atlas CLK_ATLAS{"ZARN_BENCH/CLK_ATLAS"};
inline constexpr Picture LK_SWORD = CLK_ATLAS.Cell(0, 0);
inline constexpr Picture LK_BAGUA = CLK_ATLAS.Cell(2, 0);
inline constexpr Picture LK_VORTEX = CLK_ATLAS.Cell(0, 1);
inline constexpr Picture LK_STAR = CLK_ATLAS.Cell(1, 1);
inline constexpr Picture LK_ARC = CLK_ATLAS.Cell(0, 2);
inline constexpr Picture LK_GLOW = CLK_ATLAS.Cell(2, 2);

/// Two bolts of lightning, of nine frames each.
inline constexpr Atlas CLK_BOLT_A{"ZARN_BENCH/CLK_BOLT_A"};
inline constexpr Atlas CLK_BOLT_B{"ZARN_BENCH/CLK_BOLT_B"};

// ---- Wind

EffectStep ClwHoPhong();
EffectStep ClwThanhPhong();
EffectStep ClwCuongPhong();
EffectStep ClwNgaoTuyet();

// ---- Thunder

bool ClkCuongLoi(Seq& fx);
EffectStep ClkThienTe();
bool ClkDaoCot(Seq& fx);
bool ClkCuuThien(Seq& fx);
/// The older form of the wind's ultimate, whose waves call lightning.
bool ClNgaoTuyet(Seq& fx);
/// How far that ultimate reaches from the hero, in metres.
float StormLength(const Aim& aim);

}  // namespace Orvessa::Keepwright::Skills
