// When a hero that plays by itself in a room uses a skill that helps it.
#pragma once

#include "data/hero_skill.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

/// How the hero fares.
struct MpSelf {
    float health = 1.0f;     ///< of the whole
    bool isEngaged = false;  ///< a foe is close
    bool isSpent = false;    ///< some of its other skills are not ready
};

bool IsWorthCastingOnSelf(const MpSelf& hero, const Data::ZarnHeroSlot& skill);

/// The skills that are not ready.
int CoolingSkills(const ZarnMpCore::Mover& mover);

}  // namespace Orvessa::Keepwright
