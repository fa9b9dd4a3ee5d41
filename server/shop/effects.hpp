// What a good of the premium shop does.
#pragma once

#include "server/shop/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// Gives why it cannot be done now, or nothing when it is done.
std::string Deliver(Realm& realm, AccountId player, const PremiumGood& good);

}  // namespace Orvessa::Keepwright::Server
