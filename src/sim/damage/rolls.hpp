// The simulation's only source of chance: a hash of who is involved, and of the frame.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// 0 to 99.
int ZarnRoll100(int frameCount, int b, int i, int hero);

/// Whether the unit's gear lets it dodge a hit from a building (-1 for none).
bool RollGearDodge(BattleState& battle, int unit, int attackingBuilding);

/// The damage of a unit's own attack, after its gear's chance of a critical hit.
float RollAttackCritical(BattleState& battle, int unit, float damage);

/// The damage of one hit of a skill, after the skill's chance of a critical hit or else the gear's.
float RollSkillCritical(BattleState& battle, const Data::ZarnHeroSlot& slot, int hero, int building,
                        int hitNumber, float damage);

}  // namespace Orvessa::Keepwright::Sim
