/*
 * Reads the market's table and sorts item kinds by it. CategoryOf places a kind in one of the
 * table's categories, and TradedKinds lists what may be traded.
 */
#include "server/market/rules.hpp"

#include <algorithm>

#include "core/lookup.hpp"

namespace Orvessa::Keepwright::Server {

const MarketRules& MarketRulesOf(Realm& realm) {
    return realm.tables.Get<MarketRules>("market");
}

const std::string& CategoryOf(Realm& realm, const ItemKind& kind) {
    const std::vector<MarketCategory>& categories = MarketRulesOf(realm).categories;
    // The table has to contain both fixed categories and one that covers the slot of any gear
    // passed in, because the lookup results are dereferenced directly. If two categories name a
    // slot, the first wins.
    if (!kind.IsGear()) {
        return FindById(categories, kind.teaches != nullptr ? kManualCategory : kSupplyCategory)
            ->id;
    }
    const auto category = std::ranges::find_if(categories, [&](const MarketCategory& other) {
        return std::ranges::count(other.slots, kind.family->slot) > 0;
    });
    return category->id;
}

std::vector<const ItemKind*> TradedKinds(Realm& realm) {
    std::vector<const ItemKind*> kinds;
    for (const ItemKind* kind : AllItemKinds(realm)) {
        if (MayChangeHands(kind->key)) {
            kinds.push_back(kind);
        }
    }
    // One sort over all kinds also leaves each category cheapest first once the list is split;
    // equal prices keep their earlier order.
    std::ranges::stable_sort(kinds, {}, &ItemKind::price);
    return kinds;
}

}  // namespace Orvessa::Keepwright::Server
