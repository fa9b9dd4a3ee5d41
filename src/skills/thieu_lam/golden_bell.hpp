// A bell of golden glass that guards a hero, and rings when it is struck.
#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Skills {

/// Announces the guard, and puts the bell over the unit.
void AlahanStart(Handle<Node> unit, float seconds);
/// Takes the event that a guard has begun.
bool ShowGoldenBell(const CombatEvent& event);
/// The battle's hero has been hurt: rings the bell, if there is one.
void KimChungHit();
bool KimChungOn();

}  // namespace Orvessa::Keepwright::Skills
