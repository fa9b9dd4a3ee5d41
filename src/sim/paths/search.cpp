/*
 * Finds routes by two engines that share the tie-breaking heap. `AStarSearch` clears its state and
 * grows a fresh search on every call, keeping its marks in the grid's cells. `SearchTrees` grows
 * one tree a start cell and keeps it, with the open steps and regions it has looked up, so a later
 * search reads parents back from the goal and only grows the tree if the goal is not in it yet.
 * Those caches hold only while `CellChanged` is called for each cell that is blocked or freed.
 */
#include "sim/paths/search.hpp"

#include <bit>
#include <cstdlib>

namespace Orvessa::Keepwright::AStarPathfinding {
namespace {

// Fits all three tables: no cell index, region or set of eight step bits is negative.
constexpr std::int16_t kUnknown = -1;

}  // namespace

AStarSearch::AStarSearch(IGridProvider& grid) : grid_(grid), open_(grid.Size().X * grid.Size().Y) {}

// Straight steps count 1 and diagonal ones the root of 2: for 3 across and 1 up, 4 - 0.586 =
// 3.414.
double AStarSearch::Heuristic(Vector2Int cell, Vector2Int goal) {
    constexpr double kRootTwoMinusTwo = -0.5857864376269049;
    const int dx = std::abs(cell.X - goal.X);
    const int dy = std::abs(cell.Y - goal.Y);
    return (dx + dy) + std::min(dx, dy) * kRootTwoMinusTwo;
}

void AStarSearch::Reset() {
    // A search that stops at its goal leaves cells in the queue, which must not leak into the next
    // one.
    grid_.Reset();
    open_.Clear();
}

std::vector<Vector2Int> AStarSearch::Find(Vector2Int start, Vector2Int goal) {
    if (!grid_.Contains(start) || !grid_.Contains(goal)) {
        return {};
    }
    Reset();
    open_.Enqueue(grid_[start], 0.0);
    Cell* current = nullptr;
    while (open_.Count() > 0) {
        current = &open_.Dequeue();
        current->Closed = true;
        if (current->Location == goal) {
            break;
        }
        Expand(*current);
    }

    std::vector<Vector2Int> route;
    // If the queue ran dry, `current` is the last cell taken out and not the goal, so callers must
    // check where the route ends.
    for (const Cell* cell = current; cell != nullptr; cell = cell->Parent) {
        route.push_back(cell->Location);
    }
    std::ranges::reverse(route);
    return route;
}

void AStarSearch::Expand(const Cell& current) {
    const double steps = current.G + 1.0;
    const std::bitset<8> open = grid_.OpenSteps(current.Location);
    for (std::size_t index = 0; index < open.size(); ++index) {
        if (!open[index]) {
            continue;
        }
        const StepDirection step = PathingConstants::Directions[index];
        Cell& next = grid_[{current.Location.X + step.X, current.Location.Y + step.Y}];
        if (next.Closed) {
            continue;
        }
        // A neighbour's estimate is 1 for a straight step and 1.414 for a diagonal one. From the
        // start that makes `F` 2 or 2.414, and one step further 3 or 3.414, so step counts rule
        // and straight steps win within a count.
        if (!open_.Contains(next)) {
            next.G = steps;
            next.H = Heuristic(next.Location, current.Location);
            next.Parent = &current;
            // `H` stays as first measured, so it cancels out in this test: only strictly fewer
            // steps change the parent, and on a tie the first one stays.
            open_.Enqueue(next, next.H + next.G);
        } else if (steps + next.H < next.F) {
            next.Parent = &current;
            next.F = steps + next.H;
            next.G = steps;
        }
    }
}

SearchTrees::SearchTrees(IGridProvider& grid)
    : grid_(grid),
      height_(grid.Size().Y),
      openSteps_(grid.Size().X * height_, kUnknown),
      regions_(openSteps_) {
    // Needs `height_` to be set. With a height of 10, the step {1, -1} adds 9 to an index.
    std::ranges::transform(PathingConstants::Directions, offsets_.begin(),
                           [this](StepDirection step) { return IndexOf({step.X, step.Y}); });
}

void SearchTrees::CellChanged(Vector2Int location) {
    // One cell can join two regions or split one, so no label can be kept.
    std::ranges::fill(regions_, kUnknown);
    // Only the steps out of its neighbours depend on a cell.
    for (const StepDirection step : PathingConstants::Directions) {
        const Vector2Int neighbour{location.X + step.X, location.Y + step.Y};
        if (!grid_.Contains(neighbour)) {
            continue;
        }
        const int cell = IndexOf(neighbour);
        openSteps_[cell] = kUnknown;
        // A tree that has not reached a neighbour has never used that neighbour's steps, so it is
        // still right. One that has reached the changed cell from elsewhere came through a
        // neighbour, and goes too.
        std::erase_if(trees_,
                      [cell](const auto& kept) { return kept.second.parents[cell] != kUnknown; });
    }
}

std::vector<Vector2Int> SearchTrees::Find(Vector2Int start, Vector2Int goal) {
    // Without the test for a blocked goal, the tree would grow over everything in reach before
    // giving up. A blocked start may still be its own goal and gives a route of one cell.
    if (!grid_.Contains(start) || !grid_.Contains(goal) || (grid_[goal].Blocked && goal != start)) {
        return {};
    }
    const int root = IndexOf(start);
    const int leaf = IndexOf(goal);
    Tree& tree = TreeFrom(root);
    // Cells leave the heap in the order of their step counts, so no queued cell is ever reached by
    // a shorter way: its parent is final as soon as it has one.
    while (tree.parents[leaf] == kUnknown) {
        // The tree now holds all that can be reached and is kept, so the next goal out of reach is
        // answered without growing it.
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

bool SearchTrees::Connects(Vector2Int start, Vector2Int goal) {
    // Regions are labelled for free cells only; a unit that stands in a blocked cell needs the
    // real search.
    if (!grid_.Contains(start) || !grid_.Contains(goal) || grid_[start].Blocked) {
        return !Find(start, goal).empty();
    }
    const int region = RegionOf(IndexOf(start));
    return regions_[IndexOf(goal)] == region;
}

SearchTrees::Tree& SearchTrees::TreeFrom(int start) {
    Tree& tree = trees_[start];
    // An empty table marks a tree that `trees_[start]` has just made. The start becomes its own
    // parent so that it counts as reached.
    if (tree.parents.empty()) {
        tree.parents.assign(openSteps_.size(), kUnknown);
        tree.parents[start] = static_cast<std::int16_t>(start);
        tree.open.Push({.rank = 0, .cell = static_cast<std::uint16_t>(start)});
    }
    return tree;
}

unsigned SearchTrees::OpenSteps(int cell) {
    std::int16_t& steps = openSteps_[cell];
    if (steps == kUnknown) {
        steps = static_cast<std::int16_t>(grid_.OpenSteps(LocationOf(cell)).to_ulong());
    }
    return steps;
}

int SearchTrees::RegionOf(int cell) {
    if (regions_[cell] != kUnknown) {
        return regions_[cell];
    }
    // Straight steps are enough: a diagonal one is only open where they lead round it.
    const auto region = static_cast<std::int16_t>(cell);
    regions_[cell] = region;
    std::vector<int> frontier{cell};
    while (!frontier.empty()) {
        const int from = frontier.back();
        frontier.pop_back();
        const unsigned open = OpenSteps(from);
        for (int index = 0; index < PathingConstants::kStraightSteps; ++index) {
            const int next = from + offsets_[index];
            // The open bit is tested first: `next` may lie outside the table when the step is
            // closed.
            if (((open >> index) & 1) != 0 && regions_[next] == kUnknown) {
                regions_[next] = region;
                frontier.push_back(next);
            }
        }
    }
    return region;
}

unsigned SearchTrees::StepsToNewCells(const Tree& tree, int cell) {
    // Without a branch: most neighbours have been reached, in no order that could be predicted.
    const unsigned open = OpenSteps(cell);
    unsigned fresh = 0;
    for (int index = 0; index < std::ssize(offsets_); ++index) {
        const int isOpen = (open >> index) & 1;
        // A closed direction is multiplied to an offset of 0 and so reads the cell's own parent,
        // which is known. Its bit stays 0 and nothing beyond the table is read.
        fresh |= static_cast<unsigned>(tree.parents[cell + offsets_[index] * isOpen] == kUnknown)
                 << index;
    }
    return fresh;
}

void SearchTrees::Expand(Tree& tree) {
    const OpenCell current = tree.open.Pop();
    // Halving drops the diagonal mark: ranks 2 and 3 are both one step out, and both give 4 for a
    // straight step and 5 for a diagonal one.
    const int straightRank = (current.rank / 2 + 1) * 2;
    // Takes the lowest set bit each time, so cells are queued in the order of `Directions`, as in
    // the plain search. Equal ranks then leave the heap alike, and the routes match.
    for (unsigned steps = StepsToNewCells(tree, current.cell); steps != 0; steps &= steps - 1) {
        const int index = std::countr_zero(steps);
        const int next = current.cell + offsets_[index];
        tree.parents[next] = static_cast<std::int16_t>(current.cell);
        const int rank = straightRank + (index < PathingConstants::kStraightSteps ? 0 : 1);
        tree.open.Push(
            {.rank = static_cast<std::uint16_t>(rank), .cell = static_cast<std::uint16_t>(next)});
    }
}

}  // namespace Orvessa::Keepwright::AStarPathfinding
