#include "server/hero/skills.hpp"

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "data/release_table.hpp"
#include "server/hero/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Slot = Data::ZarnHeroSlot;

constexpr float Slot::* kGrowingEffects[] = {&Slot::mult,      &Slot::healPct, &Slot::allyHealPct,
                                             &Slot::shieldPct, &Slot::buffPct, &Slot::dotPct,
                                             &Slot::manaPct};

float StrengthAt(Realm& realm, int level) {
    return 1.0f + HeroRulesOf(realm).skillGrowth * static_cast<float>(level - 1);
}

}  // namespace

void SkillBonus::Add(const SkillBonus& more, float factor) {
    for (const auto part : {&SkillBonus::attackPct, &SkillBonus::healthPct, &SkillBonus::critPct,
                            &SkillBonus::dodgePct, &SkillBonus::autoHealPct,
                            &SkillBonus::auraDotPct, &SkillBonus::auraRegenPct}) {
        this->*part += more.*part * factor;
    }
}

std::string Skill::ManualKey() const {
    return Strings::Replace(id, "SKILL_", "MANUAL_");
}

const std::vector<Skill>& AllSkills(Realm& realm) {
    return realm.tables.Get<std::vector<Skill>>("skills");
}

const Skill* FindSkill(Realm& realm, std::string_view id) {
    return FindById(AllSkills(realm), id);
}

std::vector<const Skill*> SkillsOfRoute(Realm& realm, std::string_view routeId) {
    std::vector<const Skill*> skills;
    for (const Skill& skill : AllSkills(realm)) {
        if (skill.IsTaughtOn(routeId)) {
            skills.push_back(&skill);
        }
    }
    return skills;
}

Slot CastAt(Realm& realm, const Skill& skill, int level) {
    Slot cast = skill.cast;
    cast.skillId = skill.id;
    cast.name = skill.name;
    cast.iconId = skill.id;
    cast.level = level;
    cast.cooldown *= 1.0f - HeroRulesOf(realm).cooldownCut * static_cast<float>(level - 1);
    for (const auto effect : kGrowingEffects) {
        cast.*effect *= StrengthAt(realm, level);
    }
    // The hit lands when the figure's clip lets it go.
    if (const float release = ZarnReleaseTable::Get(skill.id); release > 0.0f) {
        cast.castTime = release;
    }
    return cast;
}

SkillBonus BonusAt(Realm& realm, const Skill& skill, int level) {
    SkillBonus bonus;
    bonus.Add(skill.bonus, StrengthAt(realm, level));
    return bonus;
}

}  // namespace Orvessa::Keepwright::Server
