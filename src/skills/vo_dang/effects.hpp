// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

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
