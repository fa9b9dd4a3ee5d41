// Casts for a hero under automatic control, through the commands that a player would send.
#pragma once

#include <optional>
#include <string_view>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// The charged crescent, which the player must time: a raid switches its automatic casting off.
inline constexpr std::string_view kCrescentSkill = "SKILL_SL_DAO_24";

/// At most one cast, from the lowest slot that is ready and worth it.
void ZarnAutoCast(BattleState& battle);

/// The command to try for a slot of the hero; nothing when the skill should wait.
std::optional<Data::ZarnCmd> ZarnAutoPlan(const BattleState& battle, int hero, int slot);

}  // namespace Orvessa::Keepwright::Sim
