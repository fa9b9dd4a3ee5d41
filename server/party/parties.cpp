#include "server/party/parties.hpp"

#include "core/lookup.hpp"
#include "net/wire/rooms/party.hpp"

namespace Orvessa::Keepwright::Server {

bool Party::IsFull() const {
    return std::ssize(members) >= kPartySize;
}

Party* Parties::Of(AccountId account) {
    return FindWhere(parties_,
                     [account](const Party& party) { return Includes(party.members, account); });
}

Party* Parties::Find(int id) {
    return FindById(parties_, id);
}

Party& Parties::Join(AccountId account) {
    if (Party* own = Of(account)) {
        return *own;
    }
    return parties_.emplace_back(Party{.id = ++lastId_, .members = {account}});
}

void Parties::Join(AccountId account, Party& party) {
    Leave(account);
    party.members.push_back(account);
    party.invited.erase(account);
}

void Parties::Leave(AccountId account) {
    Party* party = Of(account);
    if (party == nullptr) {
        return;
    }
    std::erase(party->members, account);
    if (party->members.empty()) {
        parties_.remove_if([party](const Party& other) { return &other == party; });
    }
}

std::vector<AccountId> Parties::AwayFor(const Realm& realm, double seconds) {
    std::map<AccountId, DateTime> awaySince;
    std::vector<AccountId> away;
    for (const Party& party : parties_) {
        for (const AccountId member : party.members) {
            if (realm.peers.IsOnline(member)) {
                continue;
            }
            const auto known = awaySince_.find(member);
            const DateTime since = known != awaySince_.end() ? known->second : realm.clock.Now();
            awaySince[member] = since;
            if ((realm.clock.Now() - since).TotalSeconds() >= seconds) {
                away.push_back(member);
            }
        }
    }
    awaySince_ = std::move(awaySince);
    return away;
}

}  // namespace Orvessa::Keepwright::Server
