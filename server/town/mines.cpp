/*
 * Takes goods out of the mines and the stock, and speeds mines up for gems. The functions change
 * the Town in place and do not move its time forward, so they work with the produce and the time
 * it holds on entry.
 */
#include "server/town/mines.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/economy.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

TownBuilding* FindMine(Town& town, std::int64_t id) {
    TownBuilding* building = town.Find(id);
    return building && KindOf(town.realm, building->kind).IsMine() ? building : nullptr;
}

}  // namespace

Goods Collect(Town& town, std::int64_t id) {
    TownBuilding* mine = FindMine(town, id);
    if (!mine) {
        return {};
    }
    const auto product = KindOf(town.realm, mine->kind).Product();
    Goods waiting;
    waiting.*product = FloorToInt(mine->produce);
    const Goods collected = town.Grant(waiting);
    // Only what Grant took leaves the mine: with 12.7 waiting and room for 10, 2.7 stays, fraction
    // included.
    mine->produce -= collected.*product;
    return collected;
}

bool Boost(Town& town, std::int64_t id) {
    TownBuilding* mine = FindMine(town, id);
    // An absent boostEnd compares as less than any time. Spend comes last, so that gems go only
    // when the other tests have passed.
    if (!mine || mine->level < 1 || mine->boostEnd > town.time ||
        !town.Spend({.gems = Data::GetBoostResourcesCost(mine->kind, mine->level)})) {
        return false;
    }
    mine->boostEnd = town.time.AddSeconds(TownRulesOf(town.realm).boostSeconds);
    return true;
}

Goods Plunder(Town& town, std::int64_t id, const Goods& loot) {
    Goods taken;
    if (TownBuilding* mine = FindMine(town, id)) {
        const auto product = KindOf(town.realm, mine->kind).Product();
        // Loot below 0 counts as 0, and no more than the whole units waiting can be taken.
        taken.*product = std::clamp(loot.*product, 0, FloorToInt(mine->produce));
        mine->produce -= taken.*product;
        return taken;
    }
    for (const auto currency : kStoredGoods) {
        taken.*currency = std::clamp(loot.*currency, 0, town.stock.*currency);
    }
    town.stock = town.stock - taken;
    return taken;
}

}  // namespace Orvessa::Keepwright::Server
