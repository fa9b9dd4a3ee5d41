/*
 * Runs the timed effects on buildings and units, one frame at a time. The frame tick handles the
 * buildings first, counting down their timers and dealing damage over time, and then the units
 * with their timers and auras. A damaging aura never hits by itself: its pulse lays damage over
 * time on the buildings in reach, which the building loop of later frames turns into hits. The
 * other functions lay or weigh single effects, and share the same timer fields.
 */
#include "sim/damage/statuses.hpp"

#include "sim/damage/hits.hpp"
#include "sim/paths/routes.hpp"
#include "sim/step/unit_step.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr float kDotPeriod = 0.5f;
// The due marks lie a millionth below their periods, so that rounding in the summed frame times
// cannot push a tick into the next frame. The whole period is then subtracted, which carries the
// remainder over and keeps the average rate.
constexpr double kDotDue = 0.499999;
constexpr double kAuraPeriod = 1.0;
constexpr double kAuraDue = 0.999999;
/// Longer than the aura's period, so that a building inside it suffers without gaps.
constexpr float kAuraDotSeconds = 1.5f;

std::string DotSource(int kind) {
    const char* name = kind == DotKind::kWind ? "wind" : kind == DotKind::kBurn ? "burn" : "poison";
    return std::string("U:dot") + name;
}

// At most one tick falls in a frame. After a frame of 1.2 seconds, 0.7 stays in `zarnDotTick`, and
// the next frame ticks again if the effect is still running.
void TickDamageOverTime(BattleState& battle, int index, double dt) {
    Building& building = battle._buildings[index];
    building.zarnDotT -= dt;
    building.zarnDotTick += dt;
    if (building.zarnDotTick >= kDotDue) {
        building.zarnDotTick -= kDotPeriod;
        const double before = building.health;
        // `Hit` holds only a view of the source. The temporary string lives until this call
        // returns, so the view must not be kept longer.
        ZarnHitBuilding(battle, {.source = DotSource(building.zarnDotKind),
                                 .target = index,
                                 .damage = building.zarnDotDps * kDotPeriod,
                                 .attacker = building.zarnDotHero});
        // The loss is measured from the health, since the hit may take less than the damage asked
        // for.
        const auto dealt = static_cast<float>(std::max(0.0, before - building.health));
        battle.stats.zarnDotDamage += dealt;
        Raise(battle.callbacks.zarnDotTickCallback, index, dealt, building.zarnDotKind);
    }
    // The rate must be cleared here because `LayDamageOverTime` keeps the larger one; otherwise a
    // strong effect that has run out would lend its rate to the next weak one. This follows the
    // tick, so an effect can still hit in the frame in which it ends.
    if (building.zarnDotT <= 0.0) {
        building.zarnDotDps = 0.0f;
        building.zarnDotTick = 0.0;
    }
}

void TickUnitTimers(Unit& unit, double dt) {
    if (unit.zarnShieldT > 0.0) {
        unit.zarnShieldT -= dt;
        if (unit.zarnShieldT <= 0.0) {
            unit.zarnShieldHp = 0.0f;
        }
    }
    // Cleansing is repeated in every frame of the evasion, so a status laid meanwhile is removed
    // at the next tick.
    if (unit.zarnEvadeT > 0.0) {
        unit.Cleanse();
        unit.zarnEvadeT -= dt;
    }
    CountDown(unit.zarnAlahanT, dt);
    CountDown(unit.zarnReviveT, dt);
    CountDown(unit.zarnMoveBuffT, dt);
}

void PulseAuraDamage(BattleState& battle, int source) {
    const Unit& unit = battle._units[source];
    // The aura's figure is a percent of the unit's damage: 10 percent of 200 gives 20 a second,
    // which is 10 a tick.
    const DamageOverTime poison{
        .perSecond = GetUnitDamage(battle, unit) * unit.unit.zarnAuraDotPct / 100.0f,
        .seconds = kAuraDotSeconds,
        .hero = source};
    for (int index = 0; index < Count(battle._buildings); ++index) {
        Building& building = battle._buildings[index];
        if (building.IsStanding() && !building.IsWall() &&
            ZarnReachTo(unit, building) <= unit.unit.zarnAuraRadius) {
            // Read before the effect is laid, which sets the timer. Only a building that was not
            // suffering yet counts as newly poisoned; the refresh at each later pulse does not.
            const bool isNew = building.zarnDotT <= 0.0;
            LayDamageOverTime(building, poison);
            if (isNew) {
                ++battle.stats.zarnDotApplied;
                battle.RaiseEvent(HeroEvent::kPoison, index, kAuraDotSeconds);
            }
        }
    }
}

void PulseAuraRegeneration(BattleState& battle, int source) {
    const Unit& unit = battle._units[source];
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& ally = battle._units[index];
        if (ally.IsHurt() && (index == source || ally.position.DistanceTo(unit.position) <=
                                                     unit.unit.zarnAuraRadius)) {
            const float amount = HealByPercent(battle, ally, unit.unit.zarnAuraRegenPct);
            battle.stats.zarnAuraRegen += amount;
            battle.RaiseEvent(HeroEvent::kAuraRegen, index, amount);
        }
    }
}

void TickAura(BattleState& battle, int index, double dt) {
    Unit& unit = battle._units[index];
    const bool damages = unit.unit.zarnAuraDotPct > 0.0f;
    const bool heals = unit.unit.zarnAuraRegenPct > 0.0f;
    if (!unit.IsAlive() || (!damages && !heals)) {
        return;
    }
    unit.zarnAuraTick += dt;
    if (unit.zarnAuraTick < kAuraDue) {
        return;
    }
    unit.zarnAuraTick -= kAuraPeriod;
    if (damages) {
        PulseAuraDamage(battle, index);
    }
    if (heals) {
        PulseAuraRegeneration(battle, index);
    }
}

}  // namespace

// Laying 10 a second for 3 seconds over 30 a second with 1 second left gives 30 a second for 3
// seconds, all of it credited to the newcomer.
void LayDamageOverTime(Building& building, const DamageOverTime& effect) {
    building.zarnDotDps = std::max(building.zarnDotDps, effect.perSecond);
    Prolong(building.zarnDotT, effect.seconds);
    building.zarnDotKind = effect.kind;
    building.zarnDotHero = effect.hero;
}

bool CanGainHealth(const BattleState& battle, const Unit& unit) {
    return battle.switches.mendedFallsAndHeals ? unit.IsAlive() && unit.health < unit.HealableTo()
                                               : unit.IsHurt();
}

float HealByPercent(BattleState& battle, Unit& unit, float percent) {
    // The request is capped at the missing health: 5 percent of 1000 is 50, but a unit that lacks
    // 20 asks for 20. The statistic takes what `Heal` reports.
    const float gained =
        unit.Heal(std::min(percent * unit.MaxHealth() / 100.0f, unit.MaxHealth() - unit.health));
    battle.stats.zarnHealDone += gained;
    return gained;
}

float ZarnWeakMul(const Building& building) {
    // `zarnWeakPct` is a fraction, not a percent: 0.3 gives a factor of 0.7, and 1 or more gives
    // 0.
    return building.zarnWeakT > 0.0 ? std::max(0.0f, 1.0f - building.zarnWeakPct) : 1.0f;
}

// Each call under the bell books the seconds it removed, so call it once for each status laid.
double ZarnStatusSec(BattleState& battle, const Unit& unit, double seconds) {
    constexpr double kResisted = HeroRules::ZARN_ALAHAN_RESIST;
    if (seconds > 0.0 && unit.zarnAlahanT > 0.0) {
        battle.stats.zarnAlahanResisted += seconds * kResisted;
        return seconds * (1.0 - kResisted);
    }
    return seconds;
}

void ZarnStatusTick(BattleState& battle, double dt) {
    for (int index = 0; index < Count(battle._buildings); ++index) {
        Building& building = battle._buildings[index];
        CountDown(building.zarnStunT, dt);
        CountDown(building.zarnRootT, dt);
        CountDown(building.zarnWeakT, dt);
        // A fallen building's effect is frozen, not cleared, while its other timers run on.
        if (building.zarnDotT > 0.0 && building.IsStanding()) {
            TickDamageOverTime(battle, index, dt);
        }
    }
    for (int index = 0; index < Count(battle._units); ++index) {
        TickUnitTimers(battle._units[index], dt);
        TickAura(battle, index, dt);
    }
}

}  // namespace Orvessa::Keepwright::Sim
