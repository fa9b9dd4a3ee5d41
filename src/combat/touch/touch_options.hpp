// The launch options of the touch layout.
#pragma once

#include <string>

#include "engine/math/rect.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Combat {

/// The touch layout is in use: by default on phones and in browsers.
bool MOB();
/// A click inside one frame counts, and a press after a lost release starts afresh.
constexpr OnUnlessZero MOUSEFIX{"-zarnmousefix"};
/// The hero stands still while a skill is aimed.
constexpr OnWhenOne MOB_AIMLOCK{"-zarnmobaimlock"};
/// "B" makes the attack button wait while the joystick is pushed beyond `MOB_ATK_TH`.
std::string MOB_ATK();
constexpr NumberOption MOB_ATK_TH{"-zarnmobatkth", 0.55f};
/// Idle seconds after which a hero that was only borrowed fights by itself again.
constexpr NumberOption MOB_RESUME{"-zarnmobresume", 3};
/// Every pointer is marked and named, and the controls' state is written out.
constexpr OnWhenOne TOUCHDBG{"-zarntouchdbg"};

/// The screen less its notches, or less the margins that are simulated.
Rect MobSafeRect();

}  // namespace Orvessa::Keepwright::Combat
