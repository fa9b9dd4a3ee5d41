// What a skill does to one building: its hits, their criticals, and the statuses that it leaves.
#pragma once

#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Sim {

/// `hit` is the first of the skill's hits; its attacker is the hero.
void ZarnSkillHit(BattleState& battle, const Data::ZarnHeroSlot& skill, const Hit& hit);

}  // namespace Orvessa::Keepwright::Sim
