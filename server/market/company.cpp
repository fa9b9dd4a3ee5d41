/*
 * Lists connected accounts first and then the bots, each account once and without account 0: peers
 * 7, 0, 7 with bots 7 and 9 give 7, 9.
 */
#include "server/market/company.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {

std::vector<AccountId> PlayersThere(Realm& realm) {
    std::vector<AccountId> accounts;
    const auto add = [&](AccountId account) {
        if (account != 0 && std::ranges::count(accounts, account) == 0) {
            accounts.push_back(account);
        }
    };
    for (const auto& [id, peer] : realm.peers.All()) {
        add(peer.signIn.account);
    }
    std::ranges::for_each(realm.State<Company>().bots, add);
    return accounts;
}

}  // namespace Orvessa::Keepwright::Server
