/*
 * Checks the ground from layout to cached map: roads are derived from footprints and gates, a map
 * is painted from the layout, and the cache chooses between reusing a map, repainting part of it
 * and painting it whole. Roads are stored in the layout, so they are laid before it is painted.
 * What the cache chose is read from its log, since the finished map would look the same either
 * way.
 */
#include "world3d/ground/ground.hpp"

#include <gtest/gtest.h>

#include "tests/support/core/log_capture.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "world3d/ground/par_for.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LogCapture;

// Takes a copy, so a caller can pass a temporary with just the inputs filled in and get it back
// with its roads.
GroundLayout Laid(GroundLayout layout) {
    layout.LayRoads();
    return layout;
}

GroundLayout Village() {
    return Laid({.home = true,
                 .foot = {{20, 20, 4, 4}, {30, 21, 2, 2}, {5, 40, 1, 1}},
                 .walls = {{10, 22, 1, 1}, {10, 30, 1, 1}},
                 .gates = {{10.5f, 22.5f}},
                 .hallRect = {20, 20, 4, 4}});
}

// Shifts a cell position by the map's corner C0 and scales it to texels. Fractions matter, as a
// cell may cover more than one texel.
GroundTexel At(const GroundMap& map, Vec2 cell) {
    const Int2 texel((cell - GroundMap::C0) / GroundMap::kCells * float{GroundMap::kSide});
    return map.At(texel.x, texel.y);
}

TEST(GroundLayout, RoadsAreTheShortestTreeAndASpurFromEachGate) {
    // The buildings' centres are (22, 22) and (31, 22); the 1 by 1 footprint gets no road. The
    // gate joins the nearer centre, and its spur runs 30 cells outward, from 10.5 to -19.5.
    const std::vector<RoadSegment> village{
        {{22, 22}, {31, 22}}, {{22, 22}, {10.5f, 22.5f}}, {{10.5f, 22.5f}, {-19.5f, 22.5f}}};
    EXPECT_EQ(Village().roads, village);

    // Both neighbours lie 5 cells from the first building, and the one listed earlier is joined
    // first.
    const std::vector<RoadSegment> tie{{{11, 11}, {16, 11}}, {{11, 11}, {6, 11}}};
    EXPECT_EQ(Laid({.foot = {{10, 10, 2, 2}, {15, 10, 2, 2}, {5, 10, 2, 2}}}).roads, tie);
    EXPECT_TRUE(Laid({.foot = {{10, 10, 2, 2}, {15, 10, 1, 1}}}).roads.empty());
    EXPECT_EQ(Laid({.gates = {{22.5f, 22.5f}}}).roads.size(), 1u);
}

TEST(GroundMap, EachFeatureLaysItsOwnLayer) {
    GroundMap map;
    map.Paint(Village());
    EXPECT_EQ(At(map, {60, 60}), GroundTexel{});
    EXPECT_EQ(At(map, {5.5f, 40.5f}), GroundTexel{.bare = 1});
    EXPECT_NEAR(At(map, {10.5f, 30.5f}).bare, 0.8f, 0.02f);
    EXPECT_GT(At(map, {31, 22}).shade, 0.8f);
    EXPECT_EQ(At(map, {0, 22.5f}).road, 1);
    EXPECT_EQ(At(map, {0, 25}).road, 0);
    // The hall ends at row 24, so this point lies 0.8 cells outside it.
    EXPECT_NEAR(At(map, {22, 24.8f}).stone, 0.85f, 1e-4f);

    const GroundTexel gate = At(map, {10.5f, 22.9f});
    EXPECT_EQ(gate.stone, 1);
    EXPECT_EQ(gate.ruts + gate.mud, 0);
}

TEST(GroundCache, APartialRepaintEqualsAFullOne) {
    Testing::LaunchWith({"-zarngroundverify", "1"});
    const std::function<void(GroundLayout&)> changes[] = {
        [](GroundLayout& town) { town.foot[1].y = 35; },
        [](GroundLayout& town) { town.foot.pop_back(); },
        [](GroundLayout& town) { town.walls.push_back({44, 0, 1, 1}); },
        [](GroundLayout& town) { town.gates[0] = {10.5f, 30.5f}; },
        [](GroundLayout& town) { town.hallRect = town.foot[0] = {2, 3, 5, 5}; },
    };
    GroundCache cache;
    GroundLayout town = Village();
    // Fills the cache first, so that even the first change has an earlier map to be repainted
    // from.
    cache.MapOf(town);
    for (const auto& change : changes) {
        const LogCapture log;
        change(town);
        // Roads are laid again because a moved building or gate shifts them. The result is stored
        // in town, so the changes add up.
        cache.MapOf(town = Laid(town));
        EXPECT_TRUE(log.Has(" -> GIONG HET"));
        EXPECT_TRUE(log.Has("hang (tung phan)"));
        EXPECT_FALSE(log.Has("512/512"));
    }
}

TEST(GroundCache, TheHomeGroundOutlastsABattle) {
    // The village, an empty ground and the village again are asked for. Two slots paint twice and
    // reuse once; a single slot has lost the village by then and paints three times.
    for (const auto& [twoSlots, fullPaints] : {std::pair("1", 2), {"0", 3}}) {
        Testing::LaunchWith({"-zarnground2slot", twoSlots});
        const LogCapture log;
        GroundCache cache;
        for (const GroundLayout& layout : {Village(), GroundLayout{}, Village()}) {
            cache.MapOf(layout);
        }
        EXPECT_EQ(log.Count("tinh 512x512 diem"), fullPaints);
        EXPECT_EQ(log.Count("DUNG LAI"), 3 - fullPaints);
    }
}

TEST(ParFor, PassesOnWhatARowThrows) {
    // Rows 0 to 98 are valid indices, so the exception comes from the very last row.
    EXPECT_THROW(ParFor(0, 100, [](int row) { (void)std::vector<int>(99).at(row); }),
                 std::out_of_range);
}

}  // namespace
}  // namespace Orvessa::Keepwright
