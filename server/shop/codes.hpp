// Gift codes. Each pays an account once.
#pragma once

#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// What became of a code.
struct Redemption {
    bool ok = false;
    std::string message;
    std::string code;
    std::string reward;
    int knb = 0;
};
RECORD(Redemption, ok, message, code, reward, knb);

Redemption RedeemGiftCode(Realm& realm, AccountId player, std::string_view typed);

void AddCodeSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
