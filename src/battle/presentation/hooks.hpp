// The layers that a raid calls on and can do without. Empty, each is that layer switched off.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/hook.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// One blow of the player's hero.
struct HeroHit {
    std::int64_t targetId = 0;
    Handle<Node> target{};  ///< the building; may be empty
    Vec3 from{0.0f};
    Vec3 at{0.0f};
    int slot = 0;      ///< 0 for the basic attack, else the skill
    float splash = 0;  ///< cells

    bool IsSkill() const { return slot >= 1; }
};

/// Who has taken over the drawing of a hero's skill.
enum class SkillLayer { None, Timeline, SectRenderer };

namespace RaidLayers {

// ---- The 3D skills
/// Whoever takes a damage number shows it later, at the moment of contact.
inline HookChain<const HeroHit&, const std::function<void()>&> holdNumber{"battle.holdNumber"};
/// The places of the hero figure's own links, which take plain blows. Others come before them.
inline constexpr int kModularHeroHolds = 100;
inline constexpr int kSectHeroHolds = 110;
inline Hook<SkillLayer(const HeroHit&)> takeHeroSkill{"battle.takeHeroSkill"};
/// Under the hero, unless a signature effect has started in the last three seconds.
inline Hook<void(Handle<Node> hero, const std::string& sect)> showSkillSeal{"battle.showSkillSeal"};
inline Hook<bool(Handle<Node> hero, Vec3 target, float flight)> throwDart{"battle.throwDart"};
/// The healing aura of the two sects that have one of their own.
inline Hook<bool(Handle<Node> hero)> startSectAura{"battle.startSectAura"};
inline Hook<void(Handle<Node> hero)> ringGoldenBell{"battle.ringGoldenBell"};

// ---- The land
inline Hook<void(bool on)> setBattleWeather{"battle.setBattleWeather"};

// ---- The developer's tools
inline Hook<void(Handle<Node> hero)> probeHero{"battle.probeHero"};
inline Hook<bool(const HeroHit&)> overrideHeroSkill{"battle.overrideHeroSkill"};
inline Hook<void(Handle<Node> building)> probeHeroAttacked{"battle.probeHeroAttacked"};

}  // namespace RaidLayers
}  // namespace Orvessa::Keepwright
