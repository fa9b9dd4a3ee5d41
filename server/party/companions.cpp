#include "server/party/companions.hpp"

#include <algorithm>

#include "server/friends/friends.hpp"
#include "server/party/parties.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Makes one band of two, unless a team could not hold it or one of the two does not play.
void Unite(std::vector<Registered>& players, AccountId one, AccountId other, int teamSize) {
    const auto first = std::ranges::find(players, one, &Registered::account);
    const auto second = std::ranges::find(players, other, &Registered::account);
    if (first == players.end() || second == players.end() || first->band == second->band) {
        return;
    }
    const std::int64_t kept = first->band;
    const std::int64_t dissolved = second->band;
    if (std::ranges::count(players, kept, &Registered::band) +
            std::ranges::count(players, dissolved, &Registered::band) >
        teamSize) {
        return;
    }
    for (Registered& player : players) {
        player.band = player.band == dissolved ? kept : player.band;
    }
}

}  // namespace

std::vector<Registered> WithCompanions(Realm& realm, const std::set<AccountId>& players,
                                       int teamSize) {
    std::vector<Registered> registered;
    for (const AccountId account : players) {
        registered.push_back({.account = account, .band = account, .strength = 1});
    }
    const auto unite = [&](AccountId account, const std::vector<AccountId>& others) {
        for (const AccountId other : others) {
            Unite(registered, account, other, teamSize);
        }
    };
    // Parties come first: a band that is full has no room for further friends.
    for (const AccountId account : players) {
        if (const Party* party = realm.State<Parties>().Of(account)) {
            unite(account, party->members);
        }
    }
    for (const AccountId account : players) {
        unite(account, FriendsOf(realm, account));
    }
    return registered;
}

}  // namespace Orvessa::Keepwright::Server
