#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

/// The sect of poison, curses and beasts.
SectEffects NguDocEffects();

}  // namespace Orvessa::Keepwright::Skills
