// One of the attacker's units in a battle.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "data/army.hpp"
#include "sim/paths/terrain.hpp"
#include "sim/state/callbacks.hpp"
#include "sim/state/hero_rules.hpp"

namespace Orvessa::Keepwright::Sim {

/// A building that a unit might attack.
struct TargetCandidate {
    int building = -1;
    float distance = 0.0f;
};
using TargetList = std::vector<TargetCandidate>;

/// What a unit remembers of its own attacks and routes.
struct UnitMemory {
    int zarnLastTarget = -1;
    int zarnShots = 0;
    BattleVector2 zarnAtkFrom;  ///< where it last attacked from
    bool zarnAtkFromSet = false;
    bool zarnBlown = false;       ///< its death blast has gone off
    double zarnSkillTimer = 0.0;  ///< time since each built-in skill
    double zarnSkill2Timer = 0.0;
    int zarnCanFrame = -100000;  ///< when it last broke a wind-up
    int zarnChaseX = -9999;      ///< the cell of the hero building that it last planned for
    int zarnChaseY = -9999;
    int zarnSeenBlocked = -1;  ///< the number of blocked tiles when it last looked
};

/// What skills have laid on a unit. Timers are seconds left.
struct UnitStatuses {
    double zarnStun = 0.0;
    double zarnRoot = 0.0;
    double zarnSlow = 0.0;

    double zarnBuffT = 0.0;
    float zarnBuffPct = 0.0f;  ///< fractions, like `zarnMoveBuffPct`
    float zarnHastePct = 0.0f;
    double zarnMoveBuffT = 0.0;
    float zarnMoveBuffPct = 0.0f;

    double zarnReviveT = 0.0;
    float zarnRevivePct = 0.0f;  ///< 0 to 100
    double zarnAlahanT = 0.0;    ///< the golden bell
    double zarnEvadeT = 0.0;
    double zarnShieldT = 0.0;
    float zarnShieldHp = 0.0f;
    double zarnAuraTick = 0.0;  ///< time toward the next pulse of its own aura

    double zarnRouteProcReady = 0.0;  ///< battle times
    double zarnRouteProcEnd = -1.0;
    double zarnRouteInvulEnd = -1.0;

    void Cleanse() {
        zarnStun = 0.0;
        zarnRoot = 0.0;
        zarnSlow = 0.0;
    }
};

/// The hero's skills, and what casting them does to its body.
struct HeroSkillState {
    bool zarnInit = false;                           ///< its timers have started
    std::array<double, kHeroSlots> zarnSlotTimer{};  ///< time since each slot's cast
    std::array<bool, kHeroSlots> zarnAutoOn{};
    int zarnAutoLast = -9999;  ///< frame of the last automatic cast
    float zarnResource = 0.0f;
    double zarnAutoHealT = 0.0;

    double zarnCastLock = 0.0;  ///< seconds left
    double zarnBodyLock = 0.0;
    double zarnDashT = 0.0;
    double zarnDashDur = 0.0;  ///< positive while a dash runs
    BattleVector2 zarnDashFrom;
    BattleVector2 zarnDashTo;
};

/// What the player has told the hero to do.
struct HeroOrders {
    bool zarnManual = false;
    float zarnDirX = 0.0f;  ///< the joystick: unit length or zero
    float zarnDirY = 0.0f;

    bool zarnHasGoal = false;
    float zarnGoalX = 0.0f;
    float zarnGoalY = 0.0f;
    std::vector<BattleVector2> zarnWay;  ///< waypoints before the goal

    int zarnIntentB = -1;  ///< the building to attack
    int zarnAtkLeft = -1;  ///< hits left to make on it; -1 is unlimited
    bool zarnStopAfterHit = false;

    void Steer(BattleVector2 direction) {
        zarnDirX = direction.x;
        zarnDirY = direction.y;
    }
};

struct Unit : UnitMemory, UnitStatuses, HeroSkillState, HeroOrders {
    float health = 0.0f;
    BattleVector2 position;
    int target = -1;      ///< a building index; for a healer, a unit index
    int mainTarget = -1;  ///< the building for which it breaks a wall
    double attackTimer = 0.0;
    bool moving = false;

    Data::Unit unit;  ///< its `health` is the maximum
    UnitCallbacks callbacks;

    std::optional<Path> path;
    double pathTime = 0.0;
    double pathTraveledTime = 0.0;
    TargetList resourceTargets;
    TargetList defenceTargets;
    TargetList otherTargets;

    bool IsAlive() const { return health > 0.0f; }
    float MaxHealth() const { return static_cast<float>(unit.health); }
    /// A hero that entered wounded is never healed above that.
    float HealableTo() const;
    bool IsHurt() const { return IsAlive() && health < MaxHealth(); }
    bool IsFlying() const { return unit.movement == Data::UnitMoveType::fly; }
    bool IsGround() const { return unit.movement == Data::UnitMoveType::ground; }
    bool IsBurrowing() const { return unit.movement == Data::UnitMoveType::underground && path; }
    bool IsRanged() const { return unit.attackRange > 0.0f && unit.rangedSpeed > 0.0f; }
    /// True for the hero.
    bool ZarnHasSlots() const { return !unit.zarnSlots.empty(); }
    BattleVector2 positionOnGrid() const { return WithoutBorder(position); }
    BattleVector2Int Cell() const { return WorldToGridPosition(position); }

    /// Puts it on the centre of a battle cell, with the health that it starts with.
    void Initialize(BattleVector2Int cell);
    void TakeDamage(float damage);
    /// Gives what it gained. The dead stay dead.
    float Heal(float amount);

    /// The other targets, then the resources, then the defences.
    TargetList GetAllTargets() const;
    /// Its first hit comes as soon as it arrives.
    void AssignTarget(int building, Path route);
    void AssignHealerTarget(int patient, float distance);
    void StartPath(Path route);
    /// Drops its path and stands still.
    void Halt();
    /// Halts, and forgets its target.
    void Disengage();
};

}  // namespace Orvessa::Keepwright::Sim
