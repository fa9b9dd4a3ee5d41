/*
 * Turns waiting parties into matches, one pass per call. Each pass first drops players who have
 * been away too long, then acts on the hour: it turns searchers away, holds their wait at zero, or
 * pairs them until no match comes out. The state it works on is `searchesSince` in each party: set
 * means searching, and clearing it takes the party out of the next round of pairing.
 */
#include "server/party/search.hpp"

#include <algorithm>
#include <ranges>

#include "core/numbers.hpp"
#include "server/party/messages.hpp"
#include "server/party/parties.hpp"
#include "server/party/rules.hpp"
#include "server/party/status.hpp"
#include "server/party/teams.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rooms.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A seat in a room that is still being played blocks a new match, and so does being offline.
bool CanPlay(Realm& realm, AccountId account) {
    const auto place = realm.State<Rooms>().PlaceOf(account);
    return realm.peers.IsOnline(account) && !(place && place->seat->IsPlayed());
}

void SeeOffTheAway(Realm& realm) {
    const double patience = PartyRulesOf(realm).keptAwaySeconds;
    for (const AccountId away : realm.State<Parties>().AwayFor(realm, patience)) {
        LeaveAndTell(realm, away);
    }
}

/// Whether anybody is online who does not search yet, and so is worth waiting for.
bool MayOthersJoin(Realm& realm, const std::vector<const Party*>& searching) {
    const auto searches = [&](AccountId account) {
        return std::ranges::any_of(searching, [account](const Party* party) {
            return std::ranges::count(party->members, account) > 0;
        });
    };
    // Peers with account 0 have not signed in and are not worth waiting for.
    return std::ranges::any_of(realm.peers.All() | std::views::values, [&](const Peer& peer) {
        return peer.signIn.account != 0 && !searches(peer.signIn.account);
    });
}

/// Those who can begin now, longest waiting first.
std::vector<Seeker> SeekersIn(Realm& realm) {
    std::vector<const Party*> ready;
    for (const Party& party : realm.State<Parties>().All()) {
        const auto canPlay = [&](AccountId member) { return CanPlay(realm, member); };
        // One member who is offline or still playing holds back the whole party, which keeps its
        // place in the wait.
        if (party.searchesSince && std::ranges::all_of(party.members, canPlay)) {
            ready.push_back(&party);
        }
    }
    // `PairTeams` serves parties in the order given, so this sort is what puts the longest wait
    // first. Ties keep the order of `Parties`.
    std::ranges::stable_sort(ready, {}, [](const Party* party) { return *party->searchesSince; });

    const PartyRules& rules = PartyRulesOf(realm);
    // Only `ready` counts as searching here. A player whose party searches but cannot begin yet is
    // therefore someone to wait for, and the longer rule applies, scaled by the realm's pace.
    const double patience = MayOthersJoin(realm, ready) ? rules.botAfterSeconds * PaceOf(realm)
                                                        : rules.botWhenAloneSeconds;
    std::vector<Seeker> seekers;
    for (const Party* party : ready) {
        const double waited = (realm.clock.Now() - *party->searchesSince).TotalSeconds();
        seekers.push_back(
            {.party = party->id, .size = Count(party->members), .isImpatient = waited >= patience});
    }
    return seekers;
}

void Begin(Realm& realm, const Pairing& pairing) {
    Parties& parties = realm.State<Parties>();
    RoomTeams teams;
    for (int team = 0; team < 2; ++team) {
        for (const int id : pairing.at(team)) {
            Party& party = *parties.Find(id);
            // Ends the search before the next call of `SeekersIn`, which would otherwise offer the
            // same party again.
            party.searchesSince.reset();
            for (const AccountId member : party.members) {
                teams[member] = team;
            }
        }
    }
    // The match must be stored before the players hear its key, since they enter the room with it.
    const std::string key = realm.State<ArrangedMatches>().Arrange(realm, "thuai", teams);
    for (const auto& [account, team] : teams) {
        SendMatchFound(realm, account, key);
    }
}

/// Parties that register wait for the hour, and do not count as searching yet.
void HoldRegistered(Realm& realm) {
    for (Party& party : realm.State<Parties>().All()) {
        if (party.searchesSince) {
            // The wait restarts on every call, so when play opens it counts from the last call
            // before that, and nobody is impatient from hours of registration.
            party.searchesSince = realm.clock.Now();
        }
    }
}

void TurnAway(Realm& realm) {
    for (Party& party : realm.State<Parties>().All()) {
        if (party.searchesSince) {
            // Cleared before the status goes out, so that it no longer says queued or registered.
            // Later calls skip the party, and the notice comes once.
            party.searchesSince.reset();
            SendPartyStatus(realm, party);
            for (const AccountId member : party.members) {
                SendNotice(realm, member, "Thủ Ải đã đóng. Hẹn bạn lần sau!");
            }
        }
    }
}

}  // namespace

void SearchMatches(Realm& realm) {
    SeeOffTheAway(realm);
    switch (PartyRulesOf(realm).WindowAt(realm.clock.Now())) {
        case PartyStatus::CLOSED:
            TurnAway(realm);
            break;
        case PartyStatus::REGISTERING:
            HoldRegistered(realm);
            break;
        case PartyStatus::PLAYING:
            // The seekers are gathered anew each round because `Begin` has changed who searches. A
            // pairing holds at least one party, so the loop runs out.
            while (const std::optional<Pairing> pairing = PairTeams(SeekersIn(realm))) {
                Begin(realm, *pairing);
            }
            break;
    }
}

}  // namespace Orvessa::Keepwright::Server
