/*
 * Finds a substitute for a goal that cannot be walked to: it floods the grid from the hero's cell
 * and takes the reached cell whose centre is nearest to the goal.
 */
#include "realtime/control/walk_goal.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<int> CellsAround(const ZarnMpGrid& grid, int start, int team) {
    std::vector<int> reached = {start};
    std::vector<bool> isSeen(grid.B.size());
    isSeen[start] = true;
    // The list is both queue and result. It grows inside the loop, hence the index; marking a cell
    // when it is added keeps it from entering twice and lets the search end.
    for (std::size_t next = 0; next < reached.size(); ++next) {
        const MpPoint centre = grid.CentreOf(reached[next]);
        for (const MpPoint side : {MpPoint{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const std::optional<int> beside = grid.CellIndex(centre + side * grid.Cell);
            if (beside && !isSeen[*beside] && !grid.Cb(*beside, team)) {
                isSeen[*beside] = true;
                reached.push_back(*beside);
            }
        }
    }
    return reached;
}

}  // namespace

MpPoint NearestReachable(const ZarnMpGrid& grid, MpPoint own, MpPoint goal, int team) {
    const std::optional<int> start = grid.CellIndex(own);
    if (!start) {
        return own;
    }
    // His own place is the first candidate, so he stays put unless some free centre is nearer.
    MpPoint nearest = own;
    for (const int cell : CellsAround(grid, *start, team)) {
        const MpPoint centre = grid.CentreOf(cell);
        if (Distance(centre, goal) < Distance(nearest, goal) && !grid.Hit(centre, team)) {
            nearest = centre;
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
