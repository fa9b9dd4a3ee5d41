// What the hero's skills do for itself and its allies. Each gives the number of effects that took
// hold.
#pragma once

#include <algorithm>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// How far around its centre a skill heals.
inline float HealRadius(const Data::ZarnHeroSlot& skill) {
    return std::max(0.5f, skill.allyRadius);
}

int ResolveSelfSkill(BattleState& battle, int hero, const Data::ZarnHeroSlot& skill);
int ResolveAllyHeal(BattleState& battle, const ZarnPending& cast, const Data::ZarnHeroSlot& skill);

}  // namespace Orvessa::Keepwright::Sim
