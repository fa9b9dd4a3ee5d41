// Timed statuses and auras: how they are laid, and their tick.
#pragma once

#include <algorithm>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// A timer stops at its first value that is not positive.
inline void CountDown(double& seconds, double dt) {
    if (seconds > 0.0) {
        seconds -= dt;
    }
}

/// Durations stack by their maximum, never by their sum.
inline void Prolong(double& seconds, double atLeast) {
    seconds = std::max(seconds, atLeast);
}

struct DamageOverTime {
    float perSecond = 0.0f;
    float seconds = 0.0f;
    int kind = DotKind::kPoison;
    int hero = -1;
};

/// Rate and time keep the larger value; kind and credit go to the latest.
void LayDamageOverTime(Building& building, const DamageOverTime& effect);

/// Whether a heal would give the unit anything.
bool CanGainHealth(const BattleState& battle, const Unit& unit);

/// Heals by a percent of the unit's maximum, and gives what the unit gained.
float HealByPercent(BattleState& battle, Unit& unit, float percent);

/// The factor on a building's attacks: below 1 while it is weakened.
float ZarnWeakMul(const Building& building);

/// The length of a stun, root or slow on a unit, as the golden bell shortens it.
double ZarnStatusSec(BattleState& battle, const Unit& unit, double seconds);

/// One frame of status timers, damage over time and auras.
void ZarnStatusTick(BattleState& battle, double dt);

}  // namespace Orvessa::Keepwright::Sim
