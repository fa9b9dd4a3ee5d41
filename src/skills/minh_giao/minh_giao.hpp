// The sect of holy fire, which throws tokens and hammers: its pictures, and the steps of its
// longer effects.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Atlas MGL_ATLAS{"ZARN_BENCH/MGL_ATLAS"};
inline constexpr Picture M_STREAK = MGL_ATLAS.Cell(0, 0);
inline constexpr Picture M_ORB = MGL_ATLAS.Cell(1, 0);
inline constexpr Picture M_SEAL = MGL_ATLAS.Cell(2, 0);
inline constexpr Picture M_BURST = MGL_ATLAS.Cell(0, 1);
inline constexpr Picture M_PILLAR = MGL_ATLAS.Cell(1, 1);
inline constexpr Picture M_CRESC = MGL_ATLAS.Cell(2, 1);
inline constexpr Picture M_EMBER = MGL_ATLAS.Cell(0, 2);
inline constexpr Picture M_MIST = MGL_ATLAS.Cell(1, 2);
inline constexpr Picture M_RING = MGL_ATLAS.Cell(2, 2);

/// The fire dragon, in jade and in orange.
inline constexpr Atlas MGG_ATLAS{"ZARN_BENCH/MGG_ATLAS"};
inline constexpr Atlas MG_ATLAS{"ZARN_BENCH/MG_ATLAS"};
inline constexpr Picture MG_CRACK = MGG_ATLAS.Cell(2, 1);

EffectStep MgKhaiThien();
EffectStep MgPhachDia();
EffectStep MgKhonHo();
/// The serpent, or the fire dragon where that is switched off.
EffectStep MgDocMang();
bool MgLongThon(Seq& fx);
EffectStep MgPhanTam();
bool MgVanVat(Seq& fx);
EffectStep MgLieuNguyen();
EffectStep MgLenhPhap();

}  // namespace Orvessa::Keepwright::Skills
