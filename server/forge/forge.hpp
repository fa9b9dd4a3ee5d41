// Enhancing gear, drawing its lines anew, and merging stones.
#pragma once

#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// An order that was carried out may still have failed for want of luck.
struct ForgeResult : OrderResult {
    bool success = false;
    int plusBefore = 0;
    int plusAfter = 0;
};

/// `stones` is such as "1:3,4:2": three of level 1 and two of level 4.
ForgeResult Enhance(Realm& realm, AccountId player, std::int64_t itemId, std::string_view stones,
                    bool withCharm);

/// Draws one line of the item anew.
ForgeResult Wash(Realm& realm, AccountId player, std::int64_t itemId, int line, int tier);

enum class StoneKind { Forge, Wash };

/// Several merges one after another, for as long as stones and silver last.
ForgeResult Merge(Realm& realm, AccountId player, StoneKind kind, int level, int times);

}  // namespace Orvessa::Keepwright::Server
