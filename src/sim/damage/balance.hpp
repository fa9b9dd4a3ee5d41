// Whom the optional balance sets apply to, and what they do to the damage of a hit.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

/// Whether the set is active and the record is one of its members.
bool ZarnKimUnit(const Switches& switches, const Data::Unit& unit);
bool ZarnKimBld(const Switches& switches, const Data::Building& building);
bool ZarnTvUnit(const Switches& switches, const Data::Unit& unit);
/// Null unless the route set is active and the unit is a hero of its sect.
const ZarnRouteParams* ZarnRouteOf(const Switches& switches, const Data::Unit& unit);

/// Factors that are 1 for everyone else.
float ZarnKimOutMul(const Switches& switches, const Data::Unit& unit);
float ZarnTvAtkSpd(const Switches& switches, const Data::Unit& unit);

/// The damage that a unit deals, after all three sets.
float SectBonus(BattleState& battle, const Data::Unit& attacker, float damage);
/// The damage that is taken, after the metal and Thiên Vương sets.
float SectGuard(BattleState& battle, const Data::Unit& victim, float damage);
float SectGuard(BattleState& battle, const Data::Building& victim, float damage);

/// Lowers the damage that a route hero takes; false when it is invulnerable.
bool ZarnRouteIn(BattleState& battle, const ZarnRouteParams& route, int unit, int attackingBuilding,
                 float& damage);

}  // namespace Orvessa::Keepwright::Sim
