/*
 * Checks bounds, decides which steps may leave a cell, and builds and wipes the cells of a search
 * grid. The step rule uses only the provider's own size and cell access, so it holds for other
 * grids too.
 */
#include "sim/paths/grid.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

bool IGridProvider::Contains(Vector2Int location) const {
    const Vector2Int size = Size();
    return location.X >= 0 && location.Y >= 0 && location.X < size.X && location.Y < size.Y;
}

std::bitset<8> IGridProvider::OpenSteps(Vector2Int from) {
    std::bitset<8> open;
    bool straightBlocked = false;
    for (int index = 0; index < std::ssize(PathingConstants::Directions); ++index) {
        // The straight steps fill indices 0 to 3, so all of them are known here. Stopping leaves
        // the four diagonal bits at 0.
        if (index == PathingConstants::kStraightSteps && straightBlocked) {
            break;
        }
        const StepDirection step = PathingConstants::Directions[index];
        const Vector2Int to{from.X + step.X, from.Y + step.Y};
        if (!Contains(to)) {
            continue;
        }
        open[index] = !(*this)[to].Blocked;
        straightBlocked = straightBlocked || !open[index];
    }
    return open;
}

Grid::Grid(int width, int height) : width_(width), height_(height), cells_(width * height) {
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < height; ++y) {
            cells_[IndexOf({x, y})].Location = {x, y};
        }
    }
}

// QueueIndex is left alone, which is one way it goes stale.
void Grid::Reset() {
    for (Cell& cell : cells_) {
        cell.Parent = nullptr;
        cell.Closed = false;
        cell.F = 0.0;
        cell.G = 0.0;
        cell.H = 0.0;
    }
}

}  // namespace Orvessa::Keepwright::AStarPathfinding
