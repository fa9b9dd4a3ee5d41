// The market's numbers and categories.
#pragma once

#include "server/hero/items.hpp"
#include "server/town/goods.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

inline constexpr std::string_view kManualCategory = "bikip";
inline constexpr std::string_view kSupplyCategory = "vatpham";

struct MarketCategory {
    std::string id;
    std::string name;
    std::vector<std::string> slots;  ///< of the gear in it
};
RECORD(MarketCategory, id, name, slots);

/// server/tables/market.json.
struct MarketRules {
    int feePercent = 0;  ///< that the seller pays, here and in trades and offers
    int clanHours = 0;   ///< after which clan mates make gifts, and deal without that fee
    int listHours = 0;   ///< how long a listing or a buy request stays
    int viewPerCategory = 0;
    int refreshSeconds = 0;
    int refreshKnb = 0;
    Curve requests;  ///< the most that a player has, by the level of the market building
    std::vector<MarketCategory> categories;
};
RECORD(MarketRules, feePercent, clanHours, listHours, viewPerCategory, refreshSeconds, refreshKnb,
       requests, categories);

const MarketRules& MarketRulesOf(Realm& realm);
const std::string& CategoryOf(Realm& realm, const ItemKind& kind);

/// Every kind that may change hands, the cheapest first within its category.
std::vector<const ItemKind*> TradedKinds(Realm& realm);

/// The level of the market building; 0 without one, and then the player neither buys nor sells.
inline int MarketLevel(Realm& realm, AccountId account) {
    return LoadTown(realm, account).LevelOf(Data::BuildingID::cho);
}

/// The most listings that a player has with a market building of this level, as its upgrade says.
inline int MostListings(Realm& realm, int level) {
    return level > 0 ? WholeAt(KindOf(realm, Data::BuildingID::cho).housing, level) : 0;
}

}  // namespace Orvessa::Keepwright::Server
