// Players for tests of the market, trade and the forge.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// "trader" is a veteran with goods to sell and stones for the forge, but no market building yet;
/// "clanmate" has shared the clan of the seed "clanwar" for long enough to make gifts.
void AddMarketSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
