/*
 * Ties the computer players to the realm with two seeds and three repeating jobs. The seeds are
 * tested at every run of a job, so planting one starts or stops the work while the jobs stay in
 * place.
 */
#include "server/ledger/orders.hpp"
#include "server/market/partners.hpp"
#include "server/merchants/customers.hpp"
#include "server/merchants/stock.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenSteps = 1.0;
constexpr double kSecondsBetweenRounds = 5.0;
constexpr double kSecondsBetweenDeliveries = 60.0;

/// Work of a world that has its market and was not stilled.
std::function<void(Realm&)> WhileLively(void (*work)(Realm&)) {
    return [work](Realm& realm) {
        if (realm.seeds.IsPlanted("stalls") && !realm.seeds.IsPlanted("quiet")) {
            TellingOwners(realm, [&] { work(realm); });
        }
    };
}

void MeetAndTrade(Realm& realm) {
    // Filled only while empty, and before the trades are continued.
    std::set<AccountId>& there = realm.State<Company>().bots;
    if (there.empty()) {
        const std::vector<AccountId> traders = TradersOnline(realm);
        there.insert(traders.begin(), traders.end());
    }
    ContinueTrades(realm);
}

}  // namespace

void InstallMerchants(Realm& realm) {
    realm.seeds.Add(
        "stalls",
        [](Realm& seeded) {
            // The bots come first: Restock draws its traders from them and does nothing when there
            // are none.
            seeded.seeds.Plant("bots");
            Restock(seeded);
        },
        Seeds::Of::World);
    // Does nothing when planted; WhileLively only asks whether it is.
    realm.seeds.Add("quiet", [](Realm&) {}, Seeds::Of::World);
    realm.jobs.Every(kSecondsBetweenSteps, WhileLively(MeetAndTrade));
    realm.jobs.Every(kSecondsBetweenRounds, WhileLively(ServeCustomers));
    realm.jobs.Every(kSecondsBetweenDeliveries, WhileLively(Restock));
}

}  // namespace Orvessa::Keepwright::Server
