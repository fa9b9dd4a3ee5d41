// A unit that evades blows steps on waves, and leaves pictures of itself behind.
#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Skills {

/// The unit evades blows for so long.
void LangBaStart(Handle<Node> unit, float seconds);
/// The unit has just evaded a blow.
void Dodge(Handle<Node> unit);

/// Takes these two events of a battle.
bool ShowEvasion(const CombatEvent& event);

}  // namespace Orvessa::Keepwright::Skills
