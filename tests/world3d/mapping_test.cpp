/*
 * Checks the conversion between grid cells, 3D points and the 2D world, mostly by going there and
 * back. One fixed mapping serves the geometric tests, and an empty one shows the neutral answers
 * given when no world exists. The last test covers how a replay's view is framed around its
 * buildings.
 */
#include "world3d/mapping.hpp"

#include <gtest/gtest.h>

#include "tests/support/engine/near.hpp"
#include "world3d/scene/replay_view.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::IsNear;

// One step along x goes half a unit right and a quarter up, so cell (1, 0) lands at (3.5, -1.75).
const WorldMapping kMapping = WorldMapping::Of({.origin = {3, -2, 0},
                                                .stepX = {0.5f, 0.25f, 0},
                                                .stepY = {-0.5f, 0.25f, 0},
                                                .worldPerPixel = 1.0f / 64,
                                                .cameraZ = -10});

// To2D also returns a depth in z, which grid positions lack, so it is dropped before comparing.
Vec3 Flat(Vec3 point) {
    return {point.x, point.y, 0};
}

TEST(WorldMapping, CellsLandOnTheGridAndComeBack) {
    for (const Vec2 cell : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(44.5f, -2)}) {
        const Vec3 onGrid = kMapping.O + kMapping.X * cell.x + kMapping.Y * cell.y;
        EXPECT_TRUE(IsNear(Flat(kMapping.To2D(kMapping.Logical3D(cell))), onGrid));
        for (const float height : {0.0f, 2.5f}) {
            const Vec3 point = kMapping.Logical3D(cell, height);
            // The height has to be supplied, because a 2D point stands for a whole line of 3D
            // points.
            EXPECT_TRUE(IsNear(kMapping.To3D(kMapping.To2D(point), height).value(), point));
        }
    }
}

TEST(WorldMapping, TheViewLooksDownAlongTheDiagonal) {
    const Vec3 toward = kMapping.TowardCam();
    // The view is raised by 30 degrees: y is 0.5, and the remaining 0.866 is shared equally by x
    // and z as 0.6124.
    EXPECT_TRUE(IsNear(toward, {-0.6124f, 0.5f, -0.6124f}));
    EXPECT_LT(kMapping.To2D(toward).z, kMapping.To2D({0, 0, 0}).z);

    const Vec3 offset = kMapping.ScreenVec(1, 2);
    EXPECT_TRUE(IsNear(TransformVector(kMapping.T, offset), Vec3(1, 2, 0) * kMapping.S));
}

// The height depends on the point and the point on the height, so the answer is approached and
// compared with a wider tolerance.
TEST(WorldMapping, APointSettlesOnASlope) {
    for (const float slope : {0.1f, 0.6f, -0.6f}) {
        const Vec3 onSlope{10, 10 * slope, 10};
        const auto found = kMapping.OntoGround(kMapping.To2D(onSlope),
                                               [&](Vec3 point) { return point.x * slope; });
        EXPECT_TRUE(IsNear(found.value(), onSlope, 0.05f)) << slope;
    }
}

TEST(WorldMapping, WithoutAWorldNothingIsMapped) {
    EXPECT_FALSE(WorldMapping{}.To3D({1, 2, 0}));
    EXPECT_FALSE(ZARN_World3D::To3D({1, 2, 0}));
    // Without a world, points and offsets pass through unchanged, and a cell measures 1, so
    // callers can still scale by it.
    EXPECT_EQ(ZARN_World3D::To2D({1, 2, 3}), Vec3(1, 2, 3));
    EXPECT_EQ(ZARN_World3D::ScreenVec(1, 2), Vec3(1, 2, 0));
    EXPECT_EQ(ZARN_World3D::TowardCam(), Vec3(0.0f));
    EXPECT_EQ(ZARN_World3D::Mpc(), 1);
}

TEST(ReplayFraming, IgnoresAStrayBuilding) {
    std::vector<Vec2> points{{100, 100}};
    for (int i = 0; i < 19; ++i) {
        points.emplace_back(Vec2(i, i) * 0.3f);
    }
    const Framing framing = FramingOf(points, /*aspect=*/2).value();
    EXPECT_NEAR(framing.centre.x, 3, 1e-4f);
    // Of the 20 sorted values, the range from 0.6 to 5.4 is kept, which leaves out the stray 100.
    // Its middle is 3 and its span 16 * 0.3 = 4.8.
    EXPECT_NEAR(framing.zoom, 16 * 0.3f * 0.675f + 1, 1e-4f);
    EXPECT_FALSE(FramingOf({}, 2));
}

}  // namespace
}  // namespace Orvessa::Keepwright
