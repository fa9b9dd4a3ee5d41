// How a battle tells the screens what happens. Any callback may be left empty, and none may change
// the battle. A 64-bit id is a `databaseID`; an int index is a place in the battle's lists.
#pragma once

#include <cstdint>
#include <functional>

#include "data/kinds.hpp"
#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

using AttackCallback = std::function<void(std::int64_t id, std::int64_t target)>;
using IndexCallback = std::function<void(std::int64_t id)>;
using FloatCallback = std::function<void(std::int64_t id, float value)>;
using DoubleCallback = std::function<void(std::int64_t id, double value)>;
using BlankCallback = std::function<void()>;
using Spawned = std::function<void(std::int64_t id)>;
/// `target` is on the town's grid, without the border.
using SpellSpawned =
    std::function<void(std::int64_t id, Data::SpellID kind, BattleVector2 target, float radius)>;
using ProjectileCallback = std::function<void(int id, BattleVector2 current, BattleVector2 target)>;

/// `phase` is a `CastPhase`. `point` is the direction for skills that are aimed by one.
using ZarnCastCallback = std::function<void(int slot, int phase, int reason, BattleVector2 origin,
                                            BattleVector2 point, int building)>;
/// `kind` is a `HeroEvent`.
using ZarnEventCallback = std::function<void(int kind, int index, float value)>;

struct BuildingCallbacks {
    AttackCallback attackCallback;
    DoubleCallback destroyCallback;  ///< with the building's share of the town
    FloatCallback damageCallback;
    BlankCallback starCallback;
};

struct UnitCallbacks {
    Spawned spawnCallback;
    AttackCallback attackCallback;  ///< a healer's target is 0
    IndexCallback dieCallback;
    FloatCallback damageCallback;
    FloatCallback healCallback;
    IndexCallback targetCallback;
};

struct SpellCallbacks {
    SpellSpawned spawnCallback;
    IndexCallback pulseCallback;
    IndexCallback doneCallback;
};

/// The callbacks that belong to no single building, unit or spell.
struct BattleCallbacks {
    ProjectileCallback projectileCallback;
    ZarnCastCallback zarnCastCallback;
    ZarnEventCallback zarnEventCallback;
    /// Every attack of the hero. `slot` is 0 for a basic one, else the built-in skill.
    std::function<void(std::int64_t hero, std::int64_t building, float damage, int slot,
                       float splash)>
        heroHitCallback;
    std::function<void(std::int64_t building, std::int64_t unit, float splash, int slot)>
        masterSkillCallback;
    /// A hero building's circular strike; `phase` is a `SlamPhase`.
    std::function<void(std::int64_t building, float x, float y, float radius, float delay,
                       int phase)>
        zarnSlamCallback;
    /// A hero building's other strikes; one of three circles comes three times, with `index` 0
    /// to 2.
    std::function<void(std::int64_t building, float x, float y, float fromX, float fromY,
                       float delay, int phase, int index)>
        zarnUltCallback;
    /// A spearman tried to break a wind-up.
    std::function<void(std::int64_t unit, std::int64_t building, bool broke)> zarnCanCallback;
    std::function<void(std::int64_t reflector, std::int64_t victim, float amount, bool toBuilding)>
        reflectCallback;
    /// `kind` is a `DotKind`.
    std::function<void(int building, float dealt, int kind)> zarnDotTickCallback;
};

/// Calls a callback if it is set.
template <class Callback, class... Arguments>
void Raise(const Callback& callback, const Arguments&... arguments) {
    if (callback) {
        callback(arguments...);
    }
}

}  // namespace Orvessa::Keepwright::Sim
