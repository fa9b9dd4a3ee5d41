/*
 * Applies the effects of support skills straight to the battle's units and counts those that took
 * hold. A self skill runs a fixed series of effects on the hero and, within a radius, on its
 * allies; each effect is switched on by skill values above zero, so one skill may combine several.
 * An ally heal picks its centre when the cast resolves and heals the hurt units around it. Both
 * choose units through the same visitor and report through battle events.
 */
#include "sim/hero/support_skills.hpp"

#include "sim/damage/statuses.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// Used when a skill arms a revive but gives no percentage above zero.
constexpr float kUsualRevivePercent = 40.0f;
/// A radius that holds nobody but the centre's own unit.
constexpr float kNobodyElse = -1.0f;

/// Visits the unit `own` and every other living one within `radius` of `centre`.
template <class Visit>
void ForEachAlly(BattleState& battle, int own, BattleVector2 centre, float radius, Visit visit) {
    // Units are visited in index order. The unit `own` skips the distance test but not the life
    // test, so a dead one is left out.
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& unit = battle._units[index];
        if (unit.IsAlive() && (index == own || unit.position.DistanceTo(centre) <= radius)) {
            visit(index, unit);
        }
    }
}

/// The effects of a skill cast on oneself, in their order.
class SelfSkill {
public:
    // Keeps references into the battle, so `hero` must be a valid index and `_units` must not
    // reallocate while this object is in use.
    SelfSkill(BattleState& battle, int hero, const Data::ZarnHeroSlot& skill)
        : battle_(battle), index_(hero), hero_(battle._units[hero]), skill_(skill) {}

    // HealSelf comes before HealAllies, which visits the hero too and so finds its health already
    // raised. Events go out in this same order.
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
        return hits_;
    }

private:
    void Report(int event, int unit, float value) {
        ++hits_;
        battle_.RaiseEvent(event, unit, value);
    }

    // With healPct 25 and 800 maximum health the amount is 200. No hit is counted here.
    void HealSelf() {
        if (skill_.healPct > 0.0f) {
            const float amount = skill_.healPct * hero_.MaxHealth() / 100.0f;
            hero_.Heal(amount);
            battle_.stats.zarnHealDone += amount;
        }
    }

    // Replaces the current shield instead of adding to it, even when more was left of the old one.
    void RaiseShield() {
        if (skill_.shieldPct > 0.0f && skill_.shieldSec > 0.0f) {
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
            // The gain is a share of the maximum, not of what is left: 10 percent of 200 on top of
            // 190 stops at 200.
            hero_.zarnResource =
                std::min(most, hero_.zarnResource + skill_.manaPct * most / 100.0f);
            ++battle_.stats.zarnManaRestored;
            Report(HeroEvent::kMana, index_, skill_.manaPct);
        }
    }

    void Cleanse() {
        if (skill_.cleanse > 0.0f) {
            hero_.Cleanse();
            ++hits_;
        }
    }

    void HealAllies() {
        if (skill_.allyHealPct > 0.0f) {
            ForEachAlly(
                battle_, index_, hero_.position, HealRadius(skill_), [&](int index, Unit& ally) {
                    if (const float amount = HealByPercent(battle_, ally, skill_.allyHealPct);
                        amount > 0.0f) {
                        Report(HeroEvent::kSelfSkillHeal, index, amount);
                    }
                });
        }
    }

    void RaiseGoldenBell() {
        if (skill_.alahanSec > 0.0f) {
            hero_.zarnAlahanT = skill_.alahanSec;
            ++battle_.stats.zarnAlahanApplied;
            Report(HeroEvent::kGoldenBell, index_, skill_.alahanSec);
        }
    }

    // The cleanse here adds no hit of its own, so a skill with both cleanse and evadeSec cleanses
    // twice and counts two hits.
    void Evade() {
        if (skill_.evadeSec > 0.0f) {
            hero_.Cleanse();
            hero_.zarnEvadeT = skill_.evadeSec;
            ++battle_.stats.zarnEvadeApplied;
            Report(HeroEvent::kEvasion, index_, skill_.evadeSec);
        }
    }

    void QuickenAllies() {
        if (skill_.moveBuffPct > 0.0f && skill_.moveBuffSec > 0.0f) {
            // A radius of 0 would still take in an ally on the very same spot; a negative one
            // cannot.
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
                            // Only the hero gains haste. An ally's is set to 0, which wipes what
                            // it had.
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
    int hits_ = 0;
};

}  // namespace

int ResolveSelfSkill(BattleState& battle, int hero, const Data::ZarnHeroSlot& skill) {
    return SelfSkill(battle, hero, skill).Resolve();
}

int ResolveAllyHeal(BattleState& battle, const ZarnPending& cast, const Data::ZarnHeroSlot& skill) {
    // The centre is where the ally stands now; the cast point serves only when that ally no longer
    // lives.
    const BattleVector2 centre =
        battle.Lives(cast.ally) ? battle._units[cast.ally].position : cast.point;
    int hits = 0;
    ForEachAlly(battle, cast.ally, centre, HealRadius(skill), [&](int index, Unit& ally) {
        if (ally.IsHurt()) {
            ++hits;
            battle.RaiseEvent(HeroEvent::kAllyHeal, index,
                              HealByPercent(battle, ally, skill.healPct));
        }
    });
    return hits;
}

}  // namespace Orvessa::Keepwright::Sim
