#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of wind and thunder.
SectEffects ConLonEffects();

}  // namespace Orvessa::Keepwright::Skills
