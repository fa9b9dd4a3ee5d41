// The martial skills, and what each does at each level.
#pragma once

#include "data/enumeration.hpp"
#include "data/hero_skill.hpp"
#include "server/frame/realm.hpp"
#include "server/town/town.hpp"
#include "sim/hero/self_cast.hpp"

namespace Orvessa::Keepwright::Server {

/// An automatic trigger goes into a passive slot.
ENUMERATION(SkillKind, ACTIVE, PASSIVE, INTERNAL, AURA, AUTO_TRIGGER);

/// What a skill that is not cast gives while it is in a slot. All are percentages.
struct SkillBonus {
    float attackPct = 0.0f;
    float healthPct = 0.0f;
    float critPct = 0.0f;
    float dodgePct = 0.0f;
    float autoHealPct = 0.0f;
    float auraDotPct = 0.0f;
    float auraRegenPct = 0.0f;

    /// Adds `more`, scaled by `factor`.
    void Add(const SkillBonus& more, float factor = 1.0f);
};
RECORD(SkillBonus, attackPct, healthPct, critPct, dodgePct, autoHealPct, auraDotPct, auraRegenPct);

/// A row of server/tables/skills.json, with the numbers of level 1.
struct Skill {
    std::string id;
    std::string name;
    std::string school;  ///< a route, or a sect when both its routes teach the skill
    int heroLevel = 1;   ///< at which it comes by itself
    SkillKind kind = SkillKind::ACTIVE;
    Data::ZarnHeroSlot cast;
    SkillBonus bonus;
    std::optional<float> hitTime;  ///< seconds from the cast, if its picture strikes late

    bool IsTaughtOn(std::string_view routeId) const { return routeId.starts_with(school); }
    /// The key of the manual that teaches it.
    std::string ManualKey() const;
};
RECORD(Skill, id, name, school, heroLevel, kind, cast, bonus, hitTime);

const std::vector<Skill>& AllSkills(Realm& realm);
/// Null for an unknown id.
const Skill* FindSkill(Realm& realm, std::string_view id);
/// Refuses an order about a skill that `Hero::LearnedSkill` does not give.
inline constexpr const char* kNotLearned = "Bạn chưa học võ công này.";
/// In the order in which they come.
std::vector<const Skill*> SkillsOfRoute(Realm& realm, std::string_view routeId);

using Sim::Strikes;

Data::ZarnHeroSlot CastAt(Realm& realm, const Skill& skill, int level);
SkillBonus BonusAt(Realm& realm, const Skill& skill, int level);

// ---- As the hero screens show it

/// A skill's effects in a line or two.
std::string DescribeSkill(Realm& realm, const Skill& skill, int level);
/// The effects at that level, or its shorter cooldown where nothing else changes.
std::string DescribeStep(Realm& realm, const Skill& skill, int level);

/// The definition, with every level.
ZarnSkillDef SkillView(Realm& realm, const Skill& skill);

// ---- The conditions of a step up, as the screens list them

struct Requirements {
    std::vector<ZarnRequirement> lines;

    /// `what` and the level that it must have.
    void AddLevel(std::string_view what, int needed, int held);
    /// A line for each currency of the price.
    void AddPrice(const Town& town, const Goods& price);

    bool AreMet() const;
    /// Names the first that is not met.
    std::string Refusal() const;
};

/// Takes a price that `Requirements::AddPrice` has found covered.
void Pay(Realm& realm, AccountId account, const Goods& price);

}  // namespace Orvessa::Keepwright::Server
