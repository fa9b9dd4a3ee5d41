// The launch options of the touch layout.
#pragma once

#include <string>

#include "engine/math/rect.hpp"

namespace Orvessa::Keepwright::Combat {

/// The touch layout is in use: by default on phones and in browsers.
bool MOB();
/// A click inside one frame counts, and a press after a lost release starts afresh.
bool MOUSEFIX();
/// The hero stands still while a skill is aimed.
bool MOB_AIMLOCK();
/// "B" makes the attack button wait while the joystick is pushed beyond `MOB_ATK_TH`.
std::string MOB_ATK();
float MOB_ATK_TH();
/// Idle seconds after which a hero that was only borrowed fights by itself again.
float MOB_RESUME();
/// Every pointer is marked and named, and the controls' state is written out.
bool TOUCHDBG();

/// The screen less its notches, or less the margins "LEFT,RIGHT,TOP,BOTTOM" of "-zarnsafe".
Rect MobSafeRect();

}  // namespace Orvessa::Keepwright::Combat
