// The plain eight-direction search: the definition of every route in a battle.
#pragma once

#include <vector>

#include "sim/astar/fast_priority_queue.hpp"
#include "sim/astar/grid.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

/// It departs from textbook A* on purpose, and stored battles rely on that: every step costs 1, the
/// estimate is measured to the cell being expanded, and a cell that improves is not re-sifted.
class AStarSearch {
public:
    /// The grid must outlive the search.
    explicit AStarSearch(IGridProvider& grid);

    /// The octile distance.
    static double Heuristic(Vector2Int cell, Vector2Int goal);

    /// The cells from `start` to the last one taken from the queue, which is `goal` only when that
    /// can be reached. Empty when either lies outside the grid.
    std::vector<Vector2Int> Find(Vector2Int start, Vector2Int goal);

    void Reset();

private:
    void Expand(const Cell& current);

    IGridProvider& grid_;
    FastPriorityQueue open_;
};

}  // namespace Orvessa::Keepwright::AStarPathfinding
