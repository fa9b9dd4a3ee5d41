// The routes of `AStarSearch`, read from trees that are kept between searches.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "sim/astar/fast_priority_queue.hpp"
#include "sim/astar/grid.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

/// The plain search never looks at its goal except to stop, so the tree that it grows from a start
/// cell is the same for every goal. This keeps one tree a start, grown only as far as asked.
class SearchTrees {
public:
    /// The grid must outlive this, and have fewer than 32,768 cells.
    explicit SearchTrees(IGridProvider& grid);

    /// What `AStarSearch::Find` gives when the goal can be reached; empty otherwise.
    std::vector<Vector2Int> Find(Vector2Int start, Vector2Int goal);

    /// Whether `Find` would give a route. A flood fill answers that without growing a tree.
    bool Connects(Vector2Int start, Vector2Int goal);

    /// To be called whenever a cell is blocked or freed. Trees that have not come near it stay.
    void CellChanged(Vector2Int location);

private:
    struct OpenCell {
        /// Twice the steps from the start, plus 1 after a diagonal step: ordered exactly like `F`.
        std::uint16_t rank = 0;
        std::uint16_t cell = 0;
    };

    struct ByRank {
        static int Priority(OpenCell open) { return open.rank; }
        static void Placed(OpenCell, int) {}
    };

    struct Tree {
        std::vector<std::int16_t> parents;  ///< by cell; the start is its own parent
        BinaryHeap<OpenCell, ByRank> open;
    };

    int IndexOf(Vector2Int location) const { return location.X * height_ + location.Y; }
    Vector2Int LocationOf(int cell) const { return {cell / height_, cell % height_}; }
    Tree& TreeFrom(int start);
    unsigned OpenSteps(int cell);
    int RegionOf(int cell);
    unsigned StepsToNewCells(const Tree& tree, int cell);
    void Expand(Tree& tree);

    IGridProvider& grid_;
    int height_;
    std::array<int, 8> offsets_{};         ///< what each direction adds to a cell's index
    std::vector<std::int16_t> openSteps_;  ///< by cell, worked out on first use
    /// By free cell, worked out on first use: equal for cells between which a way leads.
    std::vector<std::int16_t> regions_;
    std::unordered_map<int, Tree> trees_;
};

}  // namespace Orvessa::Keepwright::AStarPathfinding
