#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of flying swords and of the circle of two forces. Its rain of swords on many targets is
/// in `sword_rain.hpp`.
SectEffects VoDangEffects();

}  // namespace Orvessa::Keepwright::Skills
