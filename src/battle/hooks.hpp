// The developer's tools that a raid calls on, and can do without.
#pragma once

#include "core/hook.hpp"
#include "engine/scene/node.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

namespace RaidLayers {

inline Hook<void(Handle<Node> hero)> probeHero{"battle.probeHero"};
inline Hook<bool(const HeroHit&)> overrideHeroSkill{"battle.overrideHeroSkill"};
inline Hook<void(Handle<Node> building)> probeHeroAttacked{"battle.probeHeroAttacked"};

}  // namespace RaidLayers
}  // namespace Orvessa::Keepwright
