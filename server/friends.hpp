// The friendships, as the other topics see them.
#pragma once

#include <vector>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// In the order in which they became friends.
std::vector<AccountId> FriendsOf(Realm& realm, AccountId player);

}  // namespace Orvessa::Keepwright::Server
