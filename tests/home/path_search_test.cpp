/*
 * Tests how a way is found over a grid of blocked cells, first by search and line of sight alone
 * and then through a town map. Most of the tests share a wall at x = 10, closed or with a single
 * gap, that cuts the grid in two. A path lists its points without the start, so a way that cannot
 * be found shows as the start alone. TownMap adds the choice of a free place for someone who
 * stands in the wall.
 */
#include "home/villagers/path_search.hpp"

#include <gtest/gtest.h>

#include "home/villagers/town_map.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

/// A wall along x = 10 from the lower edge of the grid to the upper one, but for one cell.
CityGrid Divided(std::optional<int> gap) {
    CityGrid grid;
    grid.MarkBlocked({10, CellMask::N0, 1, CellMask::kSide});
    if (!gap) {
        return grid;
    }
    CityGrid open;
    open.MarkBlocked({10, CellMask::N0, 1, *gap - CellMask::N0});
    // The two parts leave out just the row of the gap: for 20 they cover rows N0 to 19 and 21 to
    // N1 - 1.
    open.MarkBlocked({10, *gap + 1, 1, CellMask::N1 - *gap - 1});
    return open;
}

TEST(PathSearch, WalksStraightInTheOpenAndThroughTheOnlyGap) {
    EXPECT_EQ(FindPath(CityGrid(), {2.2f, 3.1f}, {8.7f, 9.3f}), (std::vector{Vec2(8.7f, 9.3f)}));

    const CityGrid grid = Divided(20);
    const std::vector<Vec2> way = FindPath(grid, {5.5f, 5.5f}, {15.5f, 5.5f});
    EXPECT_EQ(way.back(), Vec2(15.5f, 5.5f));
    Vec2 from(5.5f);
    bool passesGap = false;
    for (const Vec2 to : way) {
        for (float share = 0; share <= 1; share += 0.01f) {
            const Int2 cell = CellAt(Lerp(from, to, share));
            EXPECT_FALSE(grid.IsBlocked(cell)) << cell.x << "," << cell.y;
            passesGap = passesGap || cell == Int2(10, 20);
        }
        from = to;
    }
    EXPECT_TRUE(passesGap);
}

TEST(PathSearch, StaysWhereItIsWithoutAWayAndEntersABlockedGoal) {
    const CityGrid grid = Divided({});
    // The count is shared by the whole program, so only the difference tells.
    const int before = walkCounts.NoPath;
    EXPECT_EQ(FindPath(grid, {5.5f, 5.5f}, {15.5f, 5.5f}), (std::vector{Vec2(5.5f)}));
    EXPECT_EQ(walkCounts.NoPath, before + 1);
    EXPECT_EQ(FindPath(grid, {5.5f, 5.5f}, {10.2f, 5.5f}).back(), Vec2(10.2f, 5.5f));
}

TEST(PathSearch, SeesPastNothingThatIsInTheWay) {
    CityGrid grid;
    // The two blocks touch at (6, 6), and the line with x + y = 12 runs exactly through that
    // point. The one at y = 4.9 misses this block by only 0.1.
    grid.MarkBlocked({5, 5, 1, 1});
    grid.MarkBlocked({6, 6, 1, 1});
    const struct {
        Vec2 from, to;
        bool sees;
    } cases[] = {
        {{3.5f, 3.5f}, {9.5f, 3.5f}, true},    // past them
        {{4.5f, 7.5f}, {7.5f, 4.5f}, false},   // through the corner that the two share
        {{4.5f, 5.5f}, {7.5f, 5.5f}, false},   // through one of them
        {{5.5f, 5.5f}, {3.5f, 5.5f}, true},    // out of one of them
        {{3.5f, 4.9f}, {9.5f, 4.9f}, false},   // too close for a body's width
        {{5.5f, 5.5f}, {5.5004f, 5.5f}, true}  // nowhere
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Los(grid, c.from, c.to), c.sees) << c.from.x << "," << c.from.y;
    }
}

TEST(TownMap, GoesToTheNearestPlaceThatCanBeReached) {
    City city;
    city.grid = Divided({});
    const TownMap town(city);
    // From inside the wall 9.5 is nearer than 11.5, by 0.9 to 1.1. A way to x = 20.5 has to leave
    // on the far side instead.
    EXPECT_EQ(town.FreePoint({10.4f, 5.5f}), Vec2(9.5f, 5.5f));
    EXPECT_EQ(town.WayTo({10.4f, 5.5f}, {20.5f, 5.5f}, town.grid).back(), Vec2(11.5f, 5.5f));
    EXPECT_EQ(town.WayTo({3.5f, 5.5f}, {20.5f, 5.5f}, town.grid).back(), Vec2(20.5f, 5.5f));
    EXPECT_FALSE(town.AreConnected({3.5f, 5.5f}, {20.5f, 5.5f}));
}

}  // namespace
}  // namespace Orvessa::Testing
