// What the spear's charge sparks at its start and where it lands.
#pragma once

#include "skills/spear/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

// False when the skills have no 3D effects, or their picture is missing.
bool TvBonLoiStart(const SpearHooks::Charge& charge);
bool TvBonLoiContact(const SpearHooks::Charge& charge);

}  // namespace Orvessa::Keepwright::Skills
