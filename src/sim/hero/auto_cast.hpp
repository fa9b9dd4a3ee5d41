// Casts for a hero under automatic control, through the commands that a player would send.
#pragma once

#include <optional>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// At most one cast, from the lowest slot that is ready and worth it.
void ZarnAutoCast(BattleState& battle);

/// The command to try for a slot of the hero; nothing when the skill should wait.
std::optional<Data::ZarnCmd> ZarnAutoPlan(const BattleState& battle, int hero, int slot);

}  // namespace Orvessa::Keepwright::Sim
