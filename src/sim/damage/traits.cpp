/*
 * Gives each kind of unit its combat traits: factors on the damage it takes and deals, a blast
 * against walls and a splash around a target. The factors depend on which allies are near and on
 * what the unit remembers of its previous attack. `ZarnTraitOut` reads and then rewrites that
 * memory, so it should run once for each attack and not as a mere query. Blast and splash deal
 * their damage through `ZarnHitBuilding`, and unlike the factors they do not consult the trait
 * switches themselves.
 */
#include "sim/damage/traits.hpp"

#include <algorithm>

#include "sim/state/building.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

using Data::UnitID;

// These multiply the damage taken, so 0.7 lets 70 percent through.
constexpr float kRamArmour = 0.7f;
constexpr float kOwnShield = 0.65f;
constexpr float kShieldCover = 0.85f;
constexpr float kShieldCoverCells = 1.5f;

// These multiply the damage dealt. Lengths in cells are turned into world distances with `kCell`
// where they are compared.
constexpr float kCharge = 1.8f;
constexpr float kChargeRunCells = 3.0f;
constexpr float kBackstab = 1.6f;
constexpr float kGeneralAura = 1.15f;
constexpr float kGeneralAuraCells = 2.0f;
constexpr float kVolley = 1.6f;
constexpr int kVolleyEveryShots = 8;
constexpr float kHordeBonusEach = 0.015f;
constexpr float kHordeCells = 1.2f;
constexpr int kHordeMost = 3;
constexpr float kPierce = 1.08f;

constexpr float kBlastDamage = 90.0f;
constexpr float kBlastCells = 1.2f;
constexpr float kLeastSplashShare = 0.3f;

/// The other living units of a kind near this one, counted up to `most`.
int ZarnAllyCount(const BattleState& battle, const Unit& unit, UnitID kind, float cells, int most) {
    // The unit is left out by its address, so `unit` must refer to the element of `battle._units`
    // and not to a copy. The count rises only for an ally in range, because the increment stands
    // last in the condition, and the search ends once `most` is reached.
    int count = 0;
    for (const Unit& other : battle._units) {
        const bool isAlly = other.unit.id == kind && &other != &unit && other.IsAlive();
        if (isAlly && other.position.DistanceTo(unit.position) <= cells * kCell &&
            ++count == most) {
            break;
        }
    }
    return count;
}

bool ZarnAlly(const BattleState& battle, const Unit& unit, UnitID kind, float cells) {
    return ZarnAllyCount(battle, unit, kind, cells, 1) > 0;
}

float OpeningFactor(BattleState& battle, int index, int target) {
    const Unit& unit = battle._units[index];
    // The run-up is the straight distance from where the unit last attacked. A first attack has no
    // such place and counts as a charge.
    const bool hasRunUp = !unit.zarnAtkFromSet ||
                          unit.position.DistanceTo(unit.zarnAtkFrom) >= kChargeRunCells * kCell;
    if (unit.unit.id == UnitID::kybinh && hasRunUp) {
        ++battle.stats.zarnTraitCharges;
        battle.RaiseEvent(HeroEvent::kCharge, index, kCharge);
        return kCharge;
    }
    // Any change of target earns this, also a return to an earlier one, since only the latest
    // target is remembered.
    if (unit.unit.id == UnitID::thichkhach && target != unit.zarnLastTarget) {
        ++battle.stats.zarnTraitBackstabs;
        battle.RaiseEvent(HeroEvent::kBackstab, index, kBackstab);
        return kBackstab;
    }
    return 1.0f;
}

/// The traits that `zarnTraitsV2` switches.
float RankAndFileFactor(BattleState& battle, int index, int target) {
    Unit& unit = battle._units[index];
    // The shot counter advances only for archers, as the kind is tested first, and only while
    // `zarnTraitsV2` is on. Shots 8, 16 and so on get the bonus.
    if (unit.unit.id == UnitID::archer && ++unit.zarnShots % kVolleyEveryShots == 0) {
        ++battle.stats.zarnTraitVolley;
        battle.RaiseEvent(HeroEvent::kVolley, index, kVolley);
        return kVolley;
    }
    if (unit.unit.id == UnitID::barbarian) {
        if (const int horde =
                ZarnAllyCount(battle, unit, UnitID::barbarian, kHordeCells, kHordeMost);
            horde > 0) {
            ++battle.stats.zarnTraitHorde;
            // Three or more neighbours give the most, 1.045; the unit itself is not counted.
            return 1.0f + kHordeBonusEach * static_cast<float>(horde);
        }
    }
    // The range check must precede the lookup, because `target` may not be a valid building index.
    if (unit.unit.id == UnitID::nothu && InRange(target, battle._buildings) &&
        ZarnIsDefense(battle._buildings[target].building.id)) {
        ++battle.stats.zarnTraitPierce;
        return kPierce;
    }
    return 1.0f;
}

}  // namespace

float ZarnTraitIn(BattleState& battle, int unit) {
    const Unit& victim = battle._units[unit];
    const UnitID kind = victim.unit.id;
    // This kind takes full damage even beside a shield bearer.
    if (!battle.switches.zarnTraits || kind == UnitID::chuongmon) {
        return 1.0f;
    }
    if (kind == UnitID::xungxa) {
        return kRamArmour;
    }
    // Covers do not multiply: of 100 damage a shield bearer takes 65 even next to another one, and
    // a covered ally takes 85 however many stand near. The ram has returned before this point, so
    // it gets its own armour only.
    if (kind == UnitID::khienbinh ||
        ZarnAlly(battle, victim, UnitID::khienbinh, kShieldCoverCells)) {
        ++battle.stats.zarnTraitShield;
        return kind == UnitID::khienbinh ? kOwnShield : kShieldCover;
    }
    return 1.0f;
}

float ZarnTraitOut(BattleState& battle, int unit, int target) {
    if (!battle.switches.zarnTraits) {
        return 1.0f;
    }
    Unit& attacker = battle._units[unit];
    float factor = OpeningFactor(battle, unit, target);
    const bool leads =
        attacker.unit.id == UnitID::chuongmon || attacker.unit.id == UnitID::daituong;
    // Leaders get no bonus from the aura. For others it multiplies the opening factor: a charge of
    // 1.8 beside a general becomes 2.07.
    if (!leads && ZarnAlly(battle, attacker, UnitID::daituong, kGeneralAuraCells)) {
        factor *= kGeneralAura;
        ++battle.stats.zarnTraitAura;
    }
    if (battle.switches.zarnTraitsV2) {
        factor *= RankAndFileFactor(battle, unit, target);
    }
    // The memory is written only after all factors are known, since the charge and the backstab
    // compare against the previous attack.
    attacker.zarnAtkFrom = attacker.position;
    attacker.zarnAtkFromSet = true;
    attacker.zarnLastTarget = target;
    return factor;
}

void ZarnTraitBlast(BattleState& battle, int unit) {
    ++battle.stats.zarnTraitBlasts;
    const BattleVector2 centre = battle._units[unit].position;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Building& wall = battle._buildings[index];
        // Every standing wall in range takes the full damage, without any falloff. The event below
        // is raised even if no wall was hit.
        if (wall.IsStandingWall() &&
            wall.worldCenterPosition.DistanceTo(centre) <= kBlastCells * kCell) {
            ZarnHitBuilding(battle, {.source = "U:phathanh:bocpha",
                                     .target = index,
                                     .damage = kBlastDamage,
                                     .attacker = unit});
        }
    }
    battle.RaiseEvent(HeroEvent::kDeathBlast, unit, kBlastDamage);
}

void ZarnTraitSplash(BattleState& battle, const Hit& hit, float splash) {
    // The string needs a name of its own because each `Hit` only views it, and it has to outlast
    // the whole visit.
    const std::string source = std::string(hit.source) + ":splash";
    ForEachBuildingAround(battle, hit.target, splash, [&](int other, float distance) {
        // With a splash of 2 cells, a building 1 cell away feels 0.5, and one at 1.8 cells is
        // raised from 0.1 to 0.3. The building hit directly is not visited.
        const float share = std::max(kLeastSplashShare, 1.0f - distance / (splash * kCell));
        ZarnHitBuilding(battle, {.source = source,
                                 .target = other,
                                 .damage = share * hit.damage,
                                 .attacker = hit.attacker});
        ++battle.stats.zarnTraitSplashHits;
    });
}

}  // namespace Orvessa::Keepwright::Sim
