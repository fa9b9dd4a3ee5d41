// Applies the player's commands to the hero. Any values may come in: what makes no sense is
// refused.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// The verdict on a command that is not refused; any other is a `HeroRules::ZARN_REJ_` reason.
inline constexpr int kNotRefused = 0;

/// The `dx` of an attack order for a wall that is to be struck though the building has fallen for
/// which the hero last broke through walls. Other orders go without it.
inline constexpr int kForItself = 1;

/// Gives its verdict. A refusal leaves the hero as it was.
int ZarnApply(BattleState& battle, const Data::ZarnCmd& command);

/// The command's ground point; nothing when that lies outside the field.
std::optional<BattleVector2> GroundPointOf(const Data::ZarnCmd& command);
/// The command's direction at unit length; nothing when it is zero.
std::optional<BattleVector2> DirectionOf(const Data::ZarnCmd& command);

/// The centres of the cells between the unit's own and the goal's, in walking order. Nothing when
/// they are the same cell or no way leads there.
std::optional<std::vector<BattleVector2>> ZarnWayTo(BattleState& battle, const Unit& unit,
                                                    BattleVector2 goal);

}  // namespace Orvessa::Keepwright::Sim
