/*
 * Lists the cells on a rectangle's edge row by row, each once, with both corners included.
 */
#include "server/town/fence.hpp"

namespace Orvessa::Keepwright::Server {

std::vector<Cell> CellsOf(const Fence& fence) {
    std::vector<Cell> cells;
    for (int y = fence.from.y; y <= fence.to.y; ++y) {
        for (int x = fence.from.x; x <= fence.to.x; ++x) {
            // From (0, 0) to (2, 2) this gives 8 cells and leaves out (1, 1).
            if (x == fence.from.x || x == fence.to.x || y == fence.from.y || y == fence.to.y) {
                cells.push_back({x, y});
            }
        }
    }
    return cells;
}

}  // namespace Orvessa::Keepwright::Server
