/*
 * Scales a hit by how the elements of both sides relate, and lets a weapon's own element add to a
 * hit on a building. Both directions share one multiplier and one recorder, which keeps running
 * totals and a bounded list of hits. The recorder reads the victim's present health, so these
 * functions have to run before the damage is taken.
 */
#include "sim/damage/elemental_hits.hpp"

#include <algorithm>

#include "data/elements.hpp"
#include "sim/damage/statuses.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// Serves both directions, because units and buildings name their element fields alike. `boss`
// comes from the building in either case, whether it strikes or is struck.
template <class Attacker, class Defender>
float Multiplier(const BattleState& battle, const Attacker& attacker, const Defender& defender,
                 Data::ZarnHitKind kind, bool boss) {
    return Data::ZarnElementMultiplierWW(
        attacker.zarnElement, attacker.zarnWeaponElem, attacker.zarnWeaponElemRatio,
        attacker.zarnElemPower, defender.zarnElement, defender.zarnResistElem,
        defender.zarnResistPct, kind, boss, battle.switches.elements);
}

/// Completes the record of a hit with its relation and with what the multiplier really changed.
void ZarnElemRecord(BattleState& battle, ZarnElemHit hit, float multiplier, float health) {
    constexpr int kMostKept = 512;
    if (multiplier == 1.0f) {
        return;
    }
    const float left = std::max(0.0f, health);
    // Counts only health that could still be lost. With 50 left, a base of 40 and a multiplier of
    // 1.5, this is 50 - 40 = 10; a base of 60 gives 0, as it would have taken everything anyway. A
    // multiplier below 1 makes it negative or 0.
    hit.delta = std::min(hit.baseDmg * multiplier, left) - std::min(hit.baseDmg, left);
    hit.rel = Data::ZarnElementRelation(hit.atkElem, hit.defElem);

    Statistics& stats = battle.stats;
    (hit.onUnit ? stats.zarnElemDeltaDef : stats.zarnElemDeltaAtk) += hit.delta;
    // A relation of 0 still reaches the attack or defence total above, but neither of these
    // counters.
    if (hit.rel > 0) {
        ++stats.zarnElemAdvHits;
        stats.zarnElemAdvDelta += hit.delta;
    } else if (hit.rel < 0) {
        ++stats.zarnElemDisHits;
        stats.zarnElemDisDelta += hit.delta;
    }

    std::vector<ZarnElemHit>& hits = battle.zarnElemHits;
    // Trimming comes before adding, so the list peaks at 513 and then loses its oldest 256 at
    // once. Positions in it shift when that happens.
    if (Count(hits) > kMostKept) {
        hits.erase(hits.begin(), hits.begin() + kMostKept / 2);
    }
    hits.push_back(hit);
}

}  // namespace

float ElementsOnBuilding(BattleState& battle, const Data::Unit& attacker, int building,
                         float damage, std::string_view source) {
    const Building& victim = battle._buildings[building];
    const Data::Building& record = victim.building;
    if (record.zarnTag != Data::BuildingTag::kDefendingMaster || attacker.zarnElement <= 0) {
        return damage;
    }
    // The kind is derived from the source key, so the key's text can affect the damage and is more
    // than a label.
    const Data::ZarnHitKind kind = Data::ZarnHitKindOf(source);
    const float multiplier = Multiplier(battle, attacker, record, kind, record.zarnBoss);
    const ZarnElemHit hit{.index = building,
                          .baseDmg = damage,
                          .kind = static_cast<int>(kind),
                          .atkElem = attacker.zarnElement,
                          .defElem = record.zarnElement};
    ZarnElemRecord(battle, hit, multiplier, victim.health);
    return damage * multiplier;
}

float ZarnElemOnUnit(BattleState& battle, const Data::Building& attacker, int unit, float damage,
                     Data::ZarnHitKind kind) {
    const Unit& victim = battle._units[unit];
    if (attacker.zarnElement <= 0 || victim.unit.zarnElement <= 0) {
        return damage;
    }
    const float multiplier = Multiplier(battle, attacker, victim.unit, kind, attacker.zarnBoss);
    const ZarnElemHit hit{.onUnit = true,
                          .index = unit,
                          .baseDmg = damage,
                          .kind = static_cast<int>(kind),
                          .atkElem = attacker.zarnElement,
                          .defElem = victim.unit.zarnElement};
    ZarnElemRecord(battle, hit, multiplier, victim.health);
    return damage * multiplier;
}

// Expects damage that the elements have already scaled. Only metal changes what is returned; the
// others work on the building. At strength 1, a hit of 100 becomes 106 with metal, while wood asks
// for 4 a second over 2 seconds and fire for 5 a second over 3.
float ZarnWeaponFx(BattleState& battle, int attacker, Building& building, float damage) {
    constexpr float kMetalBonus = 0.06f;
    constexpr float kEarthStunSeconds = 0.15f;
    constexpr int kEarthStunEveryFrames = 4;
    const Data::Unit& weapon = battle._units[attacker].unit;
    const float strength = weapon.zarnWeaponFx;
    // The negated comparison also turns away a strength that is not a number.
    if (weapon.zarnWeaponElem <= 0 || !(strength > 0.0f)) {
        return damage;
    }
    ++battle.stats.zarnWeaponFxHits;
    switch (weapon.zarnWeaponElem) {
        case Element::kMetal:
            return damage * (1.0f + kMetalBonus * strength);
        case Element::kWood:
            LayDamageOverTime(
                building,
                {.perSecond = damage * 0.04f * strength, .seconds = 2.0f, .hero = attacker});
            break;
        case Element::kWater:
            Prolong(building.zarnSlow, strength);
            break;
        case Element::kFire:
            LayDamageOverTime(
                building,
                {.perSecond = damage * 0.05f * strength, .seconds = 3.0f, .hero = attacker});
            break;
        case Element::kEarth:
            // Only hits on a frame divisible by 4 stun; those on the three frames between do not.
            if (battle.frameCount % kEarthStunEveryFrames == 0) {
                Prolong(building.zarnStunT, strength * kEarthStunSeconds);
            }
            break;
    }
    return damage;
}

}  // namespace Orvessa::Keepwright::Sim
