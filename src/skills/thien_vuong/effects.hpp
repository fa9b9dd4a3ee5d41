// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

bool TvHoiPhong(Seq& fx);

// With solid hammers, a bell of glass and a dragon.
EffectStep TvcHanhVan();
EffectStep TvcTruyPhong();
EffectStep TvcKimChung();
EffectStep TvcThuaLong();

// The same skills in pictures alone.
bool TvHanhVan(Seq& fx);
bool TvTruyPhong(Seq& fx);
EffectStep TvKimChung();
EffectStep TvThuaLong();

}  // namespace Orvessa::Keepwright::Skills
