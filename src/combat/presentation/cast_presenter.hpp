// Shows the casts that the simulation reports. It changes nothing in the battle.
#pragma once

#include <string>

#include "combat/controls/cast_channel.hpp"
#include "combat/controls/hero_controls.hpp"
#include "combat/controls/hero_link.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Combat {

/// Hands the modular hero's own two skills, the charged crescent and the heal, to its 3D figure.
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

/// With `HeroSwitches::SKILL`, the three skills that have a fixed clip in the 3D hero; and the
/// damage numbers of all casts.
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

/// One call of the simulation's cast callback.
struct CastReport {
    int slot = 0;
    int phase = 0;   ///< a `Sim::CastPhase`
    int reason = 0;  ///< of a refusal; once resolved, the number of hits
    Vec2 origin{0};
    Vec2 point{0};  ///< a direction, for the skills that are aimed by one
    int building = -1;
};

/// The line that the battle's strip shows for a landed cast.
std::string CastSummary(const Data::ZarnHeroSlot& skill, int hits, float heroHealth);

class CastPresenter {
public:
    explicit CastPresenter(HeroControls& controls)
        : fixedSkills(controls.link),
          heroSkills(controls.link, controls.casts),
          controls_(controls) {}

    void OnCast(const CastReport& report);

    FixedSkillShow fixedSkills;
    HeroSkillShow heroSkills;
    int castsShown = 0;
    int autoShown = 0;  ///< those of them that the hero chose by itself
    int Interrupts = 0;

private:
    HeroCast Describe(const CastReport& report, const Data::ZarnHeroSlot& skill) const;
    void Started(const CastReport& report, const HeroCast& cast);
    void Resolved(const HeroCast& cast, int hits);
    void Refused(int slot, int reason);
    Handle<Node> UnitNear(Vec2 point) const;

    HeroControls& controls_;
};

}  // namespace Orvessa::Keepwright::Combat
