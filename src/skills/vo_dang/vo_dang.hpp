// The sect of flying swords and of the circle of two forces: its pictures, and the steps of its
// longer effects.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Atlas VD_ATLAS{"ZARN_BENCH/VD_ATLAS"};
inline constexpr Picture VD_TAIJI = VD_ATLAS.Cell(0, 0);
inline constexpr Picture VD_BEAM = VD_ATLAS.Cell(1, 0);
inline constexpr Picture VD_BURST = VD_ATLAS.Cell(2, 0);
inline constexpr Picture VD_BLADES = VD_ATLAS.Cell(0, 1);
inline constexpr Picture VD_STAR = VD_ATLAS.Cell(1, 1);
inline constexpr Picture VD_CRACK = VD_ATLAS.Cell(2, 1);
inline constexpr Picture VD_CLOUD = VD_ATLAS.Cell(0, 2);
inline constexpr Picture VD_BAGUA = VD_ATLAS.Cell(1, 2);
inline constexpr Picture VD_GLOW = VD_ATLAS.Cell(2, 2);

EffectStep VdVanKiem();
EffectStep VdVoCuc();
EffectStep VdKiemPhi();
EffectStep VdBacCap();
EffectStep VdNhanKiem();
EffectStep VdTamHoan();
bool VdVoNga(Seq& fx);
/// Its size is the seconds for which it lasts.
bool VdToaVong(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
