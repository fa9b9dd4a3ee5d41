// The picture under the battlefield's minimap, and the groups that scenarios look for.
#include <gtest/gtest.h>

#include "realtime/battlefield/minimap_picture.hpp"
#include "realtime/battlefield/probes.hpp"

namespace Orvessa::Keepwright {
namespace {

// Builds small maps, lanes and point lists by hand and checks what is computed from them: the
// picture's height and colours, a place on a lane and the largest crowd.
TEST(BfMiniTexture, ShowsLanesAndWhoseFortressIsWhose) {
    BfMap map{.bfL = 240, .bfW = 40};
    EXPECT_EQ(BfMiniTexture(map, nullptr, 0).Height(), 60);
    map.bfW = 120;
    // The first corner is doubled, so a stretch of no length must not spoil the lane.
    map.bfLanes[0] = {{60, 100}, {60, 100}, {120, 100}};
    const Bitmap picture = BfMiniTexture(map, nullptr, 1);
    EXPECT_EQ(picture.Height(), 120);
    EXPECT_EQ(picture.At(100, 101), picture.At(59, 99));
    EXPECT_NE(picture.At(100, 101), picture.At(100, 103));
    const Color32 left = picture.At(3, 40);
    const Color32 right = picture.At(237, 40);
    EXPECT_GT(left.r, left.b);
    EXPECT_GT(right.b, right.r);
}

TEST(BfLaneAtX, TakesTheEarlierOfTwoNearPlaces) {
    const BfRoute lane = {{0, 0}, {8, 8}, {8, 0}};
    // The lane passes x = 2.5 exactly, yet 2.0 is expected: places are compared in steps, and the
    // first near one wins.
    EXPECT_EQ(BfLaneAtX(lane, 2.5f).x, 2.0f);
    EXPECT_EQ(BfLaneAtX(lane, 8).z, 8.0f);
    EXPECT_EQ(BfLaneAtX({{3, 4}}, 100).z, 4.0f);
}

TEST(BfProbes, FindTheDensestGroup) {
    EXPECT_FALSE(BfProbes::DensestOf({}));
    const Vec3 points[] = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}, {100, 0, 0}};
    const auto crowd = BfProbes::DensestOf(points);
    EXPECT_EQ(crowd->count, 3);
    EXPECT_EQ(crowd->middle, Vec3(10, 0, 0));
}

}  // namespace
}  // namespace Orvessa::Keepwright
