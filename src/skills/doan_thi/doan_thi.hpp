#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of sword qi and finger beams. Its steps on the waves are in `dodge_stance.hpp`.
SectEffects DoanThiEffects();

}  // namespace Orvessa::Keepwright::Skills
