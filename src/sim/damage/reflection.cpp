/*
 * Sends part of a hit back at the one who dealt it, for the metal set in both directions and for a
 * unit's two further effects onto a building. Each path derives an amount from the raw damage,
 * trims it by a budget for the current second and by a health floor, and deals the rest through
 * the ordinary hit functions. Those budgets live in `battle.reflections`, beside a flag that is up
 * during the nested hit; while it is up both reflecting routines give 0, so a reflection cannot
 * set off another. The statistics book the amount sent, not the health the victim then lost.
 */
#include "sim/damage/reflection.hpp"

#include <algorithm>

#include "sim/damage/statuses.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// What the key has reflected in its current second.
float& UsedThisSecond(BattleState& battle, std::string_view prefix, int index) {
    const double now = battle.Time();
    // The prefix keeps budgets apart: "u7" and "b7" are the metal budgets of unit 7 and building
    // 7, while "A:7" and "R:7" are two separate ones that building 7 has as a victim.
    const auto [entry, isNew] =
        battle.reflections.byKey.try_emplace(std::string(prefix) + std::to_string(index));
    ReflectionWindows::Window& window = entry->second;
    // The window starts with a hit, not on a whole second. One opened at 3.5 still counts at 4.25
    // and is replaced, with its use back at zero, by a hit at 4.5 or later.
    if (isNew || now - window.zarnReflWinT >= 1.0) {
        window = {.zarnReflWinT = now};
    }
    return window.zarnReflWinV;
}

// The destructor lowers the flag however `apply` is left. It sets false instead of restoring an
// earlier value, so these calls must not nest; both callers test the flag first.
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
    // With a cap of 0.1, 1000 maximum health and 80 already used, 20 is left: a wish for 50 gets
    // 20, and 30 is booked as clipped. The clamp at 0 covers a budget that is already overdrawn.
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
    constexpr bool kToBuilding = std::is_same_v<Victim, Building>;
    // `zarnKim` has to be set by the time a hit gets here.
    const ZarnKimParams& metal = *battle.switches.zarnKim;
    if (battle.reflections.zarnInReflect || metal.reflectPct <= 0.0f) {
        return 0.0f;
    }
    const float wanted = metal.reflectPct * raw.damage * (raw.ranged ? metal.rangedMul : 1.0f);
    float& used = UsedThisSecond(battle, kToBuilding ? "u" : "b", raw.target);
    const float allowed = ZarnReflectBudget(battle, used, reflector.MaxHealth(), wanted);
    // The floor trims after the budget was charged, so what it cuts off still counts as used, and
    // is not booked as clipped. With a floor of 0.2, a victim at 120 of 500 health can lose 20 at
    // most.
    const float amount =
        std::min(allowed, std::max(0.0f, victim.health - metal.floorPct * victim.MaxHealth()));
    if (amount <= 0.0f) {
        return 0.0f;
    }
    // This must come before the hit, because `victim` refers to the live record whose health the
    // hit lowers. The amount can reach the full health when `floorPct` is 0.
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
    // The smallest of three limits wins. For a building at 400 of 1000 health with 45 used this
    // second, a share of 40 is cut to 15 by the budget of 60, while the floor would have allowed
    // 150.
    const float amount =
        std::min({share * raw.damage, std::max(0.0f, kShareASecond * maxHealth - used),
                  std::max(0.0f, building.health - kFloor * maxHealth)});
    // The negated comparison turns away NaN as well as zero and negative amounts.
    if (!(amount > 0.0f)) {
        return 0.0f;
    }
    // Unlike the metal budget, this one is charged only with what remains after the floor.
    used += amount;
    ApplyReflected(
        battle, ZarnHitBuilding,
        {.source = source, .target = raw.attacker, .damage = amount, .attacker = raw.target});
    return amount;
}

// The cooldown runs from the start of the proc, not from its end. With `procSec` 4 and
// `procInvulSec` 1.5, a proc at 10 sets the end to 14 and the invulnerability to 11.5. A hero who
// is already dead gets none of it.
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
        // A larger shield that is still up is kept; the two are not added.
        hero.zarnShieldHp = std::max(hero.zarnShieldHp, maxHealth * route.procShieldPct);
        Prolong(hero.zarnShieldT, route.procSec);
    }
    if (route.procInvulSec > 0.0f) {
        hero.zarnRouteInvulEnd = now + route.procInvulSec;
    }
}

}  // namespace

void ZarnReflectToUnit(BattleState& battle, const Hit& raw) {
    if (!battle.Stands(raw.target) || !battle.Lives(raw.attacker)) {
        return;
    }
    const Building& building = battle._buildings[raw.target];
    const Unit& unit = battle._units[raw.attacker];
    if (const float amount = ReflectMetal(battle, raw, building, unit); amount > 0.0f) {
        Raise(battle.callbacks.reflectCallback, building.building.databaseID, unit.unit.databaseID,
              amount, false);
    }
}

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

// Nothing here looks at `zarnAlahanT`, so the caller decides whether the unit is under the bell.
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

void ZarnRouteAfterHit(BattleState& battle, const ZarnRouteParams& route, const Hit& raw) {
    Unit& hero = battle._units[raw.target];
    // The proc comes first so that the very hit that brings the hero low is already reflected with
    // `procReflectPct` added: 0.1 and 0.2 make a share of 0.3.
    TryRouteProc(battle, route, hero);
    const float share =
        route.reflectPct + (battle.Time() < hero.zarnRouteProcEnd ? route.procReflectPct : 0.0f);
    if (share > 0.0f) {
        battle.stats.zarnRouteReflect +=
            ReflectOntoAttacker(battle, raw, share, "R:", "REFLECT_ROUTE");
    }
}

}  // namespace Orvessa::Keepwright::Sim
