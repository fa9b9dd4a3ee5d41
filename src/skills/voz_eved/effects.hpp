// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

bool CbcDuyenMon(Seq& fx);
bool CbcAcCau(Seq& fx);
bool CbcDaCau(Seq& fx);
bool CbcVoCau(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
