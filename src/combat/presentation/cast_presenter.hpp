// Shows the casts that the simulation reports. It changes nothing in the battle.
#pragma once

#include <string>

#include "combat/controls/hero_controls.hpp"
#include "combat/presentation/fixed_skill_show.hpp"
#include "combat/presentation/hero_skill_show.hpp"

namespace Orvessa::Keepwright::Combat {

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
