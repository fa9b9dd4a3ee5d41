// The 3v3 matches: how searching parties are put together, and what a match brings its players.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "server/frame/realm.hpp"
#include "server/rooms/chest_match.hpp"

namespace Orvessa::Keepwright::Server {

/// A party that searches.
struct Seeker {
    int party = 0;
    int size = 1;
    bool isImpatient = false;  ///< it would rather play with bots than wait on
};

/// The parties of either team.
using Pairing = std::array<std::vector<int>, 2>;

/// Goes by who has waited longest, who comes first. A party stays on one team. Nothing when there
/// are too few players and nobody is impatient.
std::optional<Pairing> PairTeams(std::span<const Seeker> seekers);

/// Begins every match that can begin. Call it regularly.
void SearchMatches(Realm& realm);

void AddMatchRewardSchema(Realm& realm);

/// How many matches have paid the player today.
int RewardedToday(Realm& realm, AccountId account);

/// Pays the players. Only so many matches a day bring something.
void RewardMatch(Realm& realm, const MatchResult& result);

}  // namespace Orvessa::Keepwright::Server
