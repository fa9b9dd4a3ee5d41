// What the 3D skills can take over from a raid and its controls, which offer it here. A sect joins
// by adding its links; empty, each of these is the 3D skills switched off.
#pragma once

#include <cstdint>
#include <string_view>

#include "core/hook.hpp"
#include "data/hero_skill.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A cast of the player's hero. Any of its nodes may be missing.
struct HeroCast {
    int slot = 0;
    Data::ZarnHeroSlot skill{};
    Handle<Node> figure{};
    Handle<Node> building{};
    Handle<Node> ally{};
    Vec3 origin{0};  ///< both in the 2D world
    Vec3 point{0};
};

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

/// Something that happened to a unit or a building; `kind` is a `Sim::HeroEvent`.
struct CombatEvent {
    int kind = 0;
    int index = 0;
    float value = 0;
};

/// Who has taken over the drawing of a skill's blow.
enum class SkillLayer { None, Timeline, SectRenderer };

namespace HeroSkills {

/// A cast whose clip lets go now. Whoever takes it draws it in place of the skill's profile; a
/// link that only adds to that answers false.
inline HookChain<const HeroCast&> drawCast{"skills.drawCast"};
/// Whoever takes an event shows it in place of the plain words and statuses.
inline HookChain<const CombatEvent&> showEvent{"skills.showEvent"};
/// A blow of a skill lands: whoever has drawn the skill shows the blow too.
inline Hook<SkillLayer(const HeroHit&)> takeHit{"skills.takeHit"};

/// The seal of the player's sect under the hero, as that skill starts; without an id, as a blow of
/// some skill lands. A skill with an effect of its own has none.
inline Hook<void(Handle<Node> hero, std::string_view skillId)> showSeal{"skills.showSeal"};
/// The plain shot of a hero who throws.
inline Hook<bool(Handle<Node> hero, Vec3 target, float flight)> throwDart{"skills.throwDart"};
/// The healing aura of a hero of that sect, if it is one of the two that have their own.
inline Hook<bool(Handle<Node> hero, std::string_view sect)> startAura{"skills.startAura"};
/// The hero has been hurt, perhaps under its bell.
inline Hook<void(Handle<Node> hero)> ringGoldenBell{"skills.ringGoldenBell"};

}  // namespace HeroSkills
}  // namespace Orvessa::Keepwright
