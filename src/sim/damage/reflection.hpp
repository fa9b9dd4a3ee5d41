// Damage sent back at an attacker. Each kind has a budget a second and a floor below which it never
// takes its victim. All of these take the hit as it was before any guard lowered it.
#pragma once

#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Sim {

/// A metal hero building, onto the unit that hit it.
void ZarnReflectToUnit(BattleState& battle, const Hit& raw);
/// The metal hero, onto the building that hit it.
void ZarnReflectToBuilding(BattleState& battle, const Hit& raw);
/// A unit under the golden bell.
void ZarnAlahanReflect(BattleState& battle, const Hit& raw);
/// A route hero: first its proc at low health, then its reflection.
void ZarnRouteAfterHit(BattleState& battle, const ZarnRouteParams& route, const Hit& raw);

}  // namespace Orvessa::Keepwright::Sim
