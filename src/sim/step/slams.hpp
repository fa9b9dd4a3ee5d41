// The area strike of a hero building: announced, wound up, and landing where it was aimed.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// What a hero building can fight: the living that neither fly nor travel below ground.
inline bool IsWithinArmsReach(const Unit& unit) {
    return unit.IsAlive() && !unit.IsFlying() && !unit.IsBurrowing();
}

/// Runs the slam's timers, and strikes when a wind-up ends. True when that takes the whole frame.
bool AdvanceSlam(BattleState& battle, int building, double dt);

/// Starts a wind-up at the building's target if the slam is ready.
bool TryWindUp(BattleState& battle, Building& master);

/// Whether a point lies in the area of the strike.
bool ZarnUltHit(const Building& master, BattleVector2 point);

/// A spearman's blow breaks a wind-up and stuns, about once in ten seconds for each spearman.
void ZarnCanThuong(BattleState& battle, Unit& spearman, Building& master);

}  // namespace Orvessa::Keepwright::Sim
