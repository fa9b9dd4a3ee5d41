// Who fights on which side of the matches that people have registered for.
#pragma once

#include <set>
#include <vector>

#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

struct Registered {
    AccountId account = 0;
    std::int64_t band = 0;  ///< whose players are to fight side by side; 0 for none
    int strength = 0;
};

/// As few matches as hold them all. A band stays together as far as a side has room, and the sides
/// come out about as strong.
std::vector<RoomTeams> DrawSides(const std::vector<Registered>& players, int teamSize);

/// Parties and friends are bands, of at most `teamSize`. All count as equally strong.
std::vector<Registered> WithCompanions(Realm& realm, const std::set<AccountId>& players,
                                       int teamSize);

}  // namespace Orvessa::Keepwright::Server
