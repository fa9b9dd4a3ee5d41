// What the skills that help their caster do for a hero of a room.
#pragma once

#include "data/hero_skill.hpp"

namespace Orvessa::Keepwright::Server {

/// What still works just now. Each share is of the hero's full health, but for `strength` and
/// `haste`, which are more of the usual.
struct Help {
    float shield = 0.0f;  ///< that it still takes
    int shieldTicks = 0;
    float strength = 0.0f;
    float haste = 0.0f;
    int strengthTicks = 0;
    float revival = 0.0f;  ///< that a lethal blow leaves, once
    int revivalTicks = 0;
    int reflectionTicks = 0;  ///< blows are taken, and returned

    /// Lets one tick pass.
    void Pass();
    /// Begins what a skill of these does for a while.
    void Begin(const Data::ZarnHeroSlot& skill);

    bool Reflects() const { return reflectionTicks > 0; }
    /// What is left of a blow from nobody knows where, which cannot be returned.
    float ShareFelt() const;
    float Strength() const { return 1.0f + strength; }
    /// The ticks until the next attack, of the usual ones.
    int Quickened(int ticks) const;

    /// What a blow takes of a hero with so much health left of the `whole`. Below 0 it gives some:
    /// the hero has got up again.
    float Take(float damage, float health, float whole);
};

/// The share of a blow that a hero who `Reflects` returns. From nobody knows where, it takes as
/// much less.
inline constexpr float kReflected = 0.5f;

}  // namespace Orvessa::Keepwright::Server
