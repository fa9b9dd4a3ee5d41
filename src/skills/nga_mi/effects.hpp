// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

EffectStep NmTuTuong();
bool NmPhoChieu(Seq& fx);
bool NmChienKhi(Seq& fx);
bool NmNgocTuyen(Seq& fx);
bool NmKiemAnh(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
