/*
 * Keeps the parties, their invitations and their members' absences, and tells clients about them.
 * Parties holds the state in memory and sends nothing itself; the free functions change it and
 * then push fresh statuses to those concerned. A player is in one party at most, the first member
 * leads, and a party without members is removed at once. Since leaving can destroy a party,
 * whatever is needed from it has to be read beforehand.
 */
#include "server/party/parties.hpp"

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "net/wire/message.hpp"
#include "server/accounts/account.hpp"
#include "server/party/matches.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/arranged.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The search is described for a lone player too, but id, leader and members only for a formed
// party.
void DescribeParty(Realm& realm, const Party& party, AccountId account, PartyStatus& status) {
    if (party.searchesSince) {
        // The same searchesSince means queued while matches are played and registered in any other
        // window.
        status.queued = status.window == PartyStatus::PLAYING;
        status.registered = !status.queued;
        status.waitSec = ToInt((realm.clock.Now() - *party.searchesSince).TotalSeconds());
    }
    if (!party.isFormed) {
        return;
    }
    status.partyId = party.id;
    status.leader = party.Leader() == account;
    for (const AccountId member : party.members) {
        status.members.push_back(
            {.name = NameOf(realm, member), .isLeader = member == party.Leader()});
    }
}

/// The newest that waits for the player and can still be accepted.
PartyInvitation InvitationFor(Realm& realm, AccountId account) {
    // Starts at the earliest time and gives way to any invitation at least as new, so of two sent
    // at the same moment the one from the later party in the list wins. Full parties are skipped,
    // which lets an older invitation show that can still be accepted.
    Invitation newest;
    int partyId = 0;
    for (const Party& party : realm.State<Parties>().All()) {
        const auto invitation = party.invited.find(account);
        if (invitation != party.invited.end() && !party.IsFull() &&
            invitation->second.sent >= newest.sent) {
            newest = invitation->second;
            partyId = party.id;
        }
    }
    return partyId == 0
               ? PartyInvitation()
               : PartyInvitation{.invitePid = partyId, .inviteFrom = NameOf(realm, newest.host)};
}

}  // namespace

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
    // Ids start at 1 and are not used again while the server runs, so 0 can stand for no party and
    // an old id cannot find a newer one.
    return parties_.emplace_back(Party{.id = ++lastId_, .members = {account}});
}

void Parties::Join(AccountId account, Party& party) {
    // Leaving first keeps the player in one party. It removes a party that he was alone in, so the
    // given party must not be that one.
    Leave(account);
    party.members.push_back(account);
    for (Party& any : parties_) {
        any.invited.erase(account);
    }
}

void Parties::Leave(AccountId account) {
    Party* party = Of(account);
    if (party == nullptr) {
        return;
    }
    // The others keep their order, so when the leader goes, the member who joined next leads.
    std::erase(party->members, account);
    // Leader() reads the first member and needs one to exist. The invitations of the party go with
    // it.
    if (party->members.empty()) {
        parties_.remove_if([party](const Party& other) { return &other == party; });
    }
}

bool Parties::MayCall(AccountId host, AccountId guest, DateTime now) {
    constexpr double kRest = 5.0;  // seconds
    // Clearing old calls first keeps the map small, and leaves only calls that still block.
    std::erase_if(calls_,
                  [now](const auto& call) { return (now - call.second).TotalSeconds() >= kRest; });
    // A refused call does not restart the rest: after a call at second 0, one at second 3 is
    // refused and one at second 5 goes through.
    return calls_.try_emplace({host, guest}, now).second;
}

// Searches all parties, because an invitation stays with the party it was sent from. The result
// goes by guest, so someone he invited from two parties appears once.
Invitations Parties::TakeBackInvitations(AccountId host) {
    Invitations sent;
    for (Party& party : parties_) {
        std::erase_if(party.invited, [&](const auto& invitation) {
            const bool isHis = invitation.second.host == host;
            if (isHis) {
                sent.insert(invitation);
            }
            return isHis;
        });
    }
    return sent;
}

std::vector<AccountId> Parties::AwayFor(const Realm& realm, double seconds) {
    // Built anew from those who are offline now. Whoever has returned or left his party drops out,
    // and a later absence starts from zero.
    std::map<AccountId, DateTime> awaySince;
    std::vector<AccountId> away;
    for (const Party& party : parties_) {
        for (const AccountId member : party.members) {
            if (realm.peers.IsOnline(member)) {
                continue;
            }
            const auto known = awaySince_.find(member);
            // Absence is counted from the first call that notices it, not from the moment the line
            // broke. With a limit of 60 seconds, a player first missed at second 100 is given from
            // second 160 on, at each call until he is out of the party.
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

PartyStatus::Window PartyRules::WindowAt(DateTime now) const {
    // Zero-padded times sort as text the way they do on the clock. With opening at 19:00 and
    // closing at 21:00, 20:59 is still playing and 21:00 is closed. The three times must follow
    // each other within one day.
    const std::string time = now.ToLocal().Format("HH:mm");
    if (time >= opens && time < closes) {
        return PartyStatus::PLAYING;
    }
    return time >= registers && time < opens ? PartyStatus::REGISTERING : PartyStatus::CLOSED;
}

void SendPartyStatus(Realm& realm, AccountId account) {
    const PartyRules& rules = PartyRulesOf(realm);
    PartyStatus status{.window = rules.WindowAt(realm.clock.Now()),
                       .reg = rules.registers,
                       .opn = rules.opens,
                       .cls = rules.closes,
                       .rejoinKey = realm.State<ArrangedMatches>().RejoinKeyOf(
                           realm, account, GameModes::kPassDefence.key),
                       .rewardN = RewardedToday(realm, account),
                       .rewardCap = rules.rewardedMatches,
                       .invitation = InvitationFor(realm, account)};
    // Someone without a party still gets the window, his reward count, a match to rejoin and any
    // invitation.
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

void SendPartyStatus(Realm& realm, const Invitations& toInvited) {
    for (const auto& [guest, invitation] : toInvited) {
        SendPartyStatus(realm, guest);
    }
}

void TellParty(Realm& realm, const Party& party, AccountId about, std::string_view news) {
    const std::string text = Verbatim(NameOf(realm, about)) + " " + std::string(news);
    for (const AccountId member : party.members) {
        if (member != about) {
            SendNotice(realm, member, text);
        }
    }
}

void LeaveAndTell(Realm& realm, AccountId account) {
    Parties& parties = realm.State<Parties>();
    const Party* party = parties.Of(account);
    // Id, leadership and invitations are copied before Leave, which may destroy the party and
    // leave the pointer dangling.
    const int id = party != nullptr ? party->id : 0;
    const bool led = party != nullptr && party->isFormed && party->Leader() == account;
    const auto invited = party != nullptr ? party->invited : Invitations();
    parties.Leave(account);
    // Sent after the change, so guests no longer see an invitation whose party has gone with its
    // last member.
    SendPartyStatus(realm, invited);
    // Finds nothing if he was the last one or had no party, as no party has id 0.
    if (const Party* rest = parties.Find(id)) {
        SendPartyStatus(realm, *rest);
        // Leader() already gives the successor here.
        if (led) {
            SendNotice(realm, rest->Leader(), "Đội trưởng đã rời đội: nay bạn là đội trưởng.");
        }
    }
}

void ForgetPlayer(Realm& realm, AccountId account) {
    // Also those of a party that he has left.
    const auto sent = realm.State<Parties>().TakeBackInvitations(account);
    // His invitations are gone by now, so the statuses sent from here on do not name him as a
    // host.
    LeaveAndTell(realm, account);
    // The guests of a party he had left earlier are not reached by LeaveAndTell, so they hear of
    // it here.
    SendPartyStatus(realm, sent);
}

}  // namespace Orvessa::Keepwright::Server
