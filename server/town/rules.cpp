/*
 * Looks up the town's numbers in the realm's tables and derives those that are not written there,
 * such as a row's database id or the xp of a level. KindOf and TownRulesOf hand out references
 * rather than copies. BuildingRows goes over the same kinds and has RowOf flatten each level into
 * a row.
 */
#include "server/town/rules.hpp"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

const std::vector<BuildingKind>& AllKinds(Realm& realm) {
    return realm.tables.Get<std::vector<BuildingKind>>("buildings");
}

Data::ServerBuilding RowOf(const BuildingKind& kind, int level) {
    const Goods cost = kind.cost.At(level);
    const Goods holds = kind.holds.At(level);
    // The database id is unique while levels run from 1 to kTopLevel: were that 10, kind 3 would
    // end at 40 and kind 4 begin at 41. The row has a single capacity, so the largest of the
    // housing and the holds goes there.
    return {
        .id = Data::ToString(kind.id),
        .level = level,
        .databaseID = static_cast<int>(kind.id) * kTopLevel + level,
        .requiredGold = cost.gold,
        .requiredElixir = cost.elixir,
        .requiredGems = cost.gems,
        .requiredDarkElixir = cost.dark,
        .columns = WholeAt(kind.side, level),
        .rows = WholeAt(kind.side, level),
        .buildTime = WholeAt(kind.seconds, level),
        .gainedXp = kind.Xp(level),
        .health = WholeAt(kind.health, level),
        .damage = static_cast<float>(WholeAt(kind.weapon.damage, level)),
        .speed = kind.weapon.seconds,
        .capacity = std::max({WholeAt(kind.housing, level), holds.gold, holds.elixir, holds.dark})};
}

}  // namespace

// Falls through to dark even for a kind that holds nothing, so the answer has a meaning only for a
// mine.
int Goods::* BuildingKind::Product() const {
    if (!holds.gold.empty()) {
        return &Goods::gold;
    }
    return holds.elixir.empty() ? &Goods::dark : &Goods::elixir;
}

int BuildingKind::Xp(int level) const {
    constexpr double kXpPerRootSecond = 3.0;
    // A level of 3600 seconds has a root of 60 and gives 180 xp. Four times the work gives only
    // twice the xp.
    return RoundToInt(kXpPerRootSecond * std::sqrt(WholeAt(seconds, level)));
}

const TownRules& TownRulesOf(Realm& realm) {
    return realm.tables.Get<TownRules>("town");
}

const BuildingKind& KindOf(Realm& realm, Data::BuildingID id) {
    const std::vector<BuildingKind>& kinds = AllKinds(realm);
    const auto kind = std::ranges::find(kinds, id, &BuildingKind::id);
    if (kind == kinds.end()) {
        throw std::runtime_error("buildings.json has no " + Data::ToString(id));
    }
    return *kind;
}

std::vector<Data::ServerBuilding> BuildingRows(Realm& realm) {
    std::vector<Data::ServerBuilding> rows;
    for (const BuildingKind& kind : AllKinds(realm)) {
        for (int level = 1; level <= kind.levels; ++level) {
            rows.push_back(RowOf(kind, level));
        }
    }
    return rows;
}

}  // namespace Orvessa::Keepwright::Server
