#include "server/party/sides.hpp"

#include <algorithm>
#include <map>

#include "core/numbers.hpp"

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
    return best != nullptr ? *best : *std::ranges::min_element(sides, {}, [](const Side& side) {
        return side.players.size();
    });
}

}  // namespace

std::vector<RoomTeams> DrawSides(const std::vector<Registered>& players, int teamSize) {
    const int matches = (Count(players) + 2 * teamSize - 1) / (2 * teamSize);
    std::vector<Side> sides(2 * static_cast<std::size_t>(matches));
    for (const Band& band : BandsOf(players)) {
        int left = Count(band.players);
        Side* side = nullptr;
        for (const Registered& player : band.players) {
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
            teams[index / 2][account] = index % 2;
        }
    }
    return teams;
}

}  // namespace Orvessa::Keepwright::Server
