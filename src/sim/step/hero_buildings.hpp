// The step of a hero building: it guards its home, chases within a leash, and fights.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Whether a point lies in the area of a hero building's slam, which is announced, wound up, and
/// lands where it was aimed.
bool ZarnUltHit(const Building& master, BattleVector2 point);

/// A spearman's blow breaks the slam's wind-up and stuns, about once in ten seconds for each
/// spearman.
void ZarnCanThuong(BattleState& battle, Unit& spearman, Building& master);

void ZarnHandleMaster(BattleState& battle, int building, double dt);

}  // namespace Orvessa::Keepwright::Sim
