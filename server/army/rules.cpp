/*
 * Turns the army table into the numbers for one kind at one level. Base values come from the kind
 * and are multiplied by factors that depend on the level and are shared by the troops. TroopRow
 * and SpellRow build the rows handed out at sign-in, and StartResearch also takes its price and
 * time from TroopRow. TroopRecord builds a single finished troop with its fighting values.
 */
#include "server/army/rules.hpp"

#include <stdexcept>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/troop_tables.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Turns a failed lookup into an exception that names the id, so the row builders can work with
// references.
template <class Kind, class Id>
const Kind& Require(const Kind* kind, Id id) {
    if (!kind) {
        throw std::runtime_error("army.json has no numbers for " + Data::ToString(id));
    }
    return *kind;
}

TroopStats StatsOf(const TroopKind& kind) {
    // Stats given in the rules win as a whole. There is no mixing with the shown definition field
    // by field.
    if (kind.stats) {
        return *kind.stats;
    }
    const Data::ZarnSiegeDef& shown = Require(Data::ZarnTroopDef(kind.id), kind.id);
    return {.health = shown.health,
            .housing = shown.housing,
            .seconds = shown.trainTime,
            .elixir = shown.reqElixir,
            .damage = shown.damage,
            .attackRange = shown.attackRange,
            .attackSpeed = shown.attackSpeed,
            .moveSpeed = shown.moveSpeed,
            .splashRange = shown.splashRange,
            .priority = Data::ParseEnum<Data::TargetPriority>(shown.targetPriority).value(),
            .priorityMultiplier = shown.priorityMultiplier};
}

/// Troop and spell rows have the same fields for it.
template <class LevelRow>
void FillResearch(LevelRow& row, const ArmyRules& rules, double factor) {
    // The row's level must be set before this call. The cost is that of reaching this level, not
    // of leaving it.
    const Goods cost = rules.researchCost.At(row.level);
    // The factor scales the price alone: 1000 gold at 1.5 becomes 1500, while time and experience
    // stay the same.
    row.researchGold = RoundToInt(cost.gold * factor);
    row.researchElixir = RoundToInt(cost.elixir * factor);
    row.researchTime = WholeAt(rules.researchSeconds, row.level);
    row.researchXp = WholeAt(rules.researchXp, row.level);
}

}  // namespace

const ArmyRules& ArmyRulesOf(Realm& realm) {
    return realm.tables.Get<ArmyRules>("army");
}

// Null for a kind the rules do not list. StartResearch answers that with a status, while the row
// builders throw through Require.
const TroopKind* FindTroopKind(Realm& realm, Data::UnitID id) {
    return FindById(ArmyRulesOf(realm).troops, id);
}

const SpellKind* FindSpellKind(Realm& realm, Data::SpellID id) {
    return FindById(ArmyRulesOf(realm).spells, id);
}

Data::ServerUnit TroopRow(Realm& realm, Data::UnitID id, int level) {
    const ArmyRules& rules = ArmyRulesOf(realm);
    const TroopKind& kind = Require(FindTroopKind(realm, id), id);
    const TroopStats stats = StatsOf(kind);
    // Price and health grow with the level. Training time and housing are the same at each level.
    Data::ServerUnit row{.id = id,
                         .level = level,
                         .requiredElixir = RoundToInt(stats.elixir * ValueAt(rules.price, level)),
                         .trainTime = stats.seconds,
                         .health = RoundToInt(stats.health * ValueAt(rules.health, level)),
                         .housing = stats.housing};
    FillResearch(row, rules, kind.researchFactor);
    return row;
}

Data::ServerSpell SpellRow(Realm& realm, Data::SpellID id, int level) {
    const SpellKind& kind = Require(FindSpellKind(realm, id), id);
    const Goods cost = kind.cost.At(level);
    // Levels from 1 to kTopLevel keep the ids apart. If kTopLevel were 10, kind 2 would take 21 to
    // 30 and kind 3 would begin at 31.
    Data::ServerSpell row{.databaseID = static_cast<int>(id) * kTopLevel + level,
                          .id = id,
                          .level = level,
                          .requiredGold = cost.gold,
                          .requiredElixir = cost.elixir,
                          .requiredGems = cost.gems,
                          .requiredDarkElixir = cost.dark,
                          .brewTime = kind.seconds,
                          .housing = kind.housing,
                          .radius = kind.radius,
                          .pulsesCount = kind.pulses,
                          .pulsesDuration = kind.pulseSeconds,
                          .pulsesValue = static_cast<float>(ValueAt(kind.value, level)),
                          .pulsesValue2 = static_cast<float>(ValueAt(kind.secondValue, level))};
    // Spells have no factor of their own and pay the shared research price as it is.
    FillResearch(row, ArmyRulesOf(realm), 1.0);
    return row;
}

Data::Unit TroopRecord(Realm& realm, Data::UnitID id, int level) {
    const TroopKind& kind = Require(FindTroopKind(realm, id), id);
    const TroopStats stats = StatsOf(kind);
    const ArmyRules& rules = ArmyRulesOf(realm);
    // Trained time equals the full training time, in line with the trained and ready flags. Health
    // is rounded as in TroopRow, so both agree for a level, while damage keeps its fraction.
    return {.id = id,
            .level = level,
            .hosing = stats.housing,
            .trained = true,
            .ready = true,
            .health = RoundToInt(stats.health * ValueAt(rules.health, level)),
            .trainTime = stats.seconds,
            .trainedTime = static_cast<float>(stats.seconds),
            .moveSpeed = stats.moveSpeed,
            .attackSpeed = stats.attackSpeed,
            .attackRange = stats.attackRange,
            .damage = stats.damage * static_cast<float>(ValueAt(rules.damage, level)),
            .splashRange = stats.splashRange,
            .rangedSpeed = kind.shotSpeed,
            .priority = stats.priority,
            .priorityMultiplier = stats.priorityMultiplier};
}

}  // namespace Orvessa::Keepwright::Server
