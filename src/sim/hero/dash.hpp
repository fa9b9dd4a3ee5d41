// The hero's dash: a straight glide that stops short of its target and of anything in the way.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

void ZarnStartDash(BattleState& battle, Unit& hero, BattleVector2 target,
                   const Data::ZarnHeroSlot& skill);

/// Moves the hero along its dash, if one runs.
void AdvanceDash(Unit& hero, double dt);

}  // namespace Orvessa::Keepwright::Sim
