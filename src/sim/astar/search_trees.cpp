/*
 * Answers route queries by growing a tree of parent links from each start cell and reading the
 * route backwards from the goal. A tree keeps its heap between calls, so a later query from the
 * same start resumes where the last one stopped. The steps out of a cell are cached and shared by
 * all trees.
 */
#include "sim/astar/search_trees.hpp"

#include <algorithm>
#include <bit>

namespace Orvessa::Keepwright::AStarPathfinding {
namespace {

constexpr std::int16_t kUnknown = -1;

}  // namespace

SearchTrees::SearchTrees(IGridProvider& grid)
    : grid_(grid), height_(grid.Size().Y), openSteps_(grid.Size().X * height_, kUnknown) {}

// Trees and cached steps both depend on which cells are blocked, so they have to be dropped
// together.
void SearchTrees::Forget() {
    trees_.clear();
    std::ranges::fill(openSteps_, kUnknown);
}

std::vector<Vector2Int> SearchTrees::Find(Vector2Int start, Vector2Int goal) {
    // A blocked goal is refused before a tree is grown. A start that is also the goal gives a
    // route of one cell, even when blocked.
    if (!grid_.Contains(start) || !grid_.Contains(goal) || (grid_[goal].Blocked && goal != start)) {
        return {};
    }
    const int root = IndexOf(start);
    const int leaf = IndexOf(goal);
    Tree& tree = TreeFrom(root);
    // Cells leave the heap in the order of their step counts, so no queued cell is ever reached by
    // a shorter way: its parent is final as soon as it has one.
    while (tree.parents[leaf] == kUnknown) {
        if (tree.open.Count() == 0) {
            return {};
        }
        Expand(tree);
    }

    std::vector<Vector2Int> route;
    for (int cell = leaf; cell != root; cell = tree.parents[cell]) {
        route.push_back(LocationOf(cell));
    }
    route.push_back(start);
    std::ranges::reverse(route);
    return route;
}

SearchTrees::Tree& SearchTrees::TreeFrom(int start) {
    Tree& tree = trees_[start];
    // The map lookup creates an empty tree for a new start, and empty `parents` marks it as not
    // yet set up.
    if (tree.parents.empty()) {
        tree.parents.assign(openSteps_.size(), kUnknown);
        // Being its own parent marks the start as reached, so no step leads back into it.
        tree.parents[start] = static_cast<std::int16_t>(start);
        tree.open.Push({.rank = 0, .cell = static_cast<std::uint16_t>(start)});
    }
    return tree;
}

unsigned SearchTrees::OpenSteps(int cell) {
    std::int16_t& steps = openSteps_[cell];
    if (steps == kUnknown) {
        // Eight bits give 0 to 255, so a cached set cannot be mistaken for `kUnknown`, and a cell
        // without steps is cached too.
        steps = static_cast<std::int16_t>(grid_.OpenSteps(LocationOf(cell)).to_ulong());
    }
    return steps;
}

void SearchTrees::Expand(Tree& tree) {
    const OpenCell current = tree.open.Pop();
    // Halving drops the diagonal mark of the current cell: ranks 2 and 3 both mean one step, and
    // both lead to 4 for a straight step or 5 for a diagonal one. With fewer than 32,768 cells the
    // rank fits in 16 bits.
    const int straightRank = (current.rank / 2 + 1) * 2;
    // Clearing the lowest set bit visits the directions in table order, as the plain search does;
    // another order would change which of two equal routes wins.
    for (unsigned steps = OpenSteps(current.cell); steps != 0; steps &= steps - 1) {
        const int index = std::countr_zero(steps);
        const StepDirection step = PathingConstants::Directions[index];
        // The index is linear in X and Y, so a step turns into an offset: with height 10, the step
        // (-1, 1) adds -9.
        const int next = current.cell + IndexOf({step.X, step.Y});
        if (tree.parents[next] != kUnknown) {
            continue;
        }
        tree.parents[next] = static_cast<std::int16_t>(current.cell);
        const int rank = straightRank + (index < PathingConstants::kStraightSteps ? 0 : 1);
        tree.open.Push(
            {.rank = static_cast<std::uint16_t>(rank), .cell = static_cast<std::uint16_t>(next)});
    }
}

}  // namespace Orvessa::Keepwright::AStarPathfinding
