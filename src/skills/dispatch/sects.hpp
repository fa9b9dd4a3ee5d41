#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The effects of every sect.
const SectEffects& AllSectEffects();

}  // namespace Orvessa::Keepwright::Skills
