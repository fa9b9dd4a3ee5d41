// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

bool NdHuyetDao(Seq& fx);
bool NdBachDoc(Seq& fx);
bool NdHuyenAm(Seq& fx);
bool NdDocSa(Seq& fx);
bool NdThienCanh(Seq& fx);
bool NdAmPhong(Seq& fx);
EffectStep NdChuCap();
bool NdHoaCot(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
