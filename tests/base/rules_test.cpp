// The town's rules that need neither screen nor server.
#include <gtest/gtest.h>

#include "base/building/building_look.hpp"
#include "base/camera/camera_gestures.hpp"
#include "base/ui_build.hpp"

namespace Orvessa::Keepwright {
namespace {

// Checks the town's arithmetic on plain values: points to cells, the next piece of a wall, the
// camera's limits, wheel and follow, and the angle of a look. Each test calls one function, most
// of them over a small table, and needs no fixture. Where a message prints &c - cases, it is the
// index of the row that failed.
TEST(CellLayout, FindsTheCellOfEveryPointAlsoOutsideTheTown) {
    const CellLayout layout{.cellSize = {1.4f, 0.7f}, .origin = {3, -2, 0}};
    for (const Int2 cell : {Int2(0, 0), Int2(44, 3), Int2(-2, 46), Int2(-1, -1)}) {
        // Points just inside a cell's corners must give that cell. Negative cells prove that
        // rounding goes down: -1 + 0.95 is -0.05, which cutting towards zero would put in cell 0.
        for (const Vec2 inside : {Vec2(0.05f), Vec2(0.95f, 0.05f), Vec2(0.95f)}) {
            EXPECT_EQ(layout.ToCell(layout.ToWorld(Vec2(cell) + inside)), cell);
        }
    }
}

TEST(WallChain, RunsOnThenTurnsThenGivesUp) {
    // The last two cells of the chain give the direction. From {9, 10} to {10, 10} it runs on to
    // {11, 10}, turns to {10, 11} if that is taken, then to {10, 9}. A lone piece without
    // neighbours is given {11, 10} even when that is taken.
    const struct {
        std::vector<Int2> chain;
        std::vector<Footprint> town;
        std::vector<Int2> taken;
        Int2 next;
    } cases[] = {
        {{{9, 10}, {10, 10}}, {}, {}, {11, 10}},
        {{{9, 10}, {10, 10}}, {}, {{11, 10}}, {10, 11}},
        {{{9, 10}, {10, 10}}, {}, {{11, 10}, {10, 11}}, {10, 9}},
        {{{10, 11}, {10, 10}}, {}, {}, {10, 9}},
        {{{10, 11}, {10, 10}}, {}, {{10, 9}, {11, 10}}, {9, 10}},
        {{{3, 3}, {10, 10}}, {{9, 9}, {11, 10}}, {}, {9, 10}},
        {{{10, 10}}, {}, {{11, 10}}, {11, 10}},
    };
    for (const auto& c : cases) {
        const auto fits = [&](const Footprint& place) {
            return std::ranges::count(c.taken, Int2(place.x, place.y)) == 0;
        };
        EXPECT_EQ(NextWallCell(c.chain, c.town, fits), c.next) << &c - cases;
    }
}

TEST(CameraMaths, KeepsTheViewInsideTheBounds) {
    // Zoom is half the view's height. In the first row a width of 20 at aspect 2 allows 20 / 2 / 2
    // = 5. In the second, 0.2 is raised to the minimum 1, and the centre stops one short of the
    // edge, at 9 and -9.
    const struct {
        Rect bounds;
        float aspect;
        CameraMaths::Framing wanted;
        CameraMaths::Framing kept;
    } cases[] = {
        {{-10, -10, 20, 20}, 2, {{4, 0}, 8}, {{0, 0}, 5}},
        {{-10, -10, 20, 20}, 1, {{50, -50}, 0.2f}, {{9, -9}, 1}},
        // Too high and too wide: the width decides, and the bottom edge holds.
        {{-11, -10, 22, 20}, 1, {{0, 0}, 30}, {{0, 1}, 11}},
    };
    for (const auto& c : cases) {
        const auto kept = CameraMaths::Confine(c.wanted, {c.bounds, 1, 12, c.aspect});
        EXPECT_EQ(kept.centre, c.kept.centre) << &c - cases;
        EXPECT_FLOAT_EQ(kept.zoom, c.kept.zoom) << &c - cases;
    }
}

TEST(CameraMaths, TheWheelCountsOneToThreeNotchesAndTheFollowIsDamped) {
    // A small turn of 30 still counts as a whole notch, and 600, five notches of 120, is held to
    // three. Turning back divides: 1 / 0.88 is 1.1363636.
    EXPECT_FLOAT_EQ(CameraMaths::WheelZoom(1, 30), 0.88f);
    EXPECT_FLOAT_EQ(CameraMaths::WheelZoom(1, 600), 0.88f * 0.88f * 0.88f);
    EXPECT_FLOAT_EQ(CameraMaths::WheelZoom(1, -120), 1.1363636f);
    EXPECT_NEAR(CameraMaths::Follow(kRight, Vec3(0.0f), 5).x, 0.9384f, 1e-4f);
}

TEST(BuildingLook, MeasuresAnglesFromDownRight) {
    // The angle grows anticlockwise from down-right, so right is 45 and up is 135. No direction at
    // all reads the same as straight down, 315.
    const std::pair<Vec2, float> cases[] = {
        {{0, -1}, 315}, {{1, 0}, 45}, {{0, 1}, 135}, {{-1, 0}, 225}, {{0, 0}, 315}};
    for (const auto& [direction, angle] : cases) {
        EXPECT_NEAR(BuildingLook::AngleOf(direction), angle, 0.01f);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
