/*
 * Checks the city's cell grid without a server: which cells walls enclose, which can be reached,
 * where doors go and where decoration finds room. CityGrid is filled by hand through MarkBlocked
 * and ComputeInside, and questions about it depend on what was marked before. The last test runs
 * the decoration step on a small City with one road and one building.
 */
#include "tests/support/engine/scene_test.hpp"
#include "world3d/city/decor.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The cells of a square's outline.
std::vector<Int2> Ring(int low, int high) {
    std::vector<Int2> cells;
    for (int i = low; i < high; ++i) {
        // Each side leaves out one of its ends, so corners appear once: Ring(18, 26) has 4 * 8 =
        // 32 cells.
        cells.insert(cells.end(), {{i, low}, {high, i}, {i + 1, high}, {low, i + 1}});
    }
    return cells;
}

TEST(CityGrid, EnclosesOnlyWithinAClosedRing) {
    CityGrid grid;
    std::vector<Int2> walls = Ring(18, 26);
    grid.ComputeInside(walls);
    EXPECT_TRUE(grid.IsInside({19, 25}));
    // A wall cell itself is not inside, and neither is a cell beyond the grid.
    EXPECT_FALSE(grid.IsInside({18, 22}));
    EXPECT_FALSE(grid.IsInside({-50, 22}));

    // With one cell missing the ring encloses nothing, and then even a far corner counts as
    // inside.
    std::erase(walls, Int2(22, 18));
    grid.ComputeInside(walls);
    EXPECT_TRUE(grid.IsInside({0, 0}));
}

TEST(CityGrid, SurvivesACoreBeyondItAndBlocksAllBeforeAnyBuild) {
    CityGrid grid;
    grid.CoreCell = {900, -900};
    grid.ComputeInside(Ring(18, 26));
    // The walls given to ComputeInside do not block the way, so all cells are reachable even from
    // a core outside the grid.
    EXPECT_EQ(grid.Reach().Count(), 49 * 49);
    grid.MarkBlocked({0, 0, 45, 45}, 1000);
    EXPECT_EQ(grid.Reach().Count(), 0);
    EXPECT_TRUE(ZARN_W3DCity::IsBlocked(5, 5));
}

TEST(CityGrid, DoorsFaceTheCoreUnlessThatWayIsShutOrThePlayerChose) {
    CityGrid grid;
    // This column stands right beside the building at {10, 30}, whose door would otherwise be on
    // side 3, like that of the one at {10, 21}. It moves to side 0. A chosen side of -1 means that
    // the player chose none.
    grid.MarkBlocked({13, 30, 1, 3});
    const struct {
        CellRect foot;
        int chosen, side;
    } cases[] = {{{21, 21, 2, 2}, -1, 0}, {{10, 21, 3, 3}, -1, 3}, {{21, 5, 3, 3}, -1, 2},
                 {{30, 30, 2, 2}, -1, 0}, {{10, 30, 3, 3}, -1, 0}, {{21, 21, 2, 2}, 2, 2}};
    for (const auto& c : cases) {
        Site site{.foot = c.foot, .rotSide = c.chosen};
        grid.SetDoor(site);
        EXPECT_EQ(site.doorSide, c.side) << c.foot.xMin << "," << c.foot.yMin;
        EXPECT_FALSE(c.foot.Contains(CellAt(site.doorOut)));
    }
    // Side 3 is shut by the column and gives way to 0, while the open side 2 is kept.
    EXPECT_EQ(grid.OpenSide({.foot = {10, 30, 3, 3}, .doorSide = 3}).direction, OutDir(0));
    EXPECT_EQ(grid.OpenSide({.foot = {10, 30, 3, 3}, .doorSide = 2}).direction, OutDir(2));
}

using Decor = Testing::SceneTest;

TEST_F(Decor, KeepsOffRoadsAndBuildingsAndAddsOnlyWhatTheTownLacks) {
    City city{.cityRoot = Node::Create("city"),
              .Roads = {{{0, 18}, {45, 18}}},
              .Sites = {{.type = "GRANARY", .foot = {21, 21, 3, 3}}}};
    // The city is put together by hand, so the granary's cells have to be marked before decoration
    // looks for room.
    city.grid.MarkBlocked(city.Sites[0].foot);
    PlaceDecor(city);

    EXPECT_EQ(std::ranges::count(city.Sites, "HOUSE", &Site::type), 4);
    EXPECT_EQ(std::ranges::count(city.Sites, "GRANARY", &Site::type), 1);
    EXPECT_EQ(city.Sites.at(1).tier, 8);
    for (const Site& site : std::span(city.Sites).subspan(1)) {
        EXPECT_FALSE(
            site.foot.AnyCell([&](Int2 cell) { return city.IsNearRoad(Vec2(cell) + 0.5f); }));
        const auto crowds = [&](const Site& other) {
            return other.foot.Area().Overlaps(site.foot.Grown(1).Area());
        };
        // The count of one is the site itself: grown by a cell on each side, it touches no other.
        EXPECT_EQ(std::ranges::count_if(city.Sites, crowds), 1);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
