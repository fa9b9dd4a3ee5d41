// How searching parties are put together into a match.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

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

}  // namespace Orvessa::Keepwright::Server
