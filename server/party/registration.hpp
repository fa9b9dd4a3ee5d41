// The requests of a queue in which people register for an event of the day.
#pragma once

#include "server/accounts/account.hpp"
#include "server/party/operations.hpp"

namespace Orvessa::Keepwright::Server {

/// Gives the queue at `realm.State<Queue>()` its clock and its requests, which are numbered from
/// `first`: the status, to register, to cancel, and to practise.
template <class Queue>
void InstallRegistration(Realm& realm, std::int32_t first) {
    constexpr double kGap = 1.0;  // seconds
    auto route = [&realm, next = first](auto act) mutable {
        realm.State<PartyOperations>().byNumber[next++] = [act](Request& request) {
            act(request.realm.State<Queue>(), request.realm, request.account);
        };
    };
    route([](Queue& queue, Realm& realm, AccountId account) { queue.SendStatus(realm, account); });
    route([](Queue& queue, Realm& realm, AccountId account) {
        queue.Register(realm, account);
        queue.SendStatus(realm, account);
    });
    route([](Queue& queue, Realm& realm, AccountId account) {
        queue.Cancel(account);
        queue.SendStatus(realm, account);
    });
    route([](Queue& queue, Realm& realm, AccountId account) { queue.Practise(realm, account); });
    realm.jobs.Every(kGap, [](Realm& realm) { realm.State<Queue>().Advance(realm); });
    realm.State<AccountEvents>().deleting.Add(
        [](Realm& realm, AccountId account) { realm.State<Queue>().Cancel(account); });
}

}  // namespace Orvessa::Keepwright::Server
