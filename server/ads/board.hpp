// The notice board as players see it: when they look, and when they hear of a new ad unasked.
#pragma once

#include "data/market_state.hpp"
#include "server/ads/ads.hpp"

namespace Orvessa::Keepwright::Server {

/// Which ads a player looks at.
struct BoardFilter {
    std::string category;  ///< empty for all
    std::string query;     ///< part of the item's or the seller's name
    int page = 0;
};

ZarnRaoState BoardFor(Realm& realm, AccountId player, const BoardFilter& filter);

/// Tells everyone online but its author; those who watch the item are told so.
void AnnounceAd(Realm& realm, const Ad& ad);

/// Each ad crosses everybody's screen once.
void RunTicker(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
