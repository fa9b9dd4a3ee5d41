// Hands the modular hero's own two skills, the charged crescent and the heal, to its 3D figure.
#pragma once

#include "combat/commands/cast_channel.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Combat {

/// What gives false has shown nothing, and leaves the cast to the other presentations.
class HeroSkillShow {
public:
    HeroSkillShow(const HeroLink& link, const CastChannel& casts) : link_(link), casts_(casts) {}

    bool StartHeal(const HeroCast& cast) const;
    bool AcceptCrescent(const HeroCast& cast) const;
    /// Gives the figure the buildings that the simulation has just hit.
    bool ConfirmCrescent(int slot, int hits);
    void RejectCrescent(int slot) const;

    int sk24HitLists = 0;
    int sk24HitTargets = 0;

private:
    const HeroLink& link_;
    const CastChannel& casts_;
};

}  // namespace Orvessa::Keepwright::Combat
