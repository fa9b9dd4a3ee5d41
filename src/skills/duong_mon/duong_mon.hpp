#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of hidden weapons and traps.
SectEffects DuongMonEffects();

}  // namespace Orvessa::Keepwright::Skills
