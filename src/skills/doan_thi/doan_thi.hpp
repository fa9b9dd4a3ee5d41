// The sect of sword qi and finger beams: its pictures, and the steps of its longer effects.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Water steps and golden fingers.
inline constexpr Atlas DT_ATLAS{"ZARN_BENCH/DT_ATLAS"};
inline constexpr Picture D_RIPPLE = DT_ATLAS.Cell(0, 0);
inline constexpr Picture D_SILK = DT_ATLAS.Cell(1, 0);
inline constexpr Picture D_SPLASH = DT_ATLAS.Cell(2, 0);
inline constexpr Picture D_LOTUS = DT_ATLAS.Cell(0, 1);
inline constexpr Picture D_DROPS = DT_ATLAS.Cell(1, 1);
inline constexpr Picture D_GLOW = DT_ATLAS.Cell(2, 1);
inline constexpr Picture D_BEAM = DT_ATLAS.Cell(0, 2);
inline constexpr Picture D_SUN = DT_ATLAS.Cell(1, 2);
inline constexpr Picture D_SEAL = DT_ATLAS.Cell(2, 2);

/// Swords of qi.
inline constexpr Atlas DTK_ATLAS{"ZARN_BENCH/DTK_ATLAS"};
inline constexpr Picture K_STREAK = DTK_ATLAS.Cell(0, 0);
inline constexpr Picture K_SHARD = DTK_ATLAS.Cell(1, 0);
inline constexpr Picture K_SEAL = DTK_ATLAS.Cell(2, 0);
inline constexpr Picture K_BURST = DTK_ATLAS.Cell(0, 1);
inline constexpr Picture K_RIPPLE = DTK_ATLAS.Cell(1, 1);
inline constexpr Picture K_SPIRAL = DTK_ATLAS.Cell(2, 1);
inline constexpr Picture K_MOTES = DTK_ATLAS.Cell(0, 2);
inline constexpr Picture K_CRESC = DTK_ATLAS.Cell(1, 2);
inline constexpr Picture K_PILLAR = DTK_ATLAS.Cell(2, 2);

EffectStep DtLucMach();
EffectStep DtPhongVan();
EffectStep DtKimNgoc();
bool DtThanChi(Seq& fx);
bool DtCanDuong(Seq& fx);
EffectStep DtNhatDuong();

}  // namespace Orvessa::Keepwright::Skills
