#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of ice, snow and plum blossom.
SectEffects ThuyYenEffects();

}  // namespace Orvessa::Keepwright::Skills
