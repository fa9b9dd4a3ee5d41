/*
 * Turns a due cast into its effects. ZarnResolve works out the damage from the hero's present
 * state and picks one of three ways by the cast's mode: effects on the hero and those around it, a
 * heal centred on an ally, or an attack on buildings. Attacks choose their targets by area, line
 * or single building, and pass each one through ZarnSkillHit for hits and statuses. The three ways
 * end in Finish, which records the number of hits and reports the cast as resolved.
 */
#include "sim/hero/skill_resolution.hpp"

#include <set>

#include "sim/damage/balance.hpp"
#include "sim/damage/blows.hpp"
#include "sim/damage/hits.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/hero/aim.hpp"
#include "sim/hero/casting.hpp"
#include "sim/paths/routes.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Keeps a record with an absurd count from stalling the frame.
constexpr int kMostHits = 100;
// Used when a skill arms a revival without giving its own percentage.
constexpr float kUsualRevivePercent = 40.0f;
/// A radius that holds nobody but the centre's own unit.
constexpr float kNobodyElse = -1.0f;
/// The Thiên Vương charge, of which that sect's balance set spares all but the main target.
constexpr std::string_view kChargeSkill = "SKILL_TV_823";

/// Visits the unit `own` and every other living one within `radius` of `centre`.
template <class Visit>
void ForEachAlly(BattleState& battle, int own, BattleVector2 centre, float radius, Visit visit) {
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& unit = battle._units[index];
        // The own unit is visited at whatever distance, but only while alive. An index of a dead
        // unit therefore adds nobody, and the others are still judged by distance.
        if (unit.IsAlive() && (index == own || unit.position.DistanceTo(centre) <= radius)) {
            visit(index, unit);
        }
    }
}

/// The effects of a skill that the hero casts on itself, in their order.
class SelfSkill {
public:
    // The index and the reference denote the same unit. The reference points into battle._units,
    // so that list must not be reallocated while the skill resolves.
    SelfSkill(BattleState& battle, int hero, const Data::ZarnHeroSlot& skill)
        : battle_(battle), index_(hero), hero_(battle._units[hero]), skill_(skill) {}

    /// Gives the number of units that it did something for.
    int Resolve() {
        HealSelf();
        RaiseShield();
        ArmRevive();
        RestoreMana();
        Cleanse();
        HealAllies();
        RaiseGoldenBell();
        Evade();
        QuickenAllies();
        StrengthenAllies();
        return Count(reached_);
    }

private:
    // Raising the event and counting the unit go together here, so an effect that reports cannot
    // be missed in the result.
    void Report(int event, int unit, float value) {
        reached_.insert(unit);
        battle_.RaiseEvent(event, unit, value);
    }

    void HealSelf() {
        if (skill_.healPct > 0.0f) {
            battle_.stats.zarnHealDone += hero_.Heal(skill_.healPct * hero_.MaxHealth() / 100.0f);
        }
    }

    void RaiseShield() {
        if (skill_.shieldPct > 0.0f && skill_.shieldSec > 0.0f) {
            // A new shield replaces what is left of the old one instead of adding to it. At 20
            // percent of 1500 full health it holds 300.
            hero_.zarnShieldHp = skill_.shieldPct * hero_.MaxHealth() / 100.0f;
            hero_.zarnShieldT = skill_.shieldSec;
            ++battle_.stats.zarnShieldApplied;
            Report(HeroEvent::kShield, index_, skill_.shieldSec);
        }
    }

    void ArmRevive() {
        if (skill_.reviveSec > 0.0f) {
            hero_.zarnReviveT = skill_.reviveSec;
            hero_.zarnRevivePct = skill_.revivePct > 0.0f ? skill_.revivePct : kUsualRevivePercent;
            Report(HeroEvent::kReviveArmed, index_, skill_.reviveSec);
        }
    }

    void RestoreMana() {
        if (skill_.manaPct > 0.0f) {
            const float most = hero_.unit.zarnResourceMax;
            const float before = hero_.zarnResource;
            hero_.zarnResource = std::min(most, before + skill_.manaPct * most / 100.0f);
            ++battle_.stats.zarnManaRestored;
            // The event carries what was really gained, as a percentage of the maximum. With 190
            // of 200 and a manaPct of 20, the hero is capped at 200 and the event says 5. A
            // maximum of zero reports zero instead of dividing by it.
            Report(HeroEvent::kMana, index_,
                   most > 0.0f ? (hero_.zarnResource - before) / most * 100.0f : 0.0f);
        }
    }

    void Cleanse() {
        if (skill_.cleanse > 0.0f) {
            hero_.Cleanse();
            // Cleansing raises no event, so the hero is counted directly.
            reached_.insert(index_);
        }
    }

    void HealAllies() {
        if (skill_.allyHealPct > 0.0f) {
            ForEachAlly(battle_, index_, hero_.position, HealRadius(skill_),
                        [&](int index, Unit& ally) {
                            // Unhurt allies are neither healed nor counted, and raise no event.
                            if (ally.IsHurt()) {
                                Report(HeroEvent::kSelfSkillHeal, index,
                                       HealByPercent(battle_, ally, skill_.allyHealPct));
                            }
                        });
        }
    }

    void RaiseGoldenBell() {
        if (skill_.alahanSec > 0.0f) {
            // The time is set, not added: casting again while it runs starts it afresh.
            hero_.zarnAlahanT = skill_.alahanSec;
            ++battle_.stats.zarnAlahanApplied;
            Report(HeroEvent::kGoldenBell, index_, skill_.alahanSec);
        }
    }

    void Evade() {
        if (skill_.evadeSec > 0.0f) {
            // Evasion cleanses too, whether or not the skill has a cleanse value of its own.
            hero_.Cleanse();
            hero_.zarnEvadeT = skill_.evadeSec;
            ++battle_.stats.zarnEvadeApplied;
            Report(HeroEvent::kEvasion, index_, skill_.evadeSec);
        }
    }

    void QuickenAllies() {
        if (skill_.moveBuffPct > 0.0f && skill_.moveBuffSec > 0.0f) {
            // Without a radius only the hero is quickened. Passing zero on would also take in
            // units standing on exactly the same spot, while no distance is below a negative
            // radius.
            const float radius = skill_.allyRadius > 0.0f ? skill_.allyRadius : kNobodyElse;
            ForEachAlly(battle_, index_, hero_.position, radius, [&](int index, Unit& ally) {
                ally.zarnMoveBuffPct = skill_.moveBuffPct / 100.0f;
                ally.zarnMoveBuffT = skill_.moveBuffSec;
                ++battle_.stats.zarnMoveBuffApplied;
                Report(HeroEvent::kMoveBuff, index, skill_.moveBuffSec);
            });
        }
    }

    void StrengthenAllies() {
        if (skill_.buffSec > 0.0f) {
            ForEachAlly(battle_, index_, hero_.position, skill_.allyRadius,
                        [&](int index, Unit& ally) {
                            ally.zarnBuffPct = skill_.buffPct / 100.0f;
                            ally.zarnBuffT = skill_.buffSec;
                            // Haste is for the hero alone. The others get zero, which also
                            // overwrites a haste they had before.
                            ally.zarnHastePct = index == index_ ? skill_.hastePct / 100.0f : 0.0f;
                            ++battle_.stats.zarnBuffApplied;
                            Report(HeroEvent::kBuff, index, skill_.buffSec);
                        });
        }
    }

    BattleState& battle_;
    int index_;
    Unit& hero_;
    const Data::ZarnHeroSlot& skill_;
    // A set, so a unit reached by several effects counts once: a skill that shields the hero and
    // quickens it and one ally gives 2.
    std::set<int> reached_;
};

/// Gives the number of allies that it healed.
int ResolveAllyHeal(BattleState& battle, const ZarnPending& cast, const Data::ZarnHeroSlot& skill) {
    // The heal follows the chosen ally to where it stands now. If it has died since the cast, the
    // stored point serves as the centre and the others near it are still healed.
    const BattleVector2 centre =
        battle.Lives(cast.ally) ? battle._units[cast.ally].position : cast.point;
    int hits = 0;
    ForEachAlly(battle, cast.ally, centre, HealRadius(skill), [&](int index, Unit& ally) {
        if (ally.IsHurt()) {
            ++hits;
            // This mode heals by healPct, whereas the heal for allies in SelfSkill uses
            // allyHealPct.
            battle.RaiseEvent(HeroEvent::kAllyHeal, index,
                              HealByPercent(battle, ally, skill.healPct));
        }
    });
    return hits;
}

// ---- What a skill does to one building: its hits, and the statuses that it leaves

void DealHits(BattleState& battle, const Data::ZarnHeroSlot& skill, const Hit& first) {
    // Both counts are clamped separately, so one cast deals from 1 to 200 hits to a building.
    const int fullHits = Clamp(skill.hitCount, 1, kMostHits);
    const int allHits = fullHits + Clamp(skill.extraHits, 0, kMostHits);
    for (int number = 0; number < allHits && battle.Stands(first.target); ++number) {
        // Later hits get their own names, such as ":hit2" for the second. The hit only refers to
        // this text, so it has to live until ZarnHitBuilding returns.
        const std::string source =
            std::string(first.source) + (number == 0 ? "" : ":hit" + std::to_string(number + 1));
        // The full hits come first, then the extra ones at their percentage: 2 full and 1 extra at
        // 50 percent with 80 damage give 80, 80 and 40.
        const float damage =
            number < fullHits ? first.damage : skill.extraHitPct * first.damage / 100.0f;
        Hit hit = first;
        hit.source = source;
        hit.damage = RollSkillCritical(battle, skill, first.attacker, first.target, number, damage);
        // Only the first hit counts as direct.
        hit.direct = number == 0;
        ZarnHitBuilding(battle, hit);
    }
}

void LayLingeringDamage(BattleState& battle, const Data::ZarnHeroSlot& skill, int hero,
                        int building) {
    const float perSecond = GetUnitDamage(battle, battle._units[hero]) * skill.dotPct / 100.0f;
    LayDamageOverTime(
        battle._buildings[building],
        {.perSecond = perSecond, .seconds = skill.dotSec, .kind = skill.dotKind, .hero = hero});
    ++battle.stats.zarnDotApplied;
    // Wind is laid and counted without an event; a kind that is neither wind nor burn is announced
    // as poison.
    if (skill.dotKind != DotKind::kWind) {
        battle.RaiseEvent(skill.dotKind == DotKind::kBurn ? HeroEvent::kBurn : HeroEvent::kPoison,
                          building, skill.dotSec);
    }
}

void LayControls(BattleState& battle, const Data::ZarnHeroSlot& skill, int index) {
    Building& building = battle._buildings[index];
    Statistics& stats = battle.stats;
    // Shared by the four controls. A duration of zero or less leaves the timer, the counter and
    // the events untouched.
    const auto lay = [&](double& timer, float seconds, int& applied, int event) {
        if (seconds > 0.0f) {
            Prolong(timer, seconds);
            ++applied;
            battle.RaiseEvent(event, index, seconds);
        }
    };
    lay(building.zarnStunT, skill.stunSec, stats.zarnStunApplied, HeroEvent::kStun);
    if (skill.weakenSec > 0.0f && skill.weakenPct > 0.0f) {
        // The old share counts only while its timer runs, so this must come before the timer is
        // renewed. A weaker cast cannot lower a running weakness: 25 percent over a running 0.4
        // keeps 0.4.
        const float running = building.zarnWeakT > 0.0 ? building.zarnWeakPct : 0.0f;
        building.zarnWeakPct = std::max(running, skill.weakenPct / 100.0f);
        lay(building.zarnWeakT, skill.weakenSec, stats.zarnWeakApplied, HeroEvent::kWeaken);
    }
    lay(building.zarnRootT, skill.rootSec, stats.zarnRootApplied, HeroEvent::kRoot);
    lay(building.zarnSlow, skill.slowSec, stats.zarnSlowApplied, HeroEvent::kSlow);
}

/// `hit` is the first of the skill's hits; its attacker is the hero.
void ZarnSkillHit(BattleState& battle, const Data::ZarnHeroSlot& skill, const Hit& hit) {
    DealHits(battle, skill, hit);
    // The hits may have brought the building down, and a fallen one gets no statuses.
    if (!battle.Stands(hit.target)) {
        return;
    }
    if (skill.dotSec > 0.0f && skill.dotPct > 0.0f) {
        LayLingeringDamage(battle, skill, hit.attacker, hit.target);
    }
    LayControls(battle, skill, hit.target);
}

/// One cast that lands on buildings.
class AttackSkill {
public:
    // The cast and the skill are held by reference and must outlive this object. Slots count from
    // 0 but are named from 1, so slot 0 ends in ":slot1".
    AttackSkill(BattleState& battle, const ZarnPending& cast, const Data::ZarnHeroSlot& skill,
                float damage)
        : battle_(battle),
          cast_(cast),
          skill_(skill),
          damage_(damage),
          source_(ZarnUnitKey(battle._units[cast.hero].unit) + ":slot" +
                  std::to_string(cast.slot + 1)) {}

    void Resolve() {
        if (IsAimedAtGround(cast_.mode)) {
            StrikeArea();
        } else if (IsAimedByDirection(cast_.mode)) {
            StrikeLine();
        } else if (battle_.Stands(cast_.building)) {
            // If the aimed building has already fallen, nothing is struck, the splash included:
            // the hits stay 0 and the primary stays -1.
            StrikeBuilding();
        }
    }

    int Hits() const { return hits_; }
    /// The first building that was hit, or -1.
    int Primary() const { return primary_; }

private:
    void Strike(int building, float damage, std::string_view source) {
        ZarnSkillHit(
            battle_, skill_,
            {.source = source, .target = building, .damage = damage, .attacker = cast_.hero});
        // The first building struck becomes the primary. For a single target that is the aimed
        // one; for areas and lines it is the one with the lowest index among those struck, not the
        // nearest.
        if (++hits_ == 1) {
            primary_ = building;
        }
    }

    bool IsInRadius(int building, BattleVector2 centre) const {
        // Standing is asked anew for each building, so one brought down earlier in the same cast
        // is passed over.
        return battle_.Stands(building) &&
               ZarnPointTo(centre, battle_._buildings[building]) <= skill_.radius;
    }

    void StrikeBuilding() {
        Strike(cast_.building, damage_, source_);
        // The centre is read by index, so the splash goes out even when the first strike has
        // brought the aimed building down.
        const BattleVector2 centre = battle_._buildings[cast_.building].worldCenterPosition;
        for (int index = 0; skill_.radius > 0.0f && index < Count(battle_._buildings); ++index) {
            // The aimed building has had its full strike already and must not take the splash as
            // well.
            if (index != cast_.building && IsInRadius(index, centre)) {
                Strike(index, damage_ * kSkillSplashShare, source_ + ":splash");
            }
        }
    }

    void StrikeArea() {
        const Switches& switches = battle_.switches;
        const bool isCharge =
            skill_.skillId == kChargeSkill && ZarnTvUnit(switches, battle_._units[cast_.hero].unit);
        // The share is capped at 1, so the others never take more than the main target: 500 damage
        // and a share of 0.4 give them 200. The balance set is read only after ZarnTvUnit has
        // accepted the hero's unit.
        const float secondary = isCharge ? std::min(1.0f, switches.zarnTv->bonloiSecondary) : 1.0f;
        // Chosen before the first strike; otherwise the fall of the nearest building could pass
        // the full damage on to another in the same cast.
        const int main = ZarnNearest(battle_, cast_.point, skill_.radius, false);
        for (int index = 0; index < Count(battle_._buildings); ++index) {
            if (IsInRadius(index, cast_.point)) {
                Strike(index, index == main ? damage_ : damage_ * secondary, source_);
            }
        }
    }

    void StrikeLine() {
        // The line starts from the origin and direction stored with the cast, not from where the
        // hero stands when it lands.
        const SkillLine line{.from = cast_.origin, .direction = cast_.dir};
        for (int index = 0; index < Count(battle_._buildings); ++index) {
            if (battle_.Stands(index) && line.Reaches(battle_._buildings[index], skill_)) {
                Strike(index, damage_, source_);
                // Only line casts add to this list, in index order; ZarnResolve empties it at the
                // start of each resolution.
                battle_.zarnLastHits.push_back(index);
            }
        }
    }

    BattleState& battle_;
    const ZarnPending& cast_;
    const Data::ZarnHeroSlot& skill_;
    float damage_;
    std::string source_;
    int hits_ = 0;
    int primary_ = -1;
};

void Finish(BattleState& battle, const ZarnPending& cast, int hits, int primary) {
    // For casts on the hero or an ally, hits means the units reached, so these totals mix units
    // and buildings.
    battle.stats.zarnCastHits += hits;
    battle.stats.zarnHitsBySlot[cast.slot] += hits;
    ReportCast(battle, cast, CastPhase::kResolved, hits, primary);
}

}  // namespace

void ZarnResolve(BattleState& battle, const ZarnPending& cast) {
    battle.zarnLastHits.clear();
    // A dead hero's cast ends here without a report, and the list of last hits is already empty by
    // then.
    if (!battle.Lives(cast.hero)) {
        return;
    }
    const Unit& hero = battle._units[cast.hero];
    const Data::ZarnHeroSlot& skill = hero.unit.zarnSlots[cast.slot];
    // The hero's damage is taken when the cast lands, so a strengthening gained or lost since the
    // order counts. With 120 damage, a mult of 1.5 and a flat of 30, the value is 210 before the
    // cap.
    const float damage = Capped(GetUnitDamage(battle, hero) * skill.mult + skill.flat, skill.cap);
    battle.zarnLastDmg = damage;

    if (cast.mode == Data::ZarnTarget::SELF) {
        // These modes strike no building, hence -1 as the primary.
        Finish(battle, cast, SelfSkill(battle, cast.hero, skill).Resolve(), -1);
        return;
    }
    if (cast.mode == Data::ZarnTarget::TARGET_ALLY) {
        Finish(battle, cast, ResolveAllyHeal(battle, cast, skill), -1);
        return;
    }
    AttackSkill attack(battle, cast, skill, damage);
    attack.Resolve();
    // The totals grow by the cast's base damage once, however many buildings were struck;
    // criticals, extra hits and splash are not in them.
    if (attack.Hits() > 0) {
        ++battle.stats.zarnHeroSkillHits;
        battle.stats.zarnHeroSkillDamage += damage;
        battle.stats.zarnHeroDamage += damage;
    }
    Finish(battle, cast, attack.Hits(), attack.Primary());
}

}  // namespace Orvessa::Keepwright::Sim
