// The glory board, which ranks the heroes of a battlefield.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "net/wire/battlefield/tail.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

struct BfGlory {
    using Find = std::function<const Ent*(int ent)>;

    std::vector<BfGloryRow> bfGlory;  ///< the best first

    /// The own rank in a line; empty while the own hero is not on it.
    std::string RankLine(int ownEnt) const;
    /// The first five and the own row, in rich text.
    std::string Board(int ownEnt, const Find& find) const;
    /// For the log of a scenario.
    std::string Describe(int ownEnt, const Find& find) const;
};

}  // namespace Orvessa::Keepwright
