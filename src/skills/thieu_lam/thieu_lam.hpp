#pragma once

#include "skills/dispatch/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects ThieuLamEffects();

}  // namespace Orvessa::Keepwright::Skills
