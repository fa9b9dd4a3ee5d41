// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

bool DmTruyTam(Seq& fx);
EffectStep DmThienLa();
bool DmBaoVu(Seq& fx);
bool DmDocThich(Seq& fx);
bool DmTrienThan(Seq& fx);
bool DmLoanHoan(Seq& fx);
bool DmTangHon(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
