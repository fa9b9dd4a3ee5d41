/*
 * Carries a hit through to lost health, on a unit or on a building, and sets off what follows:
 * evasion, shields, a saving revive, a dying unit's blast and reflected damage. Reflections call
 * back into `ZarnHitUnit` and `ZarnHitBuilding`, with `battle.reflections.zarnInReflect` raised so
 * that no reflection is answered by another. Health taken is summed in `stats.zarnDmg` under keys
 * made of source and victim, and `HeroDealt` picks its share by the text of those keys.
 */
#include "sim/damage/hits.hpp"

#include <algorithm>

#include "sim/damage/balance.hpp"
#include "sim/damage/blows.hpp"
#include "sim/damage/elemental_hits.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/damage/traits.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Books the health that a hit really takes, and returns it.
float ZarnDmg(BattleState& battle, std::string_view source, std::string_view victim, float damage,
              float health) {
    // Excess damage is not counted: 80 on a victim with 30 health books 30. A victim with none
    // left books nothing and creates no key.
    const float amount = std::min(damage, std::max(0.0f, health));
    if (amount > 0.0f) {
        battle.stats.zarnDmg[std::string(source).append(victim)] += amount;
    }
    return amount;
}

/// A skill that strikes all around also strikes trees.
constexpr std::string_view kScenery = "->scenery";

// The suffix decides more than a label, since `HeroDealt` leaves out whatever ends in that of
// scenery.
std::string_view VictimOf(const Building& building) {
    if (building.IsWall()) {
        return "->wall";
    }
    return IsBuildingCanBeAttacked(building.building.id) ? "->bld" : kScenery;
}

void CountBrokenWall(BattleState& battle) {
    ++battle.stats.zarnWallsBroken;
    // Negative until the first wall falls; later walls leave the frame as it is.
    if (battle.stats.zarnFirstWallBreakFrame < 0) {
        battle.stats.zarnFirstWallBreakFrame = battle.frameCount;
    }
}

// ---- What a unit holds off

bool Avoids(BattleState& battle, const Hit& hit, float damage) {
    // Timed evasion is asked first, so the gear neither rolls nor counts a roll while it lasts.
    if (battle._units[hit.target].zarnEvadeT > 0.0) {
        ++battle.stats.zarnEvadeCount;
        battle.stats.zarnEvaded += damage;
        battle.RaiseEvent(HeroEvent::kEvaded, hit.target, damage);
        return true;
    }
    if (RollGearDodge(battle, hit.target, hit.attacker)) {
        ++battle.stats.zarnGearDodges;
        battle.stats.zarnGearDodged += damage;
        battle.RaiseEvent(HeroEvent::kGearDodge, hit.target, damage);
        return true;
    }
    return false;
}

/// Takes off what the shield holds back; true when that is all of it.
bool ShieldAbsorbs(BattleState& battle, Unit& unit, float& damage) {
    if (!(unit.zarnShieldT > 0.0 && unit.zarnShieldHp > 0.0f && damage > 0.0f)) {
        return false;
    }
    // A shield of 30 against 50 damage is used up and lets 20 through; against 20 it keeps 10 and
    // the hit ends there.
    const float absorbed = std::min(unit.zarnShieldHp, damage);
    unit.zarnShieldHp -= absorbed;
    damage -= absorbed;
    battle.stats.zarnShieldAbsorbed += absorbed;
    return damage <= 0.0f;
}

// Steps in only when the damage left after guards and shield would kill. The hit is then dropped
// and health is set, not lowered: 30 percent of 1000 gives 300, and the result is never below 1.
bool ReviveGuardSaves(BattleState& battle, int index, float damage) {
    Unit& unit = battle._units[index];
    if (!(unit.zarnReviveT > 0.0 && unit.IsAlive() && unit.health <= damage)) {
        return false;
    }
    unit.health = std::max(1.0f, unit.zarnRevivePct * unit.MaxHealth() / 100.0f);
    int& startHealth = unit.unit.zarnStartHealth;
    // Rounds up, so that the whole number is not less than the health just given.
    if (startHealth > 0 && battle.switches.mendedFallsAndHeals) {
        // Or her next heal would take her back to what she came in with.
        startHealth = std::max(startHealth, CeilToInt(unit.health));
    }
    // Ends the guard, so that it saves only once.
    unit.zarnReviveT = 0.0;
    ++battle.stats.zarnRevived;
    battle.RaiseEvent(HeroEvent::kRevived, index, unit.health);
    return true;
}

// ---- Damage sent back at an attacker. Each kind has a budget a second, and a floor below which it
// never takes its victim. `raw` is the hit as it was before any guard lowered it.

/// What the key has reflected in its current second.
float& UsedThisSecond(BattleState& battle, std::string_view prefix, int index) {
    // The prefix keeps the kinds of reflection apart, and also units from buildings with the same
    // index. A second starts with the first use of a key, not on the clock's whole seconds; the
    // first call at least 1 second later starts again from 0. The caller adds what it spends
    // through the reference.
    const double now = battle.Time();
    const auto [entry, isNew] =
        battle.reflections.byKey.try_emplace(std::string(prefix) + std::to_string(index));
    ReflectionWindows::Window& window = entry->second;
    if (isNew || now - window.zarnReflWinT >= 1.0) {
        window = {.zarnReflWinT = now};
    }
    return window.zarnReflWinV;
}

// The destructor lowers the flag even if `apply` throws. It sets false and does not restore an
// earlier value, so calls must not nest; both reflecting functions keep to this by giving up while
// the flag is up.
void ApplyReflected(BattleState& battle, void (*apply)(BattleState&, const Hit&), const Hit& hit) {
    struct Mark {
        bool& inReflect;
        ~Mark() { inReflect = false; }
    };
    const Mark mark{battle.reflections.zarnInReflect};
    mark.inReflect = true;
    apply(battle, hit);
}

/// Draws on a metal reflector's budget, and gives what it allows.
float ZarnReflectBudget(BattleState& battle, float& used, float maxHealth, float wanted) {
    // The budget is a share of the reflector's maximum health: at 0.1 of 1000 with 70 already
    // used, a wish for 50 gets 30, and 20 is booked as clipped.
    const float left = battle.switches.zarnKim->capPerSecPct * maxHealth - used;
    const float allowed = std::max(0.0f, std::min(wanted, left));
    if (wanted > allowed) {
        battle.stats.zarnReflectClipped += wanted - allowed;
    }
    used += allowed;
    return allowed;
}

/// The metal set's reflection in either direction; gives the amount, or 0.
template <class Reflector, class Victim>
float ReflectMetal(BattleState& battle, const Hit& raw, const Reflector& reflector,
                   const Victim& victim) {
    // The victim's type gives the direction. `raw.target` is the reflector either way, so the
    // budget is kept for the one that was hit, not for the one that pays.
    constexpr bool kToBuilding = std::is_same_v<Victim, Building>;
    const ZarnKimParams& metal = *battle.switches.zarnKim;
    if (battle.reflections.zarnInReflect || metal.reflectPct <= 0.0f) {
        return 0.0f;
    }
    const float wanted = metal.reflectPct * raw.damage * (raw.ranged ? metal.rangedMul : 1.0f);
    float& used = UsedThisSecond(battle, kToBuilding ? "u" : "b", raw.target);
    const float allowed = ZarnReflectBudget(battle, used, reflector.MaxHealth(), wanted);
    // Holds the victim at its floor: with a maximum of 1000, a `floorPct` of 0.2 and 230 health
    // left, at most 30 goes through.
    const float amount =
        std::min(allowed, std::max(0.0f, victim.health - metal.floorPct * victim.MaxHealth()));
    if (amount <= 0.0f) {
        return 0.0f;
    }
    // A positive floor keeps the amount below the victim's health, so this counts only when
    // `floorPct` is 0 or less.
    if (amount >= victim.health) {
        ++battle.stats.zarnReflectKills;
    }
    ApplyReflected(battle, kToBuilding ? ZarnHitBuilding : ZarnHitUnit,
                   {.source = "REFLECT_DAMAGE", .target = raw.attacker, .damage = amount});
    battle.stats.zarnReflectDealt += amount;
    ++battle.stats.zarnReflectEvents;
    return amount;
}

/// The golden bell's and the route's reflection, budgeted by the building; gives the amount, or 0.
float ReflectOntoAttacker(BattleState& battle, const Hit& raw, float share, std::string_view prefix,
                          std::string_view source) {
    constexpr float kShareASecond = 0.06f;
    constexpr float kFloor = 0.25f;
    if (!raw.direct || !battle.Stands(raw.attacker) || battle.reflections.zarnInReflect) {
        return 0.0f;
    }
    const Building& building = battle._buildings[raw.attacker];
    const float maxHealth = std::max(1.0f, building.MaxHealth());
    float& used = UsedThisSecond(battle, prefix, raw.attacker);
    // The smallest of three limits wins. For a building with 300 of 1000 health and an unused
    // budget, a share of 0.5 of a 200 hit wants 100, the budget allows 60 and the floor leaves 50,
    // so 50 is reflected.
    const float amount =
        std::min({share * raw.damage, std::max(0.0f, kShareASecond * maxHealth - used),
                  std::max(0.0f, building.health - kFloor * maxHealth)});
    if (!(amount > 0.0f)) {
        return 0.0f;
    }
    used += amount;
    ApplyReflected(
        battle, ZarnHitBuilding,
        {.source = source, .target = raw.attacker, .damage = amount, .attacker = raw.target});
    return amount;
}

// Fires at or below the low health mark once the cooldown is over. The end of the proc covers the
// longer of its two durations, and `ZarnRouteAfterHit` reads it to raise the reflection.
void TryRouteProc(BattleState& battle, const ZarnRouteParams& route, Unit& hero) {
    const double now = battle.Time();
    const float maxHealth = std::max(1.0f, hero.MaxHealth());
    const bool isLow = hero.IsAlive() && hero.health <= maxHealth * route.lowHpPct;
    if (!isLow || now < hero.zarnRouteProcReady) {
        return;
    }
    hero.zarnRouteProcReady = now + route.procCd;
    hero.zarnRouteProcEnd = now + std::max(route.procSec, route.procInvulSec);
    ++battle.stats.zarnRouteProcs;
    if (route.procShieldPct > 0.0f) {
        // Keeps the stronger shield and does not add them up: 200 left against a new 150 stays
        // 200.
        hero.zarnShieldHp = std::max(hero.zarnShieldHp, maxHealth * route.procShieldPct);
        Prolong(hero.zarnShieldT, route.procSec);
    }
    if (route.procInvulSec > 0.0f) {
        hero.zarnRouteInvulEnd = now + route.procInvulSec;
    }
}

/// From a metal hero building onto the unit that hit it.
void ZarnReflectToUnit(BattleState& battle, const Hit& raw) {
    // This runs after the hit has landed, so either side may have fallen; then nothing is
    // reflected.
    if (!battle.Stands(raw.target) || !battle.Lives(raw.attacker)) {
        return;
    }
    const Building& building = battle._buildings[raw.target];
    const Unit& unit = battle._units[raw.attacker];
    if (const float amount = ReflectMetal(battle, raw, building, unit); amount > 0.0f) {
        // The last argument tells the direction: false from building to unit, true in
        // `ZarnReflectToBuilding`.
        Raise(battle.callbacks.reflectCallback, building.building.databaseID, unit.unit.databaseID,
              amount, false);
    }
}

/// From the metal hero onto the building that hit it.
void ZarnReflectToBuilding(BattleState& battle, const Hit& raw) {
    if (!battle.Lives(raw.target) || !battle.Stands(raw.attacker)) {
        return;
    }
    const Unit& unit = battle._units[raw.target];
    const Building& building = battle._buildings[raw.attacker];
    if (const float amount = ReflectMetal(battle, raw, unit, building); amount > 0.0f) {
        Raise(battle.callbacks.reflectCallback, unit.unit.databaseID, building.building.databaseID,
              amount, true);
    }
}

/// From a unit under the golden bell onto the building that hit it.
void ZarnAlahanReflect(BattleState& battle, const Hit& raw) {
    if (raw.damage <= 0.0f) {
        return;
    }
    const float amount =
        ReflectOntoAttacker(battle, raw, HeroRules::ZARN_ALAHAN_REFLECT, "A:", "REFLECT_ALAHAN");
    if (amount > 0.0f) {
        battle.stats.zarnAlahanReflect += amount;
        ++battle.stats.zarnAlahanReflectEvents;
        battle.RaiseEvent(HeroEvent::kBellReflection, raw.attacker, amount);
    }
}

/// What a hit sets off in a route hero: its proc at low health, then its reflection.
void ZarnRouteAfterHit(BattleState& battle, const ZarnRouteParams& route, const Hit& raw) {
    Unit& hero = battle._units[raw.target];
    TryRouteProc(battle, route, hero);
    // The proc was tried just before, so the very hit that sets it off can already reflect with
    // the added share.
    const float share =
        route.reflectPct + (battle.Time() < hero.zarnRouteProcEnd ? route.procReflectPct : 0.0f);
    if (share > 0.0f) {
        battle.stats.zarnRouteReflect +=
            ReflectOntoAttacker(battle, raw, share, "R:", "REFLECT_ROUTE");
    }
}

}  // namespace

// The order matters: traits, evasion, sect and route reductions, shield, revive guard, then
// health. A hit that is evaded, blocked, wholly absorbed or undone by the revive guard returns
// early, costs no health of its own and reflects nothing. `raw` holds the damage after traits but
// before the guards, and reflections are worked out from it.
void ZarnHitUnit(BattleState& battle, const Hit& hit) {
    Unit& unit = battle._units[hit.target];
    Hit raw = hit;
    raw.damage *= ZarnTraitIn(battle, hit.target);
    if (raw.damage > 0.0f && Avoids(battle, hit, raw.damage)) {
        return;
    }

    float damage = SectGuard(battle, unit.unit, raw.damage);
    const ZarnRouteParams* route = ZarnRouteOf(battle.switches, unit.unit);
    if (route != nullptr && !ZarnRouteIn(battle, *route, hit.target, hit.attacker, damage)) {
        return;
    }
    if (ShieldAbsorbs(battle, unit, damage) || ReviveGuardSaves(battle, hit.target, damage)) {
        return;
    }

    ZarnDmg(battle, hit.source, "->unit", damage, unit.health);
    unit.TakeDamage(damage);
    // The mark is set before the blast, so that a hit coming back to this unit during it cannot
    // set off a second one.
    if (!unit.IsAlive() && !unit.zarnBlown && unit.unit.id == Data::UnitID::phathanh) {
        unit.zarnBlown = true;
        ZarnTraitBlast(battle, hit.target);
    }

    if (unit.zarnAlahanT > 0.0) {
        ZarnAlahanReflect(battle, raw);
    }
    // Metal reflection tests for a direct hit here; the bell's and the route's leave that test to
    // `ReflectOntoAttacker`.
    if (hit.direct && ZarnKimUnit(battle.switches, unit.unit)) {
        ZarnReflectToBuilding(battle, raw);
    }
    if (route != nullptr) {
        ZarnRouteAfterHit(battle, *route, raw);
    }
}

// The attacker's bonus comes first, then the building's guard, the elements and the weapon's
// effect, each working on the result before it. With no valid attacker, only the guard applies.
// `raw` keeps the damage between bonus and guard for the metal reflection.
void ZarnHitBuilding(BattleState& battle, const Hit& hit) {
    Building& building = battle._buildings[hit.target];
    const Unit* attacker =
        InRange(hit.attacker, battle._units) ? &battle._units[hit.attacker] : nullptr;
    Hit raw = hit;
    if (attacker != nullptr) {
        raw.damage = SectBonus(battle, attacker->unit, hit.damage);
    }

    float damage = SectGuard(battle, building.building, raw.damage);
    if (attacker != nullptr) {
        damage = ElementsOnBuilding(battle, attacker->unit, hit.target, damage, hit.source);
        damage = ZarnWeaponFx(battle, hit.attacker, building, damage);
    }

    // Must come before `TakeDamage`, because it measures against the health that the building
    // still has.
    const float taken = ZarnDmg(battle, hit.source, VictimOf(building), damage, building.health);
    building.TakeDamage(damage, battle);
    // `taken` above 0 proves that the wall had health before this hit, so one that has already
    // fallen is not counted again.
    if (building.IsWall() && taken > 0.0f && !building.IsStanding()) {
        CountBrokenWall(battle);
    }

    if (attacker != nullptr && hit.direct && ZarnKimBld(battle.switches, building.building)) {
        // Set from the attacker itself, whatever the hit said, because `ReflectMetal` scales
        // ranged hits by `rangedMul`.
        raw.ranged = attacker->IsRanged();
        ZarnReflectToUnit(battle, raw);
    }
}

// Sums the hero's blows, lingering damage and reflections by their prefix. A key such as
// U:chuongmon->wall counts, while REFLECT_DAMAGE->unit does not, as that is damage a building sent
// back at a unit.
double HeroDealt(const Statistics& stats) {
    double total = 0.0;
    for (const auto& [blow, health] : stats.zarnDmg) {
        const bool isHeros = blow.starts_with("U:chuongmon") || blow.starts_with("U:dot") ||
                             blow.starts_with("REFLECT_");
        const bool counts = !blow.ends_with("->unit") && !blow.ends_with(kScenery);
        total += isHeros && counts ? health : 0.0;
    }
    return total;
}

// Takes the first building with the tag, and gives 0 when there is none. Health below 0 counts as
// 0, so a record of 500 with -20 left has lost 500, not 520.
double LostByMaster(const BattleState& battle) {
    const auto master =
        std::ranges::find(battle._buildings, Data::BuildingTag::kDefendingMaster,
                          [](const Building& placed) { return placed.building.zarnTag; });
    return master == battle._buildings.end()
               ? 0.0
               : static_cast<float>(master->building.health) - std::max(0.0f, master->health);
}

// `HeroDealt` matches the start of these keys, so a change to their form has to be made there too.
std::string ZarnUnitKey(const Data::Unit& unit) {
    return "U:" + Data::ToString(unit.id);
}

// The tags are asked before the id, so a tagged building is booked by its role whatever its id is.
std::string ZarnDefKey(const Data::Building& building) {
    if (building.zarnTag == Data::BuildingTag::kDefendingMaster) {
        return "D:character";
    }
    if (building.zarnTag == Data::BuildingTag::kGarrisonMaster) {
        return "D:garrison_melee";
    }
    if (building.id == Data::BuildingID::guard) {
        return "D:garrison_ranged";
    }
    return "D:" + Data::ToString(building.id);
}

}  // namespace Orvessa::Keepwright::Sim
