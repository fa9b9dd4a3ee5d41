#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

/// Shows that a hero's skill has saved a life, given inner energy or healed. False for any other
/// event.
bool SupportEvent(const CombatEvent& event);

}  // namespace Orvessa::Keepwright
