// The layers that a raid calls on and can do without. Empty, each is that layer switched off.
#pragma once

#include "core/hook.hpp"
#include "engine/scene/node.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

namespace RaidLayers {

// ---- The land
inline Hook<void(bool on)> setBattleWeather{"battle.setBattleWeather"};

// ---- The developer's tools
inline Hook<void(Handle<Node> hero)> probeHero{"battle.probeHero"};
inline Hook<bool(const HeroHit&)> overrideHeroSkill{"battle.overrideHeroSkill"};
inline Hook<void(Handle<Node> building)> probeHeroAttacked{"battle.probeHeroAttacked"};

}  // namespace RaidLayers
}  // namespace Orvessa::Keepwright
