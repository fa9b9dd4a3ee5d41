// When a hero under automatic control helps itself: one rule for the raids and the rooms.
#pragma once

#include "data/hero_skill.hpp"

namespace Orvessa::Keepwright::Sim {

// Shares of full health below which a skill is worth casting.
inline constexpr float kScratched = 0.9f;
inline constexpr float kBruised = 0.85f;
inline constexpr float kWounded = 0.6f;

/// Whether a skill is cast at the enemy.
inline bool Strikes(const Data::ZarnHeroSlot& skill) {
    return skill.targetMode != Data::ZarnTarget::SELF &&
           skill.targetMode != Data::ZarnTarget::TARGET_ALLY;
}

/// The effects of which one cast at a time is enough.
enum class Guard { Revival, Reflection, Evasion, Shield };

/// The first effect that the skill has, in this order, decides. `Caster` knows how the hero fares.
template <class Caster>
bool IsWorthCastingOnSelf(const Caster& hero, const Data::ZarnHeroSlot& skill) {
    const auto needs = [&hero](Guard guard, float share) {
        return (hero.IsEngaged() || hero.IsBelow(share)) && !hero.Has(guard);
    };
    if (skill.healPct > 0.0f) {
        return hero.IsWorthHealing();
    }
    if (skill.buffSec > 0.0f) {
        return hero.IsWorthBuffing();
    }
    if (skill.reviveSec > 0.0f) {
        return needs(Guard::Revival, kWounded);
    }
    if (skill.allyHealPct > 0.0f) {
        return hero.HasInjuredAllies() || hero.IsWorthHealing();
    }
    if (skill.manaPct > 0.0f) {
        return hero.IsSpent();
    }
    if (skill.alahanSec > 0.0f) {
        return needs(Guard::Reflection, kScratched);
    }
    if (skill.evadeSec > 0.0f) {
        return needs(Guard::Evasion, kBruised);
    }
    if (skill.shieldPct > 0.0f) {
        return needs(Guard::Shield, kBruised);
    }
    if (skill.moveBuffPct > 0.0f) {
        return hero.IsInAHurry();
    }
    return true;
}

}  // namespace Orvessa::Keepwright::Sim
