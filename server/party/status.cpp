/*
 * Builds the status a client sees of its party and sends it to one player or to all members. The
 * hours and the rejoin key go out even to a player without a party; the rest is filled in from the
 * party when there is one. Leaving goes through here too, so that those who remain get a fresh
 * status.
 */
#include "server/party/status.hpp"

#include "core/numbers.hpp"
#include "net/wire/message.hpp"
#include "server/accounts/account.hpp"
#include "server/party/rules.hpp"
#include "server/rooms/arranged.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void DescribeParty(Realm& realm, const Party& party, AccountId account, PartyStatus& status) {
    if (party.searchesSince) {
        // The same `searchesSince` means two things: in the hours of play the party is queued,
        // before them it is only registered.
        status.queued = status.window == PartyStatus::PLAYING;
        status.registered = !status.queued;
        status.waitSec = ToInt((realm.clock.Now() - *party.searchesSince).TotalSeconds());
    }
    // An unformed party shows its search alone; its id, leader and members stay out of the status.
    if (!party.isFormed) {
        return;
    }
    status.partyId = party.id;
    // Depends on the receiver, which is why each member gets a status of his own.
    status.leader = party.Leader() == account;
    for (const AccountId member : party.members) {
        status.members.push_back(
            {.name = NameOf(realm, member), .isLeader = member == party.Leader()});
    }
}

}  // namespace

void SendPartyStatus(Realm& realm, AccountId account) {
    const PartyRules& rules = PartyRulesOf(realm);
    PartyStatus status{
        .window = rules.WindowAt(realm.clock.Now()),
        .reg = rules.registers,
        .opn = rules.opens,
        .cls = rules.closes,
        .rejoinKey = realm.State<ArrangedMatches>().RejoinKeyOf(realm, account, "thuai")};
    if (const Party* party = realm.State<Parties>().Of(account)) {
        DescribeParty(realm, *party, account, status);
    }
    Packet message = MakeMessage(RequestsID::PARTY, PartyAnswer::STATUS);
    WritePartyStatus(message, status);
    realm.peers.Push(account, std::move(message));
}

void SendPartyStatus(Realm& realm, const Party& toAll) {
    for (const AccountId member : toAll.members) {
        SendPartyStatus(realm, member);
    }
}

void LeaveAndTell(Realm& realm, AccountId account) {
    Parties& parties = realm.State<Parties>();
    const Party* party = parties.Of(account);
    // Only the id is kept across `Leave`, since the party may be gone or changed afterwards. It is
    // then looked up again, and nobody is told when nothing is left.
    const int id = party != nullptr ? party->id : 0;
    parties.Leave(account);
    if (const Party* rest = parties.Find(id)) {
        SendPartyStatus(realm, *rest);
    }
}

}  // namespace Orvessa::Keepwright::Server
