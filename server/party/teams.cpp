/*
 * Fills two teams in one pass, giving each party in turn to the smaller team.
 */
#include "server/party/teams.hpp"

#include <algorithm>

#include "net/wire/rooms/party.hpp"

namespace Orvessa::Keepwright::Server {

std::optional<Pairing> PairTeams(std::span<const Seeker> seekers) {
    Pairing pairing;
    std::array<int, 2> sizes{};
    bool isImpatient = false;
    for (const Seeker& seeker : seekers) {
        const int team = sizes[1] < sizes[0] ? 1 : 0;
        // What does not fit the smaller team fits neither. The party is passed over, and a smaller
        // one behind it may fill the gap.
        if (sizes.at(team) + seeker.size <= kPartySize) {
            pairing.at(team).push_back(seeker.party);
            sizes.at(team) += seeker.size;
            // Only parties that got a place can hurry the match.
            isImpatient = isImpatient || seeker.isImpatient;
        }
    }
    const bool isFull = sizes[0] + sizes[1] == 2 * kPartySize;
    return isFull || isImpatient ? std::optional(pairing) : std::nullopt;
}

}  // namespace Orvessa::Keepwright::Server
