// The numbers of troops and spells, level by level.
#pragma once

#include <optional>

#include "data/army.hpp"
#include "data/initialization_data.hpp"
#include "server/frame/realm.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// A troop at level 1.
struct TroopStats {
    int health = 0;
    int housing = 1;
    int seconds = 0;  ///< of training
    int elixir = 0;
    float damage = 0.0f;
    float attackRange = 0.0f;  ///< 0 is melee
    float attackSpeed = 1.0f;
    float moveSpeed = 1.0f;
    float splashRange = 0.0f;
    Data::TargetPriority priority = Data::TargetPriority::all;
    float priorityMultiplier = 1.0f;
};
RECORD(TroopStats, health, housing, seconds, elixir, damage, attackRange, attackSpeed, moveSpeed,
       splashRange, priority, priorityMultiplier);

struct TroopKind {
    Data::UnitID id = Data::UnitID::barbarian;
    /// Only for the kinds that `Data::ZarnTroopDef` lacks. The client's sheets show that table's
    /// numbers, and for the others the same as these.
    std::optional<TroopStats> stats;
    float shotSpeed = 0.0f;
    std::optional<Goods> learning;  ///< the price; none for a kind that needs no learning
    double researchFactor = 1.0;    ///< on the price of research
    std::string role;               ///< what it is for, in a line that fits below its name
};
RECORD(TroopKind, id, stats, shotSpeed, learning, researchFactor, role);

struct SpellKind {
    Data::SpellID id = Data::SpellID::lightning;
    GoodsCurve cost;
    int seconds = 0;
    int housing = 1;
    float radius = 0.0f;
    int pulses = 0;
    float pulseSeconds = 0.0f;
    Curve value;
    Curve secondValue;
};
RECORD(SpellKind, id, cost, seconds, housing, radius, pulses, pulseSeconds, value, secondValue);

struct TroopCount {
    Data::UnitID id = Data::UnitID::barbarian;
    int count = 0;
};
RECORD(TroopCount, id, count);

/// server/tables/army.json.
struct ArmyRules {
    Curve health;             ///< the factor on a troop's health
    Curve damage;             ///< on its damage: the troops' sheets show 8.5 % more with each level
    Curve price;              ///< on the price of training
    GoodsCurve researchCost;  ///< of reaching a level
    Curve researchSeconds;
    Curve researchXp;
    std::vector<TroopCount> startingTroops;
    std::vector<TroopKind> troops;
    std::vector<SpellKind> spells;
};
RECORD(ArmyRules, health, damage, price, researchCost, researchSeconds, researchXp, startingTroops,
       troops, spells);

const ArmyRules& ArmyRulesOf(Realm& realm);

// Null for a kind that the table lacks.
const TroopKind* FindTroopKind(Realm& realm, Data::UnitID id);
const SpellKind* FindSpellKind(Realm& realm, Data::SpellID id);

// These throw for a kind that the table lacks.
Data::ServerUnit TroopRow(Realm& realm, Data::UnitID id, int level);
Data::ServerSpell SpellRow(Realm& realm, Data::SpellID id, int level);
/// A trained troop of nobody, ready for a battle.
Data::Unit TroopRecord(Realm& realm, Data::UnitID id, int level);

}  // namespace Orvessa::Keepwright::Server
