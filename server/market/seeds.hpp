// Players for tests of the market, trade, the forge and the shops.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// "trader" is a veteran with goods to sell, stones for the forge and a new month card, but no
/// market building yet; "clanmate" has shared the clan of the seed "clanwar" for long enough to
/// make gifts; "shopper" has five ingots left and a mine that will be under construction for hours.
void AddMarketSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
