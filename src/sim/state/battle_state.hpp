// Everything that a battle is. The steps of the simulation are functions over this.
#pragma once

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/date_time.hpp"
#include "core/ordered_map.hpp"
#include "data/army.hpp"
#include "data/battle_report.hpp"
#include "sim/paths/terrain.hpp"
#include "sim/state/building.hpp"
#include "sim/state/callbacks.hpp"
#include "sim/state/geometry.hpp"
#include "sim/state/hero_rules.hpp"
#include "sim/state/switches.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Sim {

/// A spell on the field.
struct Spell {
    Data::Spell spell;  ///< its `server` row is always filled
    SpellCallbacks callbacks;
    BattleVector2 position;
    bool done = false;
    int palsesDone = 0;  ///< pulses so far
    double palsesTimer = 0.0;

    const Data::ServerSpell& Row() const { return *spell.server; }
    BattleVector2 positionOnGrid() const { return WithoutBorder(position); }
    bool IsActive(Data::SpellID kind) const { return !done && spell.id == kind; }
    bool Covers(BattleVector2 point) const {
        return position.DistanceTo(point) <= Row().radius * kCell;
    }
};

enum class TargetType { unit, building };

/// A shot in flight. It always reaches the target that it was launched at.
struct Projectile {
    int id = 0;
    int target = -1;
    float damage = 0.0f;
    float splash = 0.0f;          ///< of a defence's shot, onto units
    float zarnUnitSplash = 0.0f;  ///< of a unit's shot, onto buildings
    float timer = 0.0f;           ///< seconds to impact
    TargetType type = TargetType::unit;
    bool heal = false;
    std::string zarnSrc;  ///< what the ledger books it under
    int zarnAtk = -1;     ///< the unit that shot it
    int zarnAtkBld = -1;  ///< or the building
    bool follow = true;
    BattleVector2 position;  ///< where it was launched
};

// ---- What a battle counts for screens, scenarios and balancing. Nothing of it changes the battle.

struct MovementStatistics {
    int idleUnitFrames = 0;
    int targetsAssigned = 0;
    int deadTargetsDropped = 0;
    int pathFailures = 0;
    int emptyPaths = 0;
    int wallGroupJoins = 0;
    int wallGroupRejections = 0;
    int breachChecks = 0;
    int breachRepaths = 0;

    int zarnHeroAutoTargets = 0;
    int zarnIntentArrivals = 0;
    int zarnBlockedSteps = 0;
    int escapeSteps = 0;  ///< out of a blocked cell
    float zarnManualDistance = 0.0f;
    int zarnDashes = 0;
    double zarnDashCellsTotal = 0.0;
    double zarnDashCellsMax = 0.0;
};

struct CommandStatistics {
    OrderedMap<std::string, int> zarnRejects;  ///< by the reason's name
    /// "R<frame> " for a resolved cast and "N<frame>/<hit frame> " for an interrupted one.
    std::string zarnCastLog;
    std::array<int, kHeroSlots> zarnCastsBySlot{};
    std::array<int, kHeroSlots> zarnHitsBySlot{};
    std::array<int, kHeroSlots> zarnAutoBySlot{};
    int zarnCastOk = 0;
    int zarnAutoCasts = 0;
    int zarnResolved = 0;
    int zarnCastHits = 0;
    int zarnIntStun = 0;  ///< casts interrupted
    int zarnIntDead = 0;
    int zarnRootSet = 0;
    int zarnBodyLockRetargets = 0;
    int zarnMoveCmds = 0;
    int zarnMoveToCmds = 0;
    int zarnAttackCmds = 0;
    int zarnModeSwitches = 0;
};

struct DamageStatistics {
    /// The ledger: health really taken, by source and "->unit", "->bld", "->wall" or "->scenery".
    OrderedMap<std::string, double> zarnDmg;
    int zarnWallsBroken = 0;
    int zarnFirstWallBreakFrame = -1;

    int zarnHeroHits = 0;
    int zarnHeroSkillHits = 0;
    int zarnHeroSkill2Hits = 0;
    float zarnHeroDamage = 0.0f;
    double zarnHeroSkillDamage = 0.0;
    int zarnCrits = 0;
    int zarnGearRolls = 0;
    int zarnGearCrits = 0;
    int zarnGearDodges = 0;
    float zarnGearDodged = 0.0f;
    int zarnWeaponFxHits = 0;

    double zarnElemDeltaAtk = 0.0;
    double zarnElemDeltaDef = 0.0;
    int zarnElemAdvHits = 0;
    double zarnElemAdvDelta = 0.0;
    int zarnElemDisHits = 0;
    double zarnElemDisDelta = 0.0;

    float zarnMasterDamage = 0.0f;
    int zarnMasterSkillHits = 0;
    int zarnMasterSkill2Hits = 0;
    int zarnSlamCount = 0;
    int zarnSlamHits = 0;
    int zarnCanCount = 0;  ///< tries to break a wind-up
    int zarnCanBreak = 0;
};

struct StatusStatistics {
    int zarnDotApplied = 0;
    int zarnStunApplied = 0;
    int zarnWeakApplied = 0;
    int zarnRootApplied = 0;
    int zarnSlowApplied = 0;
    int zarnBuffApplied = 0;
    int zarnMoveBuffApplied = 0;
    int zarnShieldApplied = 0;
    int zarnAlahanApplied = 0;
    int zarnEvadeApplied = 0;
    int zarnManaRestored = 0;
    int zarnAutoTriggers = 0;  ///< automatic heals
    int zarnRevived = 0;
    int zarnEvadeCount = 0;

    float zarnEvaded = 0.0f;
    float zarnDotDamage = 0.0f;
    float zarnShieldAbsorbed = 0.0f;
    float zarnHealDone = 0.0f;
    float zarnAuraRegen = 0.0f;
    float zarnLifestealHeal = 0.0f;   ///< stays 0: a skill's `lifestealPct` heals nothing
    double zarnAlahanResisted = 0.0;  ///< seconds
};

struct TraitStatistics {
    int zarnTraitShield = 0;
    int zarnTraitCharges = 0;
    int zarnTraitBackstabs = 0;
    int zarnTraitAura = 0;
    int zarnTraitVolley = 0;
    int zarnTraitHorde = 0;
    int zarnTraitPierce = 0;
    int zarnTraitBlasts = 0;
    int zarnTraitSplashHits = 0;
    int zarnTraitThrust = 0;
};

struct BalanceStatistics {
    double zarnKimMitigated = 0.0;
    double zarnTvMitigated = 0.0;
    double zarnTvBonusDealt = 0.0;
    double zarnRouteDmgDelta = 0.0;
    double zarnRouteMitigated = 0.0;
    double zarnRouteResisted = 0.0;
    double zarnRouteReflect = 0.0;
    double zarnRouteInvulBlocked = 0.0;
    int zarnRouteProcs = 0;

    double zarnReflectDealt = 0.0;
    double zarnReflectClipped = 0.0;
    int zarnReflectEvents = 0;
    int zarnReflectKills = 0;
    double zarnAlahanReflect = 0.0;
    int zarnAlahanReflectEvents = 0;
};

struct Statistics : MovementStatistics,
                    CommandStatistics,
                    DamageStatistics,
                    StatusStatistics,
                    TraitStatistics,
                    BalanceStatistics {};

// ---- The battle

/// The length of a frame as the timers see it: a little over 0.05.
inline constexpr double kFrameSeconds = Data::battleFrameRate;

/// The hero's commands and casts on their way through the battle.
struct HeroQueues {
    std::vector<Data::ZarnCmd> zarnCmds;  ///< for the next frame
    std::vector<ZarnPending> zarnPending;
    std::vector<CastAck> zarnAcks;  ///< the battle screen empties it after every frame
    bool zarnAutoEval = false;      ///< an automatic cast is being tried

    std::vector<int> zarnLastHits;  ///< the buildings that the last cast hit, if it was a line
    float zarnLastDmg = 0.0f;       ///< the damage of the last cast
    std::vector<ZarnElemHit> zarnElemHits;  ///< the element feedback empties it
};

/// How much each reflector has sent back in its current second.
struct ReflectionWindows {
    struct Window {
        double zarnReflWinT = 0.0;  ///< battle time at which it opened
        float zarnReflWinV = 0.0f;  ///< reflected since
    };

    std::unordered_map<std::string, Window> byKey;
    bool zarnInReflect = false;  ///< a reflected hit is being applied; they never chain
};

/// Buildings, units and spells are never removed: an index is an identity for the whole battle.
struct BattleState : Score, HeroQueues {
    std::int64_t id = 0;  ///< these four are only carried for the screens
    std::int64_t defender = 0;
    std::int64_t attacker = 0;
    DateTime baseTime;

    int frameCount = 0;
    float duration = Data::battleDuration;
    bool end = false;  ///< the screen sets these three; after the end nothing is deployed
    bool surrender = false;
    int surrenderFrame = 0;

    std::vector<Building> _buildings;
    std::vector<int> targetable;  ///< the buildings that units seek out: no walls, traps or scenery
    std::vector<Unit> _units;
    std::vector<Spell> _spells;
    std::vector<Unit> _unitsToAdd;  ///< they enter with the next frame, last first
    std::vector<Spell> _spellsToAdd;
    std::vector<Projectile> projectiles;
    int projectileCount = 0;  ///< the last id issued
    int unitsDeployed = 0;    ///< housing space

    Terrain terrain;
    ReflectionWindows reflections;
    Switches switches;
    BattleCallbacks callbacks;
    Statistics stats;

    /// Seconds of battle so far.
    float Time() const { return Data::battleFrameRate * static_cast<float>(frameCount); }

    /// The first unit with skill slots, dead or alive; -1 when there is none.
    int ZarnHeroIndex() const {
        for (int index = 0; index < Count(_units); ++index) {
            if (_units[index].ZarnHasSlots()) {
                return index;
            }
        }
        return -1;
    }

    // `Stands` and `Lives` take any index.
    bool Stands(int building) const {
        return InRange(building, _buildings) && _buildings[building].IsStanding();
    }
    bool Lives(int unit) const { return InRange(unit, _units) && _units[unit].IsAlive(); }

    void RaiseEvent(int kind, int index, float value) const {
        Raise(callbacks.zarnEventCallback, kind, index, value);
    }
};

}  // namespace Orvessa::Keepwright::Sim
