#pragma once

#include "skills/signatures.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects ThieuLamEffects();

}  // namespace Orvessa::Keepwright::Skills
