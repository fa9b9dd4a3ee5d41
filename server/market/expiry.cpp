/*
 * Gives back what lies in expired deals: the item of a listing as a withdrawal, the deposit of a
 * request as a refund.
 */
#include "server/market/expiry.hpp"

#include "server/ledger/holds.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void ReturnAll(Realm& realm, const std::vector<Row>& expired, Cause cause) {
    for (const Row& row : expired) {
        Return(realm, row.Long("hold"), cause);
    }
}

}  // namespace

void EndExpired(Realm& realm) {
    // One time for both queries; a deal that expires exactly now is included.
    const DateTime now = realm.clock.Now();
    ReturnAll(realm, realm.db.Rows("SELECT hold FROM listings WHERE expires <= ?", now),
              Cause::withdrawal);
    ReturnAll(realm, realm.db.Rows("SELECT hold FROM buy_requests WHERE expires <= ?", now),
              Cause::refund);
}

}  // namespace Orvessa::Keepwright::Server
