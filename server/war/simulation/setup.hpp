// What a war starts from.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/building.hpp"
#include "server/war/simulation/rules.hpp"
#include "server/war/simulation/troops.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

inline constexpr int kKinds = static_cast<int>(KV_UNITS.size());

/// By kind, then by level.
using FiguresTable = std::array<std::vector<Figures>, kKinds>;

struct Recruits {
    int kind = 0;
    int men = 0;
};

/// What a player brings.
struct Muster {
    std::vector<Data::Building> town;
    std::array<int, kKinds> levels{};  ///< of the player's research
    std::vector<Recruits> trained;     ///< each entry is a squad
    std::vector<Recruits> garrison;
    int gold = 0;
    int cap = 0;  ///< troops
};

struct Setup {
    Rules rules;
    FiguresTable figures;
    std::vector<Muster> musters;  ///< one for each played plot: those of team 0, then of team 1
};

}  // namespace Orvessa::Keepwright::Server::Kharu
