// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

EffectStep DtLucMach();
EffectStep DtPhongVan();
EffectStep DtKimNgoc();
bool DtThanChi(Seq& fx);
bool DtCanDuong(Seq& fx);
/// Its size is the seconds for which it lasts.
bool DtThienNam(Seq& fx);
EffectStep DtNhatDuong();

}  // namespace Orvessa::Keepwright::Skills
