// The notice board as one player sees it.
#pragma once

#include "data/market/ads_state.hpp"
#include "server/ads/ads.hpp"

namespace Orvessa::Keepwright::Server {

ZarnRaoPost DescribeAd(Realm& realm, AccountId player, const Ad& ad);

/// Which ads a player looks at.
struct BoardFilter {
    std::string category;  ///< empty for all
    std::string query;     ///< part of the item's or the seller's name
    int page = 0;
};

ZarnRaoState BoardFor(Realm& realm, AccountId player, const BoardFilter& filter);

}  // namespace Orvessa::Keepwright::Server
