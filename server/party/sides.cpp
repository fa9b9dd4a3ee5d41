/*
 * Splits registered players into matches of two sides. `WithCompanions` gives everybody a band of
 * his own and then merges the bands of party members and friends up to the team size. `DrawSides`
 * takes bands from strongest to weakest and puts each on the weakest side with room, splitting a
 * band only where no side can hold it. Sides lie in one list, two neighbours to a match.
 */
#include "server/party/sides.hpp"

#include <algorithm>
#include <map>

#include "core/numbers.hpp"
#include "server/friends.hpp"
#include "server/party/parties.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct Side {
    std::vector<AccountId> players;
    int strength = 0;
};

/// Players who are to fight side by side.
struct Band {
    std::vector<Registered> players;

    int Strength() const {
        int sum = 0;
        for (const Registered& player : players) {
            sum += player.strength;
        }
        return sum;
    }
};

/// The strongest first: the weak ones then even things out.
std::vector<Band> BandsOf(const std::vector<Registered>& players) {
    // An ordered map, so that equal input gives equal bands in the same order.
    std::map<std::int64_t, Band> known;
    std::vector<Band> bands;
    for (const Registered& player : players) {
        if (player.band == 0) {
            bands.push_back({{player}});
        } else {
            known[player.band].players.push_back(player);
        }
    }
    for (auto& [number, band] : known) {
        bands.push_back(std::move(band));
    }
    // Ties keep their order: single players first, then bands by number.
    std::ranges::stable_sort(bands, std::greater(), &Band::Strength);
    return bands;
}

/// The weakest side that has room for so many; the emptiest when none has.
Side& SideFor(std::vector<Side>& sides, int players, int teamSize) {
    Side* best = nullptr;
    for (Side& side : sides) {
        const bool hasRoom = Count(side.players) + players <= teamSize;
        if (hasRoom && (best == nullptr || side.strength < best->strength)) {
            best = &side;
        }
    }
    // The sides together have at least as many places as there are players, so while somebody is
    // left the emptiest side can take at least one.
    return best != nullptr ? *best : *std::ranges::min_element(sides, {}, [](const Side& side) {
        return side.players.size();
    });
}

/// Makes one band of two, unless a team could not hold it or one of the two does not play.
void Unite(std::vector<Registered>& players, AccountId one, AccountId other, int teamSize) {
    const auto first = std::ranges::find(players, one, &Registered::account);
    const auto second = std::ranges::find(players, other, &Registered::account);
    // The last test also covers a player paired with himself, as happens when a party's own member
    // list is walked.
    if (first == players.end() || second == players.end() || first->band == second->band) {
        return;
    }
    // Both numbers are copied first, because the loop below rewrites the entry that `second`
    // points to.
    const std::int64_t kept = first->band;
    const std::int64_t dissolved = second->band;
    if (std::ranges::count(players, kept, &Registered::band) +
            std::ranges::count(players, dissolved, &Registered::band) >
        teamSize) {
        return;
    }
    // The whole dissolved band moves over, so friendships chain: with teams of 3, A with B and B
    // with C make one band, and a fourth friend stays out.
    for (Registered& player : players) {
        player.band = player.band == dissolved ? kept : player.band;
    }
}

}  // namespace

std::vector<RoomTeams> DrawSides(const std::vector<Registered>& players, int teamSize) {
    // Rounds up: 7 players in teams of 3 give (7 + 5) / 6 = 2 matches, and nobody gives none.
    const int matches = (Count(players) + 2 * teamSize - 1) / (2 * teamSize);
    std::vector<Side> sides(2 * static_cast<std::size_t>(matches));
    for (const Band& band : BandsOf(players)) {
        int left = Count(band.players);
        Side* side = nullptr;
        for (const Registered& player : band.players) {
            // A new side is sought for the first player and whenever the current one fills up.
            // With teams of 3 and three bands of 2, the third band finds two places nowhere: one
            // player goes to each side.
            if (side == nullptr || Count(side->players) >= teamSize) {
                side = &SideFor(sides, std::min(left, teamSize), teamSize);
            }
            side->players.push_back(player.account);
            side->strength += player.strength;
            --left;
        }
    }
    std::vector<RoomTeams> teams(matches);
    for (int index = 0; index < Count(sides); ++index) {
        for (const AccountId account : sides[index].players) {
            // Side 3 is team 1 of match 1.
            teams[index / 2][account] = index % 2;
        }
    }
    return teams;
}

std::vector<Registered> WithCompanions(Realm& realm, const std::set<AccountId>& players,
                                       int teamSize) {
    std::vector<Registered> registered;
    for (const AccountId account : players) {
        // The account serves as a band number that no other player starts with. Equal strength
        // makes the draw balance head counts.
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
