/*
 * Applies one skill to one building. ZarnSkillHit deals the hits first, each with its own critical
 * roll, and goes on to the lingering damage and the controls only if the building still stands.
 * The statuses are written to the building's own timers, and counters and events are recorded
 * along the way.
 */
#include "sim/hero/skill_hit.hpp"

#include <algorithm>

#include "sim/damage/rolls.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/step/unit_powers.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Keeps a record with an absurd count from stalling the frame.
constexpr int kMostHits = 100;

void DealHits(BattleState& battle, const Data::ZarnHeroSlot& skill, const Hit& first) {
    // A count of zero or less still gives one full hit, while extra hits may be none.
    const int fullHits = Clamp(skill.hitCount, 1, kMostHits);
    const int allHits = fullHits + Clamp(skill.extraHits, 0, kMostHits);
    // Standing is checked before each hit, so the rest are dropped once the building falls.
    for (int number = 0; number < allHits && battle.Stands(first.target); ++number) {
        const std::string source =
            std::string(first.source) + (number == 0 ? "" : ":hit" + std::to_string(number + 1));
        // With 3 full hits, 2 extra ones at 40 percent and 100 damage, the hits are 100, 100, 100,
        // 40 and 40 before criticals.
        const float damage =
            number < fullHits ? first.damage : skill.extraHitPct * first.damage / 100.0f;
        Hit hit = first;
        hit.source = source;
        hit.damage = RollSkillCritical(battle, skill, first.attacker, first.target, number, damage);
        hit.direct = number == 0;
        ZarnHitBuilding(battle, hit);
    }
}

void LayLingeringDamage(BattleState& battle, const Data::ZarnHeroSlot& skill, int hero,
                        int building) {
    // Based on the hero's own damage, not on the skill's hit: 200 damage at 30 percent gives 60
    // per second.
    const float perSecond = GetUnitDamage(battle, battle._units[hero]) * skill.dotPct / 100.0f;
    LayDamageOverTime(
        battle._buildings[building],
        {.perSecond = perSecond, .seconds = skill.dotSec, .kind = skill.dotKind, .hero = hero});
    ++battle.stats.zarnDotApplied;
    if (skill.dotKind != DotKind::kWind) {
        battle.RaiseEvent(skill.dotKind == DotKind::kBurn ? HeroEvent::kBurn : HeroEvent::kPoison,
                          building, skill.dotSec);
    }
}

void LayControls(BattleState& battle, const Data::ZarnHeroSlot& skill, int index) {
    Building& building = battle._buildings[index];
    Statistics& stats = battle.stats;
    const auto lay = [&](double& timer, float seconds, int& applied, int event) {
        if (seconds > 0.0f) {
            Prolong(timer, seconds);
            ++applied;
            battle.RaiseEvent(event, index, seconds);
        }
    };
    lay(building.zarnStunT, skill.stunSec, stats.zarnStunApplied, HeroEvent::kStun);
    if (skill.weakenSec > 0.0f && skill.weakenPct > 0.0f) {
        // Read before the timer is renewed, so that the share of a weakness that has run out
        // counts as zero. While one runs, the stronger share stays: 0.3 running against a new 20
        // percent remains 0.3, and the new seconds are still laid.
        const float running = building.zarnWeakT > 0.0 ? building.zarnWeakPct : 0.0f;
        building.zarnWeakPct = std::max(running, skill.weakenPct / 100.0f);
        lay(building.zarnWeakT, skill.weakenSec, stats.zarnWeakApplied, HeroEvent::kWeaken);
    }
    lay(building.zarnRootT, skill.rootSec, stats.zarnRootApplied, HeroEvent::kRoot);
    lay(building.zarnSlow, skill.slowSec, stats.zarnSlowApplied, HeroEvent::kSlow);
}

}  // namespace

void ZarnSkillHit(BattleState& battle, const Data::ZarnHeroSlot& skill, const Hit& hit) {
    DealHits(battle, skill, hit);
    if (!battle.Stands(hit.target)) {
        return;
    }
    if (skill.dotSec > 0.0f && skill.dotPct > 0.0f) {
        LayLingeringDamage(battle, skill, hit.attacker, hit.target);
    }
    LayControls(battle, skill, hit.target);
}

}  // namespace Orvessa::Keepwright::Sim
