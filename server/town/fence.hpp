// Walls as a plan of a town writes them down.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Walls along the edge of a rectangle; one that is a cell wide is a line.
struct Fence {
    Cell from;
    Cell to;
};
RECORD(Fence, from, to);

std::vector<Cell> CellsOf(const Fence& fence);

}  // namespace Orvessa::Keepwright::Server
