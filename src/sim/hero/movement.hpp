// How the hero moves: by the player's orders, ahead of the ordinary unit step, or in a dash.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// True when the hero's step is done; false lets the ordinary step walk its path and attack.
bool ZarnHeroControl(BattleState& battle, int hero, double dt);

/// A dash is a straight glide that stops short of its target and of anything in the way.
void ZarnStartDash(BattleState& battle, Unit& hero, BattleVector2 target,
                   const Data::ZarnHeroSlot& skill);

/// Moves the hero along its dash, if one runs.
void AdvanceDash(Unit& hero, double dt);

}  // namespace Orvessa::Keepwright::Sim
