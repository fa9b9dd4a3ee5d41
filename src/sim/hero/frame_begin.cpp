/*
 * Runs the hero layer's work at the start of a frame. Living units with slots advance their
 * timers, mana, dash and automatic heal first, so that the commands and casts settled afterwards
 * see this frame's values and position. Slot timers count up as time since the last cast, while
 * locks and statuses count down. Pending casts are examined after the commands, so whatever those
 * leave in the list is looked at in the same frame.
 */
#include "sim/hero/frame_begin.hpp"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

#include "sim/damage/statuses.hpp"
#include "sim/hero/aim.hpp"
#include "sim/hero/auto_cast.hpp"
#include "sim/hero/casting.hpp"
#include "sim/hero/commands.hpp"
#include "sim/hero/movement.hpp"
#include "sim/hero/skill_resolution.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// Every slot starts ready.
void StartTimers(Unit& hero) {
    hero.zarnInit = true;
    for (int slot = 0; const Data::ZarnHeroSlot* skill = SlotOf(hero, slot); ++slot) {
        // The timer holds the time since the last cast, so a full cooldown's worth means ready.
        hero.zarnSlotTimer[slot] = skill->cooldown;
        hero.zarnAutoOn[slot] = skill->autoCast;
    }
    hero.zarnResource = hero.unit.zarnResourceMax;
}

void TryAutoHeal(BattleState& battle, int index) {
    Unit& hero = battle._units[index];
    const Data::Unit& gear = hero.unit;
    // The threshold is a share and the heal a percentage: with 1000 full health, 0.3 and 20, a
    // hero under 300 health gains 200. The wait restarts only when a heal happens.
    if (gear.zarnAutoHealPct > 0.0f && hero.zarnAutoHealT <= 0.0 &&
        hero.health < gear.zarnAutoHealBelow * hero.MaxHealth() && CanGainHealth(battle, hero)) {
        const float gained = hero.Heal(gear.zarnAutoHealPct * hero.MaxHealth() / 100.0f);
        hero.zarnAutoHealT = gear.zarnAutoHealCd;
        ++battle.stats.zarnAutoTriggers;
        battle.stats.zarnHealDone += gained;
        battle.RaiseEvent(HeroEvent::kAutoHeal, index, gained);
    }
}

void AdvanceHero(BattleState& battle, int index) {
    Unit& hero = battle._units[index];
    if (!hero.zarnInit) {
        StartTimers(hero);
    }
    for (double& sinceCast : hero.zarnSlotTimer) {
        sinceCast += kFrameSeconds;
    }
    const float regained = Data::battleFrameRate * hero.unit.zarnResourceRegen;
    hero.zarnResource = std::min(hero.unit.zarnResourceMax, hero.zarnResource + regained);
    for (double* timer : {&hero.zarnCastLock, &hero.zarnBodyLock, &hero.zarnStun, &hero.zarnRoot,
                          &hero.zarnSlow, &hero.zarnAutoHealT}) {
        CountDown(*timer, kFrameSeconds);
    }
    // The dash moves the hero before commands and casts run, so they work from the new position.
    AdvanceDash(hero, kFrameSeconds);
    TryAutoHeal(battle, index);
}

void ApplyCommands(BattleState& battle) {
    // The exchange empties the queue before the first command runs, so each one is applied once
    // and anything queued meanwhile waits for the next frame.
    for (const Data::ZarnCmd& command : std::exchange(battle.zarnCmds, {})) {
        const int verdict = ZarnApply(battle, command);
        // Only casts are acknowledged, refused ones included. The cooldown is read after the
        // command has been applied.
        if (command.type == Data::ZarnCmdType::kCast) {
            battle.zarnAcks.push_back(
                {.seq = command.seq,
                 .slot = command.slot,
                 .result = verdict,
                 .cooldownMs = RoundToInt(ZarnCooldownLeft(battle, command.slot) * 1000.0f),
                 .frame = battle.frameCount + 1});
        }
    }
}

void AddToCastLog(BattleState& battle, const std::string& entry) {
    constexpr std::size_t kFull = 600;
    // The limit is checked before appending, so the last entry is kept whole and may carry the log
    // past it.
    if (battle.stats.zarnCastLog.size() < kFull) {
        battle.stats.zarnCastLog += entry;
    }
}

bool IsInterrupted(const BattleState& battle, const ZarnPending& cast) {
    // With the switch off nothing is interrupted here; ZarnResolve then drops the cast of a dead
    // hero by itself.
    return battle.switches.ZARN_CASTINT &&
           (!battle.Lives(cast.hero) || battle._units[cast.hero].zarnStun > 0.0);
}

void Interrupt(BattleState& battle, const ZarnPending& cast) {
    if (battle.Lives(cast.hero)) {
        ++battle.stats.zarnIntStun;
        // The cast is gone, so a stunned hero must not stay locked for the rest of it.
        battle._units[cast.hero].zarnCastLock = 0.0;
    } else {
        ++battle.stats.zarnIntDead;
    }
    AddToCastLog(battle, fmt::format("N{}/{} ", battle.frameCount, cast.hitFrame));
    ReportCast(battle, cast, CastPhase::kRefused, HeroRules::ZARN_REJ_INTERRUPT, cast.building);
}

/// The latest cast first.
void SettlePendingCasts(BattleState& battle) {
    std::vector<ZarnPending>& pending = battle.zarnPending;
    // Going from the back keeps the lower indices valid when an entry is erased.
    for (int index = Count(pending) - 1; index >= 0; --index) {
        // A copy, because Interrupt still needs the cast after its entry has been erased.
        const ZarnPending cast = pending[index];
        if (IsInterrupted(battle, cast)) {
            pending.erase(pending.begin() + index);
            Interrupt(battle, cast);
        } else if (battle.frameCount + 1 >= cast.hitFrame) {
            // The frame being begun counts as frameCount + 1: a cast with hitFrame 50 lands while
            // the counter still shows 49.
            ZarnResolve(battle, cast);
            pending.erase(pending.begin() + index);
            ++battle.stats.zarnResolved;
            AddToCastLog(battle, fmt::format("R{} ", battle.frameCount));
        }
    }
}

}  // namespace

void ZarnBeginFrame(BattleState& battle) {
    for (int index = 0; index < Count(battle._units); ++index) {
        Unit& unit = battle._units[index];
        if (unit.ZarnHasSlots() && unit.IsAlive()) {
            AdvanceHero(battle, index);
        }
        // Runs for units without slots and for dead ones too, unlike the timers in AdvanceHero.
        CountDown(unit.zarnBuffT, kFrameSeconds);
    }
    for (Building& building : battle._buildings) {
        CountDown(building.zarnSlow, kFrameSeconds);
    }
    ZarnStatusTick(battle, kFrameSeconds);
    ApplyCommands(battle);
    SettlePendingCasts(battle);
    ZarnAutoCast(battle);
}

}  // namespace Orvessa::Keepwright::Sim
