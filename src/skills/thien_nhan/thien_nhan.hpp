#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of fire, whose great bell stuns.
SectEffects ThienNhanEffects();

}  // namespace Orvessa::Keepwright::Skills
