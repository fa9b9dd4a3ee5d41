// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

EffectStep TyBangTam();
EffectStep TyBichHai();
EffectStep TyMucDa();
bool TyPhongQuyen(Seq& fx);
bool TyThapDien(Seq& fx);
bool TyNguTuyet(Seq& fx);
bool TyPhongHoa(Seq& fx);
bool TyBangTung(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
