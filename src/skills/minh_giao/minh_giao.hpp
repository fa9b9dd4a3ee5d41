#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of holy fire, which throws tokens and hammers.
SectEffects MinhGiaoEffects();

}  // namespace Orvessa::Keepwright::Skills
