// The ways over the battlefield, searched once for all who go to a place.
#pragma once

#include <map>

#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright::Server {

class BfWays {
public:
    /// Where to walk next, in a straight line. `to` itself when it is in sight or out of reach.
    MpPoint Next(const ZarnMpGrid& grid, MpPoint from, MpPoint to, int team);
    /// A gate has fallen.
    void Forget() { charts_.clear(); }

private:
    /// How many cells away the goal is, for each cell.
    struct Chart {
        std::vector<std::uint16_t> steps;
        int lastUse = 0;
    };

    const Chart& ChartTo(const ZarnMpGrid& grid, MpPoint goal, int team);

    std::map<std::pair<int, int>, Chart> charts_;  ///< by team, and by the goal's neighbourhood
    int uses_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
