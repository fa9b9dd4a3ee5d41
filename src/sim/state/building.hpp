// One of the defender's buildings in a battle, and what all of them amount to.
#pragma once

#include "data/building.hpp"
#include "data/kinds.hpp"
#include "sim/state/callbacks.hpp"

namespace Orvessa::Keepwright::Sim {

/// How much of the town has fallen, and what the attacker gets for it.
struct Score {
    double percentage = 0.0;  ///< destroyed share of the town, 0 to 1
    bool townhallDestroyed = false;
    bool fiftyPercentDestroyed = false;
    bool completelyDestroyed = false;
    int winTrophies = 0;  ///< set from the server's answer to the start
    int loseTrophies = 0;

    int stars() const { return townhallDestroyed + fiftyPercentDestroyed + completelyDestroyed; }

    /// One star already wins all the trophies; two round them down to an even number.
    int GetTrophies() const;
};

struct LootedResources {
    int lootedGold = 0;
    int lootedElixir = 0;
    int lootedDark = 0;
    int lootableGold = 0;
    int lootableElixir = 0;
    int lootableDark = 0;

    bool operator==(const LootedResources&) const = default;
};

struct BattleState;

/// What skills and weapons have laid on a building. Timers are seconds left.
struct BuildingStatuses {
    double zarnSlow = 0.0;
    double zarnStunT = 0.0;
    double zarnRootT = 0.0;
    double zarnWeakT = 0.0;
    float zarnWeakPct = 0.0f;  ///< a fraction

    double zarnDotT = 0.0;     ///< damage over time
    double zarnDotTick = 0.0;  ///< time toward its next tick
    float zarnDotDps = 0.0f;
    int zarnDotKind = 0;
    int zarnDotHero = -1;  ///< the unit that is credited with it
};

/// What a hero building, which walks and fights like a unit, has besides.
struct MasterState {
    BattleVector2 zarnHome;
    bool zarnMoving = false;
    double zarnSkillTimer = 0.0;  ///< time since each skill, and since the last slam
    double zarnSkill2Timer = 0.0;
    double zarnSlamTimer = 0.0;

    double zarnSlamT = 0.0;     ///< wind-up time left
    BattleVector2 zarnSlamPos;  ///< the points aimed at
    BattleVector2 zarnSlamPos2;
    BattleVector2 zarnSlamPos3;
    BattleVector2 zarnSlamFrom;  ///< its own centre at the wind-up
};

struct Building : BuildingStatuses, MasterState {
    float health = 0.0f;
    int target = -1;  ///< a unit index
    double attackTimer = 0.0;
    double percentage = 0.0;  ///< its share of the town
    BattleVector2 worldCenterPosition;

    int lootGoldStorage = 0;  ///< what can be looted
    int lootElixirStorage = 0;
    int lootDarkStorage = 0;
    int lootedGold = 0;
    int lootedElixir = 0;
    int lootedDark = 0;

    Data::Building building;  ///< in battle cells; its `health` is the maximum
    BuildingCallbacks callbacks;

    bool IsStanding() const { return health > 0.0f; }
    bool IsWall() const { return building.id == Data::BuildingID::wall; }
    bool IsStandingWall() const { return IsStanding() && IsWall(); }
    float MaxHealth() const { return static_cast<float>(building.health); }
    BattleVector2Int Origin() const { return {building.x, building.y}; }

    /// A hero building: the defender's hero or a melee garrison.
    bool IsZarnMaster() const {
        return building.zarnTag == Data::BuildingTag::kDefendingMaster ||
               building.zarnTag == Data::BuildingTag::kGarrisonMaster;
    }

    /// Takes its health, share and place from the record.
    void Initialize();

    /// Gives up loot with its health. When it falls, its cells are freed and the score rises.
    void TakeDamage(float damage, BattleState& battle);
};

/// False for decorations, obstacles and traps.
constexpr bool IsBuildingCanBeAttacked(Data::BuildingID kind) {
    return kind < Data::BuildingID::decoration || kind > Data::BuildingID::skeletontrap;
}

constexpr bool ZarnIsDefense(Data::BuildingID kind) {
    using enum Data::BuildingID;
    return (kind >= cannon && kind <= wizardtower) ||
           (kind >= hiddentesla && kind <= infernotower) || kind == guard;
}

/// The town hall, the mines and the storages.
constexpr bool IsResourceBuilding(Data::BuildingID kind) {
    return kind >= Data::BuildingID::townhall && kind <= Data::BuildingID::darkelixirstorage;
}

}  // namespace Orvessa::Keepwright::Sim
