#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of dragons, staffs and beggars' bowls.
SectEffects VozEvedEffects();

}  // namespace Orvessa::Keepwright::Skills
