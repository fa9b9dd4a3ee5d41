/*
 * Checks the triangles that join rows of points into a ribbon, and the smoothing and ageing of the
 * samples behind a trail.
 */
#include <gtest/gtest.h>

#include "engine/render/ribbon_builder.hpp"

namespace Orvessa {
namespace {

TEST(Ribbon, JoinsRowsWithinEachStripButNotOneStripToTheNext) {
    MeshData mesh;
    RibbonBuilder narrow(mesh, RibbonSides::One);
    narrow.Row({{}, {}});
    EXPECT_TRUE(mesh.indices.empty());
    narrow.Row({{}, {}});
    EXPECT_EQ(mesh.indices, (std::vector<std::uint32_t>{0, 2, 1, 1, 2, 3}));

    RibbonBuilder wide(mesh, RibbonSides::Both);
    for (int row = 0; row < 3; ++row) {
        wide.Row({{}, {}, {}});
    }
    // Three rows of three points have 2 gaps of 2 quads, with 12 indices each for both sides.
    EXPECT_EQ(Count(mesh.indices), 6 + 2 * 2 * 12);
    // The first strip used vertices 0 to 3.
    EXPECT_EQ(*std::min_element(mesh.indices.begin() + 6, mesh.indices.end()), 4u);
    EXPECT_TRUE(mesh.IsConsistent());
}

TEST(Ribbon, CurvesThroughItsSamplesEvenFarFromTheOrigin) {
    const Vec3 room(20000, 20000, 0);
    std::vector<TrailSample> samples;
    for (const Vec3 tip : {kRight, kUp, -kRight, -kUp}) {
        samples.push_back({.tip = room + tip, .age = 0.3f - 0.1f * Count(samples), .life = 0.32f});
    }
    const std::vector<TrailRow> rows = SmoothTrail(samples, 4);
    // Three spans of 4 steps and the last sample: 3 * 4 + 1.
    ASSERT_EQ(Count(rows), 13);
    EXPECT_EQ(rows[4].tip, samples[1].tip);
    EXPECT_EQ(rows[12].tip, samples[3].tip);
    // Midway the curve is (-p0 + 9 p1 + 9 p2 - p3) / 16; for x that is (-1 - 9) / 16 = -0.625.
    EXPECT_EQ(rows[6].tip - room, Vec3(-0.625f, 0.625f, 0));
    EXPECT_NEAR(rows[6].age, 0.15f, 1e-5f);
    EXPECT_EQ(rows[6].along, 0.5f);
    EXPECT_TRUE(SmoothTrail({}, 4).empty());

    AgeTrail(samples, 0.15f);
    // The ages become 0.45, 0.35, 0.25 and 0.15; the first two exceed the life of 0.32.
    EXPECT_EQ(Count(samples), 2);
}

}  // namespace
}  // namespace Orvessa
