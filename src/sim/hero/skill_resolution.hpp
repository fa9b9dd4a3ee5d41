// Lands a cast at its hit frame, on whatever its target mode reaches.
#pragma once

#include <algorithm>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// How far around its centre a skill heals.
inline float HealRadius(const Data::ZarnHeroSlot& skill) {
    return std::max(0.5f, skill.allyRadius);
}

/// Does nothing when the hero has died since.
void ZarnResolve(BattleState& battle, const ZarnPending& cast);

}  // namespace Orvessa::Keepwright::Sim
