// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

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
