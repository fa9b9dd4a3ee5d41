#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of water and ice.
SectEffects NgaMiEffects();

}  // namespace Orvessa::Keepwright::Skills
