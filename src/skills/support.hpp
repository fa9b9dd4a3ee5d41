// What shows that a hero's skills help others.
#pragma once

#include <string_view>

#include "engine/scene/node.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

/// The lasting aura of a hero of that sect who heals those around him. False unless it is one of
/// the two sects that have one, and he has a 3D figure.
bool StartSectAura(Handle<Node> hero, std::string_view sect);

/// Shows that a hero's skill has saved a life, given inner energy or healed. False for any other
/// event.
bool SupportEvent(const CombatEvent& event);

}  // namespace Orvessa::Keepwright
