/*
 * Checks the search for ways over a grid, on which all troop movement rests. The plain search and
 * its queue are pinned down on small examples, including the order of equal priorities, since that
 * order decides which of several equally short routes is taken. The kept search trees are then
 * compared with the plain search on a random grid that keeps changing, route by route.
 */
#include "sim/paths/search.hpp"

#include <map>

#include <gtest/gtest.h>

#include "core/random.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {
namespace {

using Cells = std::vector<Vector2Int>;

TEST(AStarSearch, StepsDiagonallyOnlyWhereNoStraightNeighbourIsBlocked) {
    Grid grid(5, 5);
    AStarSearch search(grid);
    EXPECT_EQ(search.Find({1, 1}, {1, 1}), (Cells{{1, 1}}));
    EXPECT_EQ(search.Find({0, 0}, {2, 2}), (Cells{{0, 0}, {1, 1}, {2, 2}}));

    // The blocked cell is a straight neighbour of (2, 2), so the diagonal to (3, 3) is barred
    // although it leads the other way, and the route takes three cells.
    grid[{1, 2}].Blocked = true;
    EXPECT_EQ(search.Find({2, 2}, {3, 3}).size(), 3u) << "not even away from the blocked cell";
    // A blocked goal still gives a route, but one that ends elsewhere. Callers must look at the
    // last cell to know whether they arrive.
    EXPECT_NE(search.Find({2, 2}, {1, 2}).back(), (Vector2Int{1, 2}));
    EXPECT_EQ(search.Find({1, 2}, {2, 2}), (Cells{{1, 2}, {2, 2}}))
        << "a blocked start may be left";
    EXPECT_TRUE(search.Find({5, 0}, {0, 0}).empty());
    EXPECT_TRUE(search.Find({0, 0}, {0, -1}).empty());
}

TEST(FastPriorityQueue, OfEqualChildrenTheRightOneMovesUp) {
    std::vector<Cell> cells(5);
    FastPriorityQueue queue(5);
    const double priorities[] = {0.0, 1.0, 1.0, 2.0, 2.0};
    for (int index = 0; index < 5; ++index) {
        queue.Enqueue(cells[index], priorities[index]);
    }
    // When 0 leaves, 1 and 2 are equal children and the right one, 2, moves up. Cell 4 has by then
    // been moved ahead of 3, so it leaves first at equal priority.
    for (const int expected : {0, 2, 1, 4, 3}) {
        EXPECT_EQ(&queue.Dequeue() - cells.data(), expected);
    }
}

TEST(SearchTrees, GiveThePlainSearchsRoutesOnRandomGridsThatChange) {
    Random random(7);
    Grid grid(49, 37);
    AStarSearch plain(grid);
    SearchTrees kept(grid);
    // The ranges go one cell beyond the grid on each side, so starts and goals outside are tried
    // too.
    const auto anywhere = [&] { return Vector2Int{random.Range(-1, 50), random.Range(-1, 38)}; };
    const auto flip = [&](Vector2Int cell) {
        if (grid.Contains(cell)) {
            grid[cell].Blocked = !grid[cell].Blocked;
            // The plain search reads the grid afresh, but the kept trees must be told of each
            // change.
            kept.CellChanged(cell);
        }
    };
    int reached = 0;
    for (int round = 0; round < 40; ++round) {
        // Four starts serve a hundred queries, with a flip before every fourth, so trees are used
        // again after the grid has changed under them.
        const Vector2Int starts[] = {anywhere(), anywhere(), anywhere(), anywhere()};
        for (int query = 0; query < 100; ++query) {
            if (query % 4 == 0) {
                flip(anywhere());
            }
            const Vector2Int start = starts[random.Range(0, 4)];
            const Vector2Int goal = anywhere();
            Cells expected = plain.Find(start, goal);
            // The plain search may return a route that stops short of the goal, where the kept
            // trees return nothing.
            if (!expected.empty() && expected.back() != goal) {
                expected.clear();
            }
            reached += expected.empty() ? 0 : 1;
            ASSERT_EQ(kept.Connects(start, goal), !expected.empty());
            ASSERT_EQ(kept.Find(start, goal), expected) << start.ToString() << goal.ToString();
        }
    }
    // Of 4000 queries more than half must arrive, or the comparison would mostly be between empty
    // routes.
    EXPECT_GT(reached, 2000);
}

TEST(DictionaryExtensions, DoNotMindWhetherTheKeyIsThere) {
    std::map<int, int> map{{1, 1}};
    DictionaryExtensions::AddUpdate(map, 1, 2);
    DictionaryExtensions::TryRemove(map, 9);
    EXPECT_EQ(map, (std::map<int, int>{{1, 2}}));
}

}  // namespace

}  // namespace Orvessa::Keepwright::AStarPathfinding
