/*
 * Continues a line of walls from its newest one, whose `chain` must not be empty, by trying the
 * neighbours in order of preference.
 */
#include "base/placement/wall_chain.hpp"

#include <vector>

namespace Orvessa::Keepwright {

Int2 NextWallCell(std::span<const Int2> chain, std::span<const Footprint> townWalls,
                  const std::function<bool(const Footprint&)>& fits) {
    const Int2 last = chain.back();
    std::vector<Footprint> earlier;
    // The previous wall goes in first, so its direction is tried before that of a town wall.
    if (chain.size() >= 2) {
        const Int2 previous = chain[chain.size() - 2];
        earlier.push_back({.x = previous.x, .y = previous.y});
    }
    earlier.insert(earlier.end(), townWalls.begin(), townWalls.end());

    for (const Footprint& wall : earlier) {
        const Int2 onward = last - Int2(wall.x, wall.y);
        if (std::abs(onward.x) + std::abs(onward.y) != 1) {
            continue;
        }
        // From a wall at (4, 5) to the last at (5, 5) the cells tried are (6, 5), (5, 6) and (5,
        // 4).
        const Int2 aside(std::abs(onward.y), std::abs(onward.x));
        for (const Int2 cell : {last + onward, last + aside, last - aside}) {
            if (fits({cell.x, cell.y, wall.rows, wall.columns})) {
                return cell;
            }
        }
    }
    return last + Int2(1, 0);
}

}  // namespace Orvessa::Keepwright
