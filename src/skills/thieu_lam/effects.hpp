// The steps of the sect's effects.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- Pictures

EffectStep TlThienTruc();
bool TlPhucMa(Seq& fx);
bool TlHangLong(Seq& fx);
bool TlcPhoDo(Seq& fx);
bool TlcPhuMa(Seq& fx);
bool TlcAlahanCast(Seq& fx);
bool TlcTuyBatTien(Seq& fx);
bool TlcThatTinh(Seq& fx);
bool TlcSuTuHong(Seq& fx);
bool TlcMaKha(Seq& fx);

// ---- Golden things, beside or in place of the pictures

EffectStep TlwSaberThrust();
EffectStep TlwSaberChop();
EffectStep TlwThatTinh();
EffectStep TlwLion();
EffectStep TlwPalm();
EffectStep TlwArhatSlam3();

// No skill calls these; the effects' lab does.
EffectStep TlwArhat();
EffectStep TlwArhatSlam();

}  // namespace Orvessa::Keepwright::Skills
