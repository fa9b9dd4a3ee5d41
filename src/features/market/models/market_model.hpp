// Listings and buy requests.
#pragma once

#include "data/market/market_state.hpp"
#include "features/market/models/deal_model.hpp"

namespace Orvessa::Keepwright {

struct MarketDesk {
    std::string cat = "vukhi";  ///< the category on view

    std::int64_t selItem = 0;  ///< to sell: an item of the bag
    std::string sellCur = "bac";
    std::int64_t sellPrice = 100;

    std::string reqCat = "vukhi";  ///< to ask for: a kind from the catalogue
    std::string reqKey;
    std::string reqCur = "bac";
    std::int64_t reqPrice = 100;
    int reqPage = 0;
};

class MarketModel : public DealModel<ZarnMarketState, MarketDesk> {
public:
    MarketModel() : DealModel(RequestsID::MARKET, "[MARKET]") {}

    /// Each call is an order of its own; see `MarketOperation` for the three strings.
    void Send(MarketOperation operation, std::string_view a = "", std::string_view b = "",
              std::string_view c = "") const;
    /// Asks for the category on view, and for the catalogue if there is none yet.
    void SendView() const;
    void OnPacket(ZarnMarketState answer);

    /// The key itself for a category without a name.
    std::string CatName(std::string_view category) const;
    /// The name of the category at that place of the list.
    std::string CatNameAt(std::size_t index) const;
    /// Null for a kind that is not in the catalogue.
    const ZarnCatalogEntry* FindKind(std::string_view key) const;
    /// All kinds, for an empty category.
    std::vector<ZarnCatalogEntry> KindsOf(std::string_view category) const;
};

}  // namespace Orvessa::Keepwright
