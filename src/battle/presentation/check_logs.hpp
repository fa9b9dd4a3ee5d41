// The lines by which a run's picture is checked against its simulation.
#pragma once

#include <string>
#include <vector>

#include "battle/field/battle_field.hpp"

namespace Orvessa::Keepwright::CheckLogs {

// ---- In test mode
/// Every twentieth frame: sums that two runs of one battle must share.
void Probe(const Battle& battle);
void LogReplay(const std::vector<BuildingOnGrid>& buildings);

// ---- Always, but only the first few dozen of a process
void LogAttackDistance(const BattleUnit& attacker, Vec3 target);
void LogAttackTarget(const BattleUnit& attacker, const Building& target);
void LogHeroHit(int slot, float damage);

}  // namespace Orvessa::Keepwright::CheckLogs
