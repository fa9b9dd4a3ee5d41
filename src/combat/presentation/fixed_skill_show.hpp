// With `HeroSwitches::SKILL`, the three skills that have a fixed clip in the 3D hero; and the
// damage numbers of all casts.
#pragma once

#include "combat/commands/hero_link.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Combat {

class FixedSkillShow {
public:
    explicit FixedSkillShow(const HeroLink& link) : link_(link) {}

    /// True when its clip has started; that clip brings its own effects.
    bool Play(const HeroCast& cast);
    /// One number for the cast, held until its blow is seen to land. A cast that harms nobody has
    /// none.
    void ShowDamage(const HeroCast& cast, int hits);

    int Hero3DHits = 0;
    int ShownBeforeContact = 0;

private:
    float DamageOf(const HeroCast& cast);

    const HeroLink& link_;
    double skDmgPrev_ = 0;  ///< the battle's total of skill damage that has been accounted for
};

}  // namespace Orvessa::Keepwright::Combat
