/*
 * Sets up the journal, then the holds, then the orders, on one shared realm.
 */
#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

void InstallLedger(Realm& realm) {
    InstallJournal(realm);
    InstallHolds(realm);
    InstallOrders(realm);
}

}  // namespace Orvessa::Keepwright::Server
