// From a cast command to a pending cast: the checks, the aim, and what it costs the hero.
#pragma once

#include <string_view>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Gives the verdict, as `ZarnApply` does. A cast that the server approved skips the checks of
/// cooldown, resource, stun, cast lock and range.
int Cast(BattleState& battle, int hero, const Data::ZarnCmd& command);

/// Seconds for which a cast of the skill roots the hero.
float ZarnSkillRoot(const Switches& switches, std::string_view skillId);

/// Tells the screens how far a cast has come.
void ReportCast(const BattleState& battle, const ZarnPending& cast, int phase, int reason,
                int building);

bool IsOffCooldown(const Unit& hero, int slot);
bool CanPayFor(const Unit& hero, const Data::ZarnHeroSlot& skill);

}  // namespace Orvessa::Keepwright::Sim
