// What a battle counts for screens, scenarios and balancing. Nothing here changes its course.
#pragma once

#include <array>
#include <string>

#include "core/ordered_map.hpp"
#include "sim/state/hero_rules.hpp"

namespace Orvessa::Keepwright::Sim {

// The defaults make a fresh object an empty tally. Nothing in these structs resets them, so an
// object used for a second battle carries the first one's counts along.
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
    // A float keeps about seven digits: once a sum reaches 16,777,216, adding 1.0 no longer
    // changes it. The double sums still would.
    float zarnManualDistance = 0.0f;
    int zarnDashes = 0;
    double zarnDashCellsTotal = 0.0;
    double zarnDashCellsMax = 0.0;
};

// Unlike the plain counters, the map and the string here allocate memory, and the log grows with
// each cast it records, so copying the statistics costs more the longer a battle runs.
struct CommandStatistics {
    OrderedMap<std::string, int> zarnRejects;  ///< by the reason's name
    /// "R<frame> " for a resolved cast and "N<frame>/<hit frame> " for an interrupted one.
    std::string zarnCastLog;
    // Indexed by hero slot, from 0 to kHeroSlots - 1. The braces zero the elements; without them
    // they would start undefined.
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
    /// The ledger: health really taken, by source and "->unit", "->bld" or "->wall".
    OrderedMap<std::string, double> zarnDmg;
    int zarnWallsBroken = 0;
    // Starts at -1, so that an unset value can be told from frame 0.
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

// Small shares add up here in double. Adding 0.1 a million times gives about 100,958 in float, but
// 100,000 to within a thousandth in double.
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

// Joins the groups by public inheritance, so code holding a Statistics reads a counter directly,
// as in `statistics.zarnCrits`, and a function that needs one group can take a reference to that
// base. A new counter's name must differ from those in the other groups: if two bases declare the
// same one, unqualified access to it is ambiguous and does not compile. Passing a Statistics by
// value to a parameter of a group's type copies that group alone, and what is counted there is
// lost to the whole.
struct Statistics : MovementStatistics,
                    CommandStatistics,
                    DamageStatistics,
                    StatusStatistics,
                    TraitStatistics,
                    BalanceStatistics {};

}  // namespace Orvessa::Keepwright::Sim
