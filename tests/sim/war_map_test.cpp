/*
 * Checks the war map from its making to its file. A field is grown from the settings of the played
 * map and baked into a grid of heights and flags; the cases look at both for equal sides, level
 * towns, fords and trees. The map is then written and read back, and damaged files must be
 * refused. Field and map are made at first use and shared, so a case that wants to change one has
 * to copy it.
 */
#include "sim/war_map/war_map.hpp"

#include <queue>

#include <gtest/gtest.h>

#include "sim/war_map/war_field.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The map that is played. It is grown once for all tests of a run.
const WarField& PlayedField() {
    static const WarField field = WarField::Grow(kPlayedWarMap);
    return field;
}

const WarMap& PlayedMap() {
    static const WarMap map = BakeWarMap(PlayedField()).value().map;
    return map;
}

/// Marks every grid point that a man can walk to from a place, in steps along the axes.
WarGrid<char> Walkable(const WarMap& map, const WarPoint& from) {
    WarGrid<char> reached(map.NX(), map.NZ());
    std::queue<std::pair<int, int>> open;
    const auto reach = [&](int ix, int iz) {
        // An odd flag value means blocked ground; the other bits do not matter for walking.
        const bool free = map.F.At(ix, iz) % 2 == 0;
        if (free && !reached.At(ix, iz)) {
            // Marked when it is queued and not when it is taken out, so no point is queued twice.
            reached.At(ix, iz) = 1;
            open.emplace(ix, iz);
        }
    };
    // Metres become the nearest grid point. If that one is blocked, nothing is reached at all.
    reach(RoundToInt(from.x / map.Cell), RoundToInt(from.z / map.Cell));
    while (!open.empty()) {
        // The map's border is blocked, so a neighbour always exists.
        const auto [ix, iz] = open.front();
        open.pop();
        reach(ix - 1, iz);
        reach(ix + 1, iz);
        reach(ix, iz - 1);
        reach(ix, iz + 1);
    }
    return reached;
}

TEST(WarMap, BothSidesHaveTheSameTenPlotsAndAllCanMeet) {
    const WarMap& map = PlayedMap();
    ASSERT_EQ(map.Plots.size(), 20u);
    const WarGrid<char> reached = Walkable(map, map.Plots[0]);
    for (std::size_t i = 0; i < 20; ++i) {
        const WarPoint& plot = map.Plots[i];
        // Plots 0 to 9 belong to team 0, and plot i + 10 is the mirror image of plot i across the
        // middle of x. The remainder leads from the second half back to the first, so 13 is
        // compared with 3.
        const WarPoint& image = map.Plots[(i + 10) % 20];
        EXPECT_EQ(map.PlotTeam[i], i < 10 ? 0 : 1);
        EXPECT_FLOAT_EQ(plot.x, map.SizeX - image.x);
        EXPECT_EQ(plot.z, image.z);
        EXPECT_NEAR(plot.y, image.y, 0.01f);
        EXPECT_TRUE(reached.Nearest(plot.x / map.Cell, plot.z / map.Cell)) << i;
    }
    EXPECT_EQ(map.Fords.size(), 10u);
    EXPECT_EQ(map.Villages.size(), 6u);
}

TEST(WarMap, ATownStandsOnLevelGroundAndWaterIsCrossedOnlyAtFords) {
    const WarField& field = PlayedField();
    for (const WarPoint& plot : field.terrain.Plots) {
        // The ground has to be level up to 17 metres from the plot's centre: (-15, 8) is the
        // farthest of these points.
        for (const MpPoint step : {MpPoint{0, 0}, {15, 0}, {-15, 8}, {0, -15}}) {
            EXPECT_NEAR(field.terrain.HeightAt(plot.x + step.x, plot.z + step.z), plot.y, 0.01f);
        }
    }
    const auto middleOfRiver = [&](float z) { return field.terrain.RiverX(z); };
    for (const float ford : field.terrain.FordZ()) {
        EXPECT_FALSE(PlayedMap().Blocked(middleOfRiver(ford), ford));
        EXPECT_TRUE(PlayedMap().Road(middleOfRiver(ford), ford));
        // Sixteen metres along the river from a ford, the water is closed again.
        EXPECT_TRUE(PlayedMap().Blocked(middleOfRiver(ford + 16), ford + 16));
    }
}

TEST(WarMap, TreesKeepClearOfWhatPeopleUse) {
    const ZARN_KvTerrain& terrain = PlayedField().terrain;
    const std::vector<WarPoint> trees = terrain.ScatterTrees(11, 300);
    ASSERT_EQ(trees.size(), 300u);
    for (const WarPoint& tree : trees) {
        EXPECT_GE(Spacing(tree, terrain.Plots), terrain.PlotRadius + 6);
        EXPECT_GE(DistToPolylines(terrain.Roads, tree.Ground()), 4.0f);
        EXPECT_FALSE(terrain.IsWater(tree.x, tree.z));
    }
    // The same arguments must give the same trees in the same order.
    EXPECT_EQ(terrain.ScatterTrees(11, 300), trees);
    EXPECT_TRUE(terrain.ScatterTrees(11, -1).empty());
}

TEST(WarMap, ASeedWithoutRoomForEverybodyIsNotBaked) {
    // A copy, since the field itself is shared by all the other cases.
    WarField field = PlayedField();
    field.terrain.LastPlotChosen = 9;
    EXPECT_FALSE(BakeWarMap(field));
}

TEST(WarMap, IsReadAsItWasWritten) {
    const Bytes file = WriteWarMap(PlayedMap());
    // The size is pinned as well: a field added to the format would still be read back correctly
    // but would change it.
    EXPECT_EQ(file.size(), 194417u);
    EXPECT_EQ(ReadWarMap(file), PlayedMap());
}

/// The smallest map there can be.
WarMap TinyMap() {
    WarMap map;
    // Two metres with cells of two metres have a grid point at each end, hence two by two.
    map.SizeX = map.SizeZ = map.Cell = 2;
    map.H = WarGrid<float>(2, 2);
    map.F = WarGrid<std::uint8_t>(2, 2);
    map.Plots = {{1, 0, 1}};
    map.PlotTeam = {1};
    return map;
}

TEST(WarMap, AFileThatCannotBeTrueGivesNoGround) {
    const Bytes whole = WriteWarMap(TinyMap());
    // The whole file has to be accepted first, or the refusals below would prove nothing.
    ASSERT_TRUE(ReadWarMap(whole));
    for (std::size_t size = 0; size < whole.size(); ++size) {
        EXPECT_FALSE(ReadWarMap(ByteView(whole).first(size))) << size;
    }

    // These bits are a NaN when read as a float. NaN fails every ordered comparison, so a check
    // such as "not below zero" has to be written to catch it.
    constexpr std::int32_t kNotANumber = 0x7FC00000;
    // The places follow from TinyMap: four heights fill bytes 32 to 47 and four flags 48 to 51, so
    // the number of plots stands at 52. A different TinyMap or format moves them. With two rows,
    // 0x7FFFFFFF columns give a product too large for 32 signed bits.
    const struct {
        const char* field;
        std::size_t at;
        std::int32_t value;
    } faults[] = {
        {"magic", 0, 0},
        {"width", 8, kNotANumber},
        {"cell", 16, 0},
        {"columns", 24, 1},
        {"columns times rows", 24, 0x7FFFFFFF},
        {"rows", 28, -2},
        {"a height", 32, kNotANumber},
        {"plots", 52, 0x10000000},
        {"plots below none", 52, -1},
        {"a plot's team", 64, 2},
        {"fords", 68, 1},
    };
    for (const auto& fault : faults) {
        Bytes file = whole;
        // Only these four bytes differ from a file that is accepted, so the refusal is due to this
        // field.
        std::memcpy(&file[fault.at], &fault.value, sizeof(fault.value));
        EXPECT_FALSE(ReadWarMap(file)) << fault.field;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
