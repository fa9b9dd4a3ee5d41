// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

EffectStep TnTanDuong();
bool TnLietHoa(Seq& fx);
EffectStep TnBell();
EffectStep TnVanLong();
bool TnDanChi(Seq& fx);
bool TnLavaSplit(Seq& fx);
EffectStep TnLeMa();
EffectStep TnMeteor();

}  // namespace Orvessa::Keepwright::Skills
